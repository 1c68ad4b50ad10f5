// What players learn about each other, and the invitation that they send from a profile.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <utility>

namespace Server {

namespace {

using boost::json::array;

constexpr std::string_view NoSuchPlayer = "There is no such player.";

// Its name in World::Saved["invited"].
std::string InvitationOf(const Call& call, PlayerId guest) { return fmt::format("{}/{}", call.Sender->Guild(), guest); }

bool IsInvited(const Call& call, PlayerId guest) {
    return std::as_const(call.World.Saved)["invited"].contains(InvitationOf(call, guest));
}

std::string_view MessageOf(const World& world, PlayerId id) {
    if (const auto player = world.Players.find(id); player != world.Players.end())
        return TextIn(player->second.Wire, "inf");
    const array& mottos = ListIn(world.Content, "Mottos");
    return mottos.at(id % mottos.size()).as_string();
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

// Made up from his id and level. He came to his guild in the second of three seasons.
void GetHistory(const Call& call, Document& answer) {
    const PlayerId id = NumberIn(call.Request, "id");
    const auto profile = DescribeProfile(call.World, id, call.Now);
    if (!profile) return Refuse(answer, NoSuchPlayer);
    const GuildId first = IdOf(call.World.Guilds.begin()[0].key()), second = IdOf(call.World.Guilds.begin()[1].key());
    const GuildId present = NumberIn(*profile, "guild") != 0 ? NumberIn(*profile, "guild") : first;
    const GuildId former = present == first ? second : first;

    array rows;
    for (const auto& [season, guild] : {std::pair(1, former), {2, former}, {2, present}, {3, present}}) {
        const std::int64_t luck = id + std::ssize(rows), battles = 2 + NumberIn(*profile, "lvl") + luck % 5;
        // Lines, battles, the guild's trophy, bosses, tanks, the season pass, gold rush, chest rush.
        const array won{battles * 6 + luck % 7, battles,  int{luck % 3 == 0}, luck % 4, luck % 3,
                        int{luck % 4 == 1},     luck % 2, int{luck % 5 == 0}};
        rows.push_back(Document{{"g", guild}, {"s", season}, {"v", won}});
    }
    DocumentAt(answer, "player_history")[Key(id)] = std::move(rows);
}

std::string_view ObjectionToInviting(const Call& call, PlayerId guest) {
    const auto profile = DescribeProfile(call.World, guest, call.Now);
    if (!profile) return NoSuchPlayer;
    if (call.Sender->Guild() == 0) return "You are in no guild.";
    if (NumberIn(*profile, "guild") == call.Sender->Guild()) return "This player is in your guild already.";
    return IsInvited(call, guest) ? "This player has been invited already." : "";
}

void Invite(const Call& call, Document& answer) {
    const PlayerId guest = NumberIn(call.Request, "player_id");
    const std::string_view objection = ObjectionToInviting(call, guest);
    if (objection.empty()) call.World.Saved["invited"][InvitationOf(call, guest)] = call.Now;
    answer["invitation_status"] = objection;
}

const Registered registered{{.Data = "Profiles.json",
                             .Tasks = {{"logged/player/getprofile", GetProfile},
                                       {"logged/player/gethistory", GetHistory},
                                       {"logged/player/invitetoguild", Invite}}}};

}  // namespace

}  // namespace Server
