// What a player says of himself: his name and his message.
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t ShortestName = 3, LongestName = 16, LongestMessage = 120;

std::int64_t CharactersIn(std::string_view text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

bool IsSameName(std::string_view first, std::string_view second) {
    const auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; };
    return std::ranges::equal(first, second, {}, lower, lower);
}

bool IsTaken(const World& world, std::string_view name, const Player* asker) {
    for (const auto& [id, player] : world.Players)
        if (&player != asker && IsSameName(TextIn(player.Wire, "name"), name)) return true;
    for (const auto& guild : world.Guilds)
        for (const auto& member : DocumentIn(guild.value().as_object(), "members"))
            if (IsSameName(TextIn(member.value().as_object(), "name"), name)) return true;
    return false;
}

// Empty for a name that can be had.
std::string_view ObjectionTo(const Call& call, std::string_view language) {
    const std::string_view name = TextIn(call.Request, "name");
    const std::int64_t length = CharactersIn(name);
    const char* reason = length - std::ranges::count(name, ' ') < ShortestName ? "TooShort"
                         : length > LongestName                                ? "TooLong"
                         : IsTaken(call.World, name, call.Sender)              ? "Taken"
                                                                               : "";
    const Document& texts = DocumentIn(DocumentIn(call.World.Content, "NameObjections"), reason);
    return TextIn(texts, texts.contains(language) ? language : "en");
}

void CheckName(const Call& call, Document& answer) {
    answer["checkname"] = ObjectionTo(call, TextIn(call.Request, "lang"));
}

void NoteLanguage(const Call& call, Document&) { call.Sender->Passing["login"] = Only(call.Request, {"player_lang"}); }

void ChangeName(const Call& call, Document& answer) {
    const std::string_view objection = ObjectionTo(call, TextIn(call.Sender->Passing["login"], "player_lang"));
    if (!objection.empty()) return Refuse(answer, objection);
    call.Sender->Wire["name"] = TextIn(call.Request, "name");
    answer["player"] = Only(call.Sender->Wire, {"id", "name"});
}

void SetMessage(const Call& call, Document& answer) {
    const std::string_view message = TextIn(call.Request, "info");
    if (CharactersIn(message) > LongestMessage) return Refuse(answer, "This message is too long.");
    call.Sender->Wire["inf"] = message;
    answer["player"] = Only(call.Sender->Wire, {"id", "inf"});
}

const Registered registered{{.Data = "Names.json",
                             .Tasks = {{"unlogged/checkname", CheckName},
                                       {"logged/player/changename", ChangeName},
                                       {"logged/player/setinfo", SetMessage}},
                             .Additions = {{LoginTask, NoteLanguage}}}};

}  // namespace

}  // namespace Server
