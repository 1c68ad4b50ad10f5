// The only file that knows simdjson: including it takes seconds.
#include "framework/net/mirror/Document.h"

#include "framework/core/utils/StringValidator.h"

#include <atomic>
#include <simdjson.h>
#include <stdexcept>

namespace Tessane {

static_assert(Document::SpareBytes >= simdjson::SIMDJSON_PADDING);

namespace {

constexpr std::string_view Replacement = "|";
constexpr std::size_t EscapeLength = 6;  // of \ud83d

enum class Half { None, First, Second };

// Which half of a surrogate pair the text starts with, written as an escape.
Half HalfAtStartOf(std::string_view text) {
    if (text.size() < EscapeLength || !text.starts_with("\\u")) return Half::None;
    unsigned code = 0;
    std::from_chars(text.data() + 2, text.data() + EscapeLength, code, 16);
    if (code < 0xD800 || code > 0xDFFF) return Half::None;
    return code < 0xDC00 ? Half::First : Half::Second;
}

std::string WithoutLoneHalves(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        const Half half = HalfAtStartOf(text);
        const bool isPair = half == Half::First && HalfAtStartOf(text.substr(EscapeLength)) == Half::Second;
        // Other escapes are passed in one step too: the second backslash of two starts nothing.
        const std::size_t length = isPair               ? 2 * EscapeLength
                                   : half != Half::None ? EscapeLength
                                   : text[0] == '\\'    ? 2
                                                        : 1;
        const std::string_view piece = text.substr(0, length);
        result += half == Half::None || isPair ? piece : Replacement;
        text.remove_prefix(piece.size());
    }
    return result;
}

// Puts 0 for each number such as 1e999.
std::string WithoutHugeFractions(std::string_view text) {
    std::string result;
    bool isInText = false;
    while (!text.empty()) {
        std::size_t length = text[0] == '\\' ? 2 : 1;
        bool isHuge = false;
        if (text[0] == '"') {
            isInText = !isInText;
        } else if (!isInText && text[0] >= '0' && text[0] <= '9') {
            double number = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            length = end - text.data();
            isHuge = error == std::errc::result_out_of_range;
        }
        const std::string_view piece = text.substr(0, length);
        result += isHuge ? "0" : piece;
        text.remove_prefix(piece.size());
    }
    return result;
}

// Without what would make the parser refuse the whole text, although it spoils only one value.
std::string Cleaned(std::string_view text) {
    return WithoutHugeFractions(WithoutLoneHalves(StringValidator::GetUTF8OnlyString(text, Replacement)));
}

}  // namespace

struct Document::Parsed : simdjson::dom::document {
    simdjson::error_code Parse(std::string_view text, std::size_t spare) {
        thread_local simdjson::dom::parser parser;
        const auto error = parser.parse_into_document(*this, text.data(), text.size(), spare < SpareBytes).error();
        Tape = {tape.get(), reinterpret_cast<const char*>(string_buf.get())};
        return error;
    }

    JsonView::Tape Tape;

    // The memory of a document that is done with, for the next one: fresh pages cost more than the parsing.
    static inline std::atomic<Parsed*> Unused;
};

Document::Document(std::string_view text, std::size_t spare) : _parsed(Parsed::Unused.exchange(nullptr)) {
    if (!_parsed) _parsed = std::make_unique<Parsed>();
    auto error = _parsed->Parse(text, spare);
    if (error == simdjson::UTF8_ERROR || error == simdjson::STRING_ERROR || error == simdjson::NUMBER_ERROR)
        error = _parsed->Parse(Cleaned(text), 0);
    if (error) throw std::invalid_argument(simdjson::error_message(error));
}

Document::Document(Document&&) noexcept = default;
Document& Document::operator=(Document&&) noexcept = default;

Document::~Document() {
    if (_parsed) delete Parsed::Unused.exchange(_parsed.release());
}

JsonView Document::Root() const { return {&_parsed->Tape, _parsed->Tape.Words + 1}; }  // a word of its own opens it

}  // namespace Tessane
