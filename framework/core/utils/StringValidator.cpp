/*
 * Copies a text and puts a replacement where its bytes are not valid UTF-8. The text is cut into
 * sequences from the front, each judged by its length and by the code it holds.
 */
#include "framework/core/utils/StringValidator.h"

#include <bit>

namespace Tessane::StringValidator {

namespace {

struct Sequence {
    std::size_t Length;
    bool IsValid;
};

// The first byte with as many of the continuation bytes it announces as are there.
Sequence FirstSequenceOf(std::string_view text) {
    const auto lead = static_cast<unsigned char>(text.front());
    const auto announced = static_cast<std::size_t>(std::countl_one(lead));
    // The leading one bits give the length: 0xE2 is 1110 0010, so three bytes. None means ASCII; a
    // single one is a continuation byte without a start.
    if (announced < 2 || announced > 4) return {1, announced == 0};

    char32_t code = lead & (0x7F >> announced);
    std::size_t length = 1;
    for (; length < announced && length < text.size() && (text[length] & 0xC0) == 0x80; ++length)
        code = code << 6 | (text[length] & 0x3F);

    // A code that would fit into fewer bytes is refused: C0 80 decodes to 0, below 0x80.
    constexpr char32_t smallestOfLength[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = code >= 0xD800 && code <= 0xDFFF;
    return {length, length == announced && code >= smallestOfLength[length] && code <= 0x10FFFF && !isSurrogate};
}

}  // namespace

std::string GetUTF8OnlyString(std::string_view text, std::string_view replacement) {
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        const Sequence sequence = FirstSequenceOf(text);
        result += sequence.IsValid ? text.substr(0, sequence.Length) : replacement;
        // At least one byte goes each time, so the loop ends.
        text.remove_prefix(sequence.Length);
    }
    return result;
}

}  // namespace Tessane::StringValidator
