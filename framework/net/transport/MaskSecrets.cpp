#include "framework/net/transport/MaskSecrets.h"

#include <algorithm>
#include <charconv>

// It goes from colon to colon and never asks whether it is inside a text: in a damaged document the quotes do not pair.

namespace Tessane {

namespace {

constexpr std::string_view Secrets[] = {"token", "fb_tkn", "ntoken", "google_id", "apple_id", "receipt", "signature"};
constexpr std::string_view Blanks = " \t\r\n";
constexpr std::size_t EscapeLength = 6;  // of a letter written as \u006e

// Takes the letter off the end of the text, as itself or escaped.
bool TakeLastLetter(std::string_view& text, char letter) {
    if (text.size() >= EscapeLength && text.substr(text.size() - EscapeLength).starts_with("\\u")) {
        int code = 0;
        std::from_chars(text.end() - 4, text.end(), code, 16);
        text.remove_suffix(EscapeLength);
        return code == letter;
    }
    if (!text.ends_with(letter)) return false;
    text.remove_suffix(1);
    return true;
}

bool EndsWithSecretName(std::string_view text) {
    if (!text.ends_with('"')) text = text.substr(0, text.find_last_not_of(Blanks) + 1);
    if (!text.ends_with('"')) return false;
    text.remove_suffix(1);
    return std::ranges::any_of(Secrets, [text](std::string_view name) {
        std::string_view rest = text;
        return std::all_of(name.rbegin(), name.rend(), [&](char letter) { return TakeLastLetter(rest, letter); }) &&
               rest.ends_with('"');
    });
}

// At the comma or bracket that follows the value, or at the text's end.
std::size_t EndOfValue(std::string_view text, std::size_t at) {
    bool isInText = false;
    for (int depth = 0; at < text.size(); ++at) {
        const char sign = text[at];
        if (sign == '\\')
            ++at;
        else if (sign == '"')
            isInText = !isInText;
        else if (isInText)
            continue;
        else if (sign == '{' || sign == '[')
            ++depth;
        else if (sign == ',' ? depth == 0 : (sign == '}' || sign == ']') && depth-- == 0)
            return at;
    }
    return text.size();
}

}  // namespace

std::string MaskSecrets(std::string_view text) {
    std::string masked;
    masked.reserve(text.size());
    std::size_t copied = 0;
    for (std::size_t at = text.find(':'); at != text.npos; at = text.find(':', at + 1)) {
        if (!EndsWithSecretName(text.substr(0, at))) continue;
        masked.append(text, copied, at + 1 - copied).append("\"***\"");
        at = copied = EndOfValue(text, at + 1);
    }
    return std::move(masked.append(text, copied));
}

}  // namespace Tessane
