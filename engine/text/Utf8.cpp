/*
 * Repairs, measures and changes the case of UTF-8 texts, with GLib for the Unicode rules. Both
 * case functions pass their input through ValidUtf8 first, while counting and offsets look at the
 * raw bytes.
 */
#include "engine/text/Utf8.h"

#include <algorithm>
#include <glib.h>
#include <memory>

namespace Engine {

namespace {

// Bytes of the form 10xxxxxx continue a character; any other begins one.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

// GLib hands over texts that the caller must free.
std::string TakeText(char* text) { return std::unique_ptr<char, decltype(&g_free)>(text, &g_free).get(); }

}  // namespace

std::string ValidUtf8(std::string_view text) {
    return text.empty() ? "" : TakeText(g_utf8_make_valid(text.data(), std::ssize(text)));
}

int CharacterCount(std::string_view text) { return static_cast<int>(std::ranges::count_if(text, BeginsCharacter)); }

// The count goes down at first bytes only: in "ßa", character 1 passes the two bytes of "ß" and
// gives offset 2.
std::size_t ByteOffsetOf(std::string_view text, int character) {
    for (std::size_t offset = 0; offset < text.size(); ++offset)
        if (BeginsCharacter(text[offset]) && character-- <= 0) return offset;
    return text.size();
}

std::string FoldCase(std::string_view text) { return TakeText(g_utf8_casefold(ValidUtf8(text).c_str(), -1)); }

std::string ToUpperCase(std::string_view text) {
    const std::string valid = ValidUtf8(text);
    std::string upper;
    // Stops at the closing zero and not earlier, because ValidUtf8 has replaced zero bytes inside
    // the text.
    for (const char* character = valid.c_str(); *character; character = g_utf8_find_next_char(character, nullptr)) {
        char bytes[6];
        upper.append(bytes, g_unichar_to_utf8(g_unichar_toupper(g_utf8_get_char(character)), bytes));
    }
    return upper;
}

}  // namespace Engine
