// What players say of themselves: their name and their message.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/wire/Texts.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t ShortestName = 3, LongestName = 16, LongestMessage = 120;

bool IsTaken(const World& world, std::string_view name, const Player* asker) {
    const auto hasIt = [lower = LowerCase(name)](const Document& one) {
        return LowerCase(TextIn(one, "name")) == lower;
    };
    for (const auto& [id, player] : world.Players)
        if (&player != asker && hasIt(player.Wire)) return true;
    for (PlayerId id = 1; id < FirstPlayerId; ++id)
        if (const auto person = DescribeProfile(world, id, 0); person && hasIt(*person)) return true;
    return false;
}

// Empty for a name that can be had.
std::string_view ObjectionTo(const Call& call) {
    const std::string_view name = Trimmed(TextIn(call.Request, "name"));
    const std::int64_t length = CharactersIn(name);
    if (length - std::ranges::count(name, ' ') < ShortestName) return "This name is too short.";
    if (length > LongestName) return "This name is too long.";
    return IsTaken(call.World, name, call.Sender) ? "This name is taken." : "";
}

void CheckName(const Call& call, Document& answer) { answer["checkname"] = ObjectionTo(call); }

void ChangeName(const Call& call, Document& answer) {
    if (const std::string_view objection = ObjectionTo(call); !objection.empty()) return Refuse(answer, objection);
    call.Sender->Wire["name"] = Trimmed(TextIn(call.Request, "name"));
    answer["player"] = Only(call.Sender->Wire, {"id", "name"});
    if (call.Sender->Guild() == 0) return;
    Document& members = DocumentAt(DocumentAt(DocumentAt(answer, "guilds"), Key(call.Sender->Guild())), "members");
    members[Key(call.Sender->Id())] = DescribeMember(call.World, call.Sender->Id(), call.Now);
}

void SetMessage(const Call& call, Document& answer) {
    const std::string_view message = TextIn(call.Request, "info");
    if (CharactersIn(message) > LongestMessage) return Refuse(answer, "This message is too long.");
    call.Sender->Wire["inf"] = message;
    answer["player"] = Only(call.Sender->Wire, {"id", "inf"});
}

const Registered registered{{.Tasks = {{"unlogged/checkname", CheckName},
                                       {"logged/player/changename", ChangeName},
                                       {"logged/player/setinfo", SetMessage}}}};

}  // namespace

}  // namespace Server
