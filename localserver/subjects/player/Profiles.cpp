// What players learn about each other, and the invitation that they send from a profile.
#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/wire/Texts.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <utility>

namespace Server {

namespace {

using boost::json::array;

constexpr std::string_view NoSuchPlayer = "There is no such player.";
constexpr std::int64_t LongestMessage = 300;

// The key of the invitation in World::Saved["invited"].
std::string InvitationOf(const Call& call, PlayerId guest) { return fmt::format("{}/{}", call.Sender->Guild(), guest); }

bool IsInvited(const Call& call, PlayerId guest) {
    return std::as_const(call.World.Saved)["invited"].contains(InvitationOf(call, guest));
}

std::string_view MessageOf(const World& world, PlayerId id) {
    if (const auto player = world.Players.find(id); player != world.Players.end())
        return TextIn(player->second.Wire, "inf");
    const array& mottos = ListIn(world.Content, "Mottos");
    return WordsOf(world, id, mottos.at(id % mottos.size()).as_object());
}

void GetProfile(const Call& call, Document& answer) {
    const PlayerId id = NumberIn(call.Request, "id");
    auto profile = DescribeProfile(call.World, id, call.Now);
    if (!profile) return Refuse(answer, NoSuchPlayer);
    (*profile)["inf"] = MessageOf(call.World, id);
    DocumentAt(answer, "pinfo")[Key(id)] = std::move(*profile);
    if (NumberIn(call.Request, "check_invitation_status"))
        DocumentAt(answer, "profile")["invitation_exists"] = IsInvited(call, id) ? 1 : 0;
}

std::string_view ObjectionToInviting(const Call& call, PlayerId guest) {
    const auto profile = DescribeProfile(call.World, guest, call.Now);
    if (!profile) return NoSuchPlayer;
    if (call.Sender->Guild() == 0) return "You're not in a guild.";
    if (NumberIn(*profile, "guild") == call.Sender->Guild()) return "This player is in your guild already.";
    if (CharactersIn(TextIn(call.Request, "message")) > LongestMessage) return "This message is too long.";
    return IsInvited(call, guest) ? "This player has been invited already." : "";
}

void Invite(const Call& call, Document& answer) {
    const PlayerId guest = NumberIn(call.Request, "player_id");
    const std::string_view objection = ObjectionToInviting(call, guest);
    if (objection.empty()) call.World.Saved["invited"][InvitationOf(call, guest)] = call.Now;
    answer["invitation_status"] = objection;
}

void TellOfFighters(World& world, const Player& player, std::int64_t now) {
    for (auto& [id, battle] : world.State<League>().Battles) {
        for (const std::int64_t line : RenewFighters(battle, player)) {
            const Document log = DescribeLine(battle, line, array(1, FighterOf(battle, line, player)));
            if (!battle.HasEnded()) TellWatchers(world, battle, {{"battle_log", log}}, now, player.Id());
        }
        ReplaceTwins(world, battle, player, now);
    }
}

// Tells all others at once when something has changed that they see of a player.
void TellOfChanges(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) {
        Document seen = Only(player.Wire, {"name", "lvl", "av", "cc", "skin", "horse", "guild"});
        Document& told = player.Passing["told_others"];
        if (told == seen) continue;
        const bool isNew = std::exchange(told, std::move(seen)).empty();
        if (isNew) continue;
        TellOfPerson(world, id, now);
        TellOfFighters(world, player, now);
    }
}

const Registered registered{
    {.Data = "Profiles.json",
     .Advance = TellOfChanges,
     .Tasks = {{"logged/player/getprofile", GetProfile}, {"logged/player/invitetoguild", Invite}}}};

}  // namespace

}  // namespace Server
