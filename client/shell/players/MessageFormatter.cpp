#include "client/shell/players/MessageFormatter.h"

#include "client/shell/KnownGuild.h"
#include "engine/text/RichText.h"
#include "engine/text/Utf8.h"
#include "game/model/guild/Guilds.h"

#include <algorithm>
#include <glib.h>

namespace Velmora::MessageFormatter {

namespace {

constexpr const char* HttpRegex = R"((http[s]?://[\w\-\.]+[?]?[\w\-=&?%/]+))";
constexpr const char* LinkFormat = R"(<link="\1"><color=#000077><u>\1</u></color></link>)";

}  // namespace

std::string FormatMessage(std::string_view chatMessage, std::int64_t myGuildId) {
    return FormatUrlLinks(FormatUserNames(chatMessage, myGuildId));
}

std::string FormatUserNames(std::string_view chatMessage, std::int64_t myGuildId) {
    std::string formatted;
    for (std::size_t at; (at = chatMessage.find('@')) != chatMessage.npos;) {
        const std::string_view mention = chatMessage.substr(at, chatMessage.find_first_of(" @", at + 1) - at);
        formatted += EscapeTags(chatMessage.substr(0, at));
        if (mention.size() > 1 && IsGuildPlayer(mention.substr(1), myGuildId))
            formatted += "<b><color=#03688E>" + EscapeTags(mention) + "</color></b>";
        else
            formatted += EscapeTags(mention);
        chatMessage.remove_prefix(at + mention.size());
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

bool IsGuildPlayer(std::string_view heroName, std::int64_t myGuildId) {
    const auto guild = KnownGuild(myGuildId);
    return guild &&
           std::ranges::any_of(guild->Members.Values(), [&](const auto& member) { return member->Name() == heroName; });
}

}  // namespace Velmora::MessageFormatter
