#include "engine/text/Utf8.h"

#include <algorithm>
#include <glib.h>
#include <memory>

namespace Engine {

namespace {

bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

}  // namespace

std::string ValidUtf8(std::string_view text) {
    if (text.empty()) return {};
    const std::unique_ptr<char, decltype(&g_free)> valid(g_utf8_make_valid(text.data(), std::ssize(text)), &g_free);
    return valid.get();
}

int CharacterCount(std::string_view text) { return static_cast<int>(std::ranges::count_if(text, BeginsCharacter)); }

std::size_t ByteOffsetOf(std::string_view text, int character) {
    for (std::size_t offset = 0; offset < text.size(); ++offset)
        if (BeginsCharacter(text[offset]) && character-- <= 0) return offset;
    return text.size();
}

}  // namespace Engine
