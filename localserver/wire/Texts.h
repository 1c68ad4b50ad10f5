// What players type, in UTF-8.
#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

namespace Server {

inline std::int64_t CharactersIn(std::string_view text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

// Without the spaces around it, which nobody would see. Names are kept like that.
inline std::string_view Trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

// Changes only ASCII letters.
inline std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    return lower;
}

}  // namespace Server
