// Texts are UTF-8. What a player counts, and where a caret stands, are characters.
#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Every byte that belongs to no character, and every zero byte, becomes U+FFFD.
std::string ValidUtf8(std::string_view text);

int CharacterCount(std::string_view text);
std::size_t ByteOffsetOf(std::string_view text, int character);  // the text's size when it has fewer

std::string FoldCase(std::string_view text);     // for comparing: texts that differ only in letter case come out alike
std::string ToUpperCase(std::string_view text);  // character for character, so "ß" stays

}  // namespace Engine
