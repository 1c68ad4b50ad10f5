// Styles inside a text:
//
//     <b>bold</b>  <i>italic</i>  <u>underlined</u>  <color=#03688E>coloured</color>  <link="id">a link</link>
//
// and <lt> for a "<" that must not begin a tag. A closing tag ends the latest open one of its name, so tags may cross;
// one that is never closed lasts to the end. Whatever else stands in angle brackets is text.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct RichText {
    enum class Style { Bold, Italic, Underlined, Colored, Link };
    struct Span {
        RichText::Style Style;
        std::string Value;       // the colour, or the link's id
        std::size_t Begin, End;  // bytes of Plain
    };

    std::string Plain;        // valid UTF-8
    std::vector<Span> Spans;  // in the order of their opening tags
};

RichText ReadTags(std::string_view text);

// For what a player wrote, before it is put into a text with tags: it then shows as they wrote it.
std::string EscapeTags(std::string_view text);

}  // namespace Engine
