// The fixed rules are written by hand: a message may hold a whole answer of the server, and std::regex overflows the
// stack on that.
#include "framework/errors/VerificationUtils.h"

#include "framework/core/utils/Converter.h"
#include "framework/core/utils/Crypto.h"
#include "framework/errors/ErrorLoggerSettings.h"

#include <algorithm>
#include <boost/regex.hpp>
#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr std::string_view Digits = "0123456789", WhiteSpace = " \t\n\v\f\r", BundleExtension = ".client3d";

// An empty piece is found in every text, so one empty entry in a list makes every message match.
bool ContainsAny(std::string_view text, const std::vector<std::string>& pieces) {
    return std::ranges::any_of(pieces, [&](const std::string& piece) { return text.find(piece) != text.npos; });
}

// Without a leading "[-12.5] ".
std::string_view WithoutLeadingNumber(std::string_view text) {
    std::string_view rest = text;
    // Removes up to "most" leading characters that are among the letters, and tells whether there
    // were any. When all the rest matches, find_first_not_of gives npos, and the minimum brings
    // that down to the size.
    const auto skip = [&](std::string_view letters, std::size_t most = std::string_view::npos) {
        const std::size_t count = std::min({rest.find_first_not_of(letters), rest.size(), most});
        rest.remove_prefix(count);
        return count > 0;
    };
    // Each failed step that is required returns the text untouched, not half stripped: "[12.5] x"
    // gives "x", but "[12.5]x" stays, as white space must follow. Sign, point, comma and fraction
    // may be missing.
    if (!skip("[", 1)) return text;
    skip("-");
    if (!skip(Digits)) return text;
    skip(".");
    skip(",");
    skip(Digits);
    return skip("]", 1) && skip(WhiteSpace) ? rest : text;
}

std::string WithoutPriorityTags(std::string_view text) {
    std::string kept;
    // Other brackets survive: "[x][ERROR] a" gives "[x] a". Each turn takes at least the bracket
    // away, so the loop ends.
    for (std::size_t bracket; (bracket = text.find('[')) != text.npos;) {
        kept += text.substr(0, bracket);
        text.remove_prefix(bracket);
        const bool isTag =
            text.starts_with("[WARNING]") || text.starts_with("[ERROR]") || text.starts_with("[EXCEPTION]");
        if (!isTag) kept += '[';
        text.remove_prefix(isTag ? text.find(']') + 1 : 1);
    }
    return kept += text;
}

bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }

bool IsInFileName(char letter) {
    return IsDigit(letter) || (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || letter == '_' ||
           letter == '-' || letter == '.';
}

std::string WithoutBundleNames(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        // Splits the text into runs of file name characters. At any other character the length is
        // 0, and taking one character all the same keeps the loop moving.
        const auto length = std::ranges::find_if_not(text, IsInFileName) - text.begin();
        const std::string_view word = text.substr(0, std::max<std::size_t>(length, 1));
        const std::size_t extension = word.rfind(BundleExtension);
        // "hero_12.client3d" gives "<removed>.client3d", and whatever follows the extension in the
        // word stays too. A bare extension has no name to remove.
        if (extension != word.npos && extension > 0)
            kept.append("<removed>").append(word.substr(extension));
        else
            kept += word;
        text.remove_prefix(word.size());
    }
    return kept;
}

// A generated name begins with "m__", and takes the rest of its line along.
std::string WithoutGeneratedNames(std::string_view text) {
    constexpr std::string_view mark = "m__";
    std::string kept;
    for (std::size_t begin; (begin = text.find(mark)) != text.npos;) {
        const std::size_t end = std::min(text.find('\n', begin), text.size());
        // "at m__Run" followed by a line break keeps "at " and the break. A mark with nothing
        // behind it on its line is no name and is kept.
        kept += text.substr(0, end > begin + mark.size() ? begin : end);
        text.remove_prefix(end);
    }
    return kept += text;
}

}  // namespace

// Defined here so that the header needs no boost.
struct VerificationUtils::CleanUp {
    boost::regex Pattern;
    std::string Replacement;
    int Passes;
};

VerificationUtils::VerificationUtils(const ILogger& logger, const ErrorLoggerSettings& settings)
    : _logger(logger),
      _ignoredErrors(settings.IgnoredErrors),
      _messagesWithAssetBundles(settings.MessagesWithAssetBundles),
      _keepsRepeats(settings.LogSameErrorsInSingleSession) {
    // The two no_mod flags keep ^ and $ from matching at line breaks inside the message, and the
    // dot from matching a line break.
    constexpr auto syntax = boost::regex::perl | boost::regex::no_mod_m | boost::regex::no_mod_s;
    for (const ClearRegex& clear : settings.ClearRegexes) {
        // A pattern that boost cannot parse throws from its constructor. Only that one is left
        // out; the others still apply, in the order of the settings.
        try {
            _cleanUps.push_back(
                {boost::regex(clear.Pattern, syntax), clear.Replacement, std::max(clear.ExecuteMultipleTimes, 1)});
        } catch (const std::exception& error) {
            _logger.Info(fmt::format("leaving out the clear regex {}: {}", clear.Pattern, error.what()));
        }
    }
}

// Must stand where CleanUp is complete, since it destroys the vector of them.
VerificationUtils::~VerificationUtils() = default;

// The raw message is tested first, then cleaned, and the Crc is taken from the cleaned text. So
// two log lines that differ only in their times count as one error.
std::optional<VerifiedError> VerificationUtils::Verify(std::string_view message) {
    if (IsErrorNeglected(message)) {
        _logger.Info(fmt::format("neglecting next error:\n{}", message));
        return std::nullopt;
    }
    VerifiedError error{Clean(message), {}};
    error.Crc = CrcOf(error.Message);
    // When repeats are kept, the set is neither asked nor filled.
    if (_keepsRepeats || IsNewIn(_verifiedCrcs, error.Crc)) return error;
    _logger.Info(fmt::format("neglecting error, already logged:\n{}", message));
    return std::nullopt;
}

bool VerificationUtils::IsErrorNeglected(std::string_view message) const {
    if (message.empty())
        _logger.Info("neglecting empty error");
    else if (ContainsAny(message, _ignoredErrors))
        _logger.Info(fmt::format("neglecting ignored error:\n{}", message));
    else
        return false;
    return true;
}

std::string VerificationUtils::Clean(std::string_view message) const {
    // A message with fewer such fields loses those it has, as a call that finds none changes
    // nothing. "[1.5] [1700000000] [42] [ERROR] x" becomes "[ERROR] x" here.
    for (int field = 0; field < 3; ++field) message = WithoutLeadingNumber(message);  // seconds, Unix time, frame
    std::string text = WithoutPriorityTags(message);
    for (const CleanUp& cleanUp : _cleanUps) {
        try {
            // One pass may leave new matches behind: with two spaces replaced by one, four spaces
            // become two, then one. A pass that changes nothing ends the loop early.
            for (int pass = 0; pass < cleanUp.Passes; ++pass) {
                std::string replaced = boost::regex_replace(text, cleanUp.Pattern, cleanUp.Replacement);
                if (replaced == text) break;
                text = std::move(replaced);
            }
        } catch (const std::exception& error) {  // too much work for this message
            _logger.Info(fmt::format("leaving out the clear regex {}: {}", cleanUp.Pattern.str(), error.what()));
        }
    }
    return std::string(Converter::Trim(text));
}

// Digits do not count, so "item 12 is missing" and "item 345 is missing" have the same Crc. A
// message with nothing left after cleaning has an empty one.
std::string VerificationUtils::CrcOf(const std::string& cleaned) const {
    if (cleaned.empty()) return {};
    // Bundle names must go before the digits do: without its 3 the extension would no longer be
    // recognized.
    std::string text = ContainsAny(cleaned, _messagesWithAssetBundles) ? WithoutBundleNames(cleaned) : cleaned;
    std::erase_if(text, [](char letter) { return IsDigit(letter); });
    return Crypto::GenerateMd5(WithoutGeneratedNames(text));
}

// Looking up and inserting are one step under the lock, so of several threads that bring the same
// Crc just one gets true. The mutex guards both sets.
bool VerificationUtils::IsNewIn(std::set<std::string>& crcs, const std::string& crc) {
    const std::lock_guard lock(_mutex);
    return crcs.insert(crc).second;
}

}  // namespace Tessane
