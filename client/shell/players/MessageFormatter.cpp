#include "client/shell/players/MessageFormatter.h"

#include "client/shell/KnownGuild.h"
#include "engine/text/RichText.h"
#include "engine/text/Utf8.h"
#include "game/model/guild/Guilds.h"

#include <glib.h>

namespace Velmora::MessageFormatter {

namespace {

constexpr const char* HttpRegex = R"((https?://[\w\-./:?#=&%+~]+(?<![.:?])))";  // a sentence may go on behind it
constexpr const char* LinkFormat = R"(<link="\1"><color=#000077><u>\1</u></color></link>)";

// The longest name of a member that the text begins with, up to a space or an "@"; empty without one.
std::string MentionedName(std::string_view text, const Bridge::Guild& guild) {
    const auto isWhole = [text](std::size_t end) { return end == text.size() || text[end] == ' ' || text[end] == '@'; };
    std::string longest;
    for (const auto& member : guild.Members.Values())
        if (const std::string name = member->Name();
            name.size() > longest.size() && text.starts_with(name) && isWhole(name.size()))
            longest = name;
    return longest;
}

}  // namespace

std::string FormatMessage(std::string_view chatMessage, std::int64_t myGuildId) {
    return FormatUrlLinks(FormatUserNames(chatMessage, myGuildId));
}

std::string FormatUserNames(std::string_view chatMessage, std::int64_t myGuildId) {
    const auto guild = KnownGuild(myGuildId);
    std::string formatted;
    for (std::size_t at; (at = chatMessage.find('@')) != chatMessage.npos;) {
        formatted += EscapeTags(chatMessage.substr(0, at));
        chatMessage.remove_prefix(at + 1);
        const std::string name = guild ? MentionedName(chatMessage, *guild) : "";
        formatted += name.empty() ? "@" : "<b><color=#03688E>@" + EscapeTags(name) + "</color></b>";
        chatMessage.remove_prefix(name.size());
    }
    return formatted + EscapeTags(chatMessage);
}

// GLib's expressions know the letters of all scripts, and take texts of any length.
std::string FormatUrlLinks(std::string_view richText) {
    if (richText.find("http") == richText.npos) return std::string(richText);
    static const std::unique_ptr<GRegex, decltype(&g_regex_unref)> address(g_regex_new(HttpRegex, {}, {}, nullptr),
                                                                           g_regex_unref);
    const std::string text = ValidUtf8(richText);
    const std::unique_ptr<char, decltype(&g_free)> linked(
        g_regex_replace(address.get(), text.c_str(), -1, 0, LinkFormat, {}, nullptr), g_free);
    return linked ? linked.get() : text;
}

}  // namespace Velmora::MessageFormatter
