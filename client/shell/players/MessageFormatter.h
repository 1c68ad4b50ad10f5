// Turns what a player wrote into a text with tags. Tags that the player typed show as they were typed.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Velmora::MessageFormatter {

// Formats mentions, then links. Both are dark: show the text on a light ground. A LinkOpener makes the links work.
std::string FormatMessage(std::string_view chatMessage, std::int64_t myGuildId);

// An "@" with the name of one of the guild's members becomes bold and coloured, up to the next space or "@".
std::string FormatUserNames(std::string_view chatMessage, std::int64_t myGuildId);
std::string FormatUrlLinks(std::string_view richText);  // leaves the tags that are there

}  // namespace Velmora::MessageFormatter
