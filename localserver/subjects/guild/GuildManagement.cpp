// Founding a guild, and what its master and deputies do with it.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/wire/Texts.h"

#include <sstream>

namespace Server {

namespace {

using boost::json::array;

// Checks requests to found or alter a guild, applies them and spreads the change. The tasks refuse
// before they alter anything. Edit and SetBanner go through Change, which asks for a deputy's
// role, while Appoint and Remove pick their member through AskedSubordinate. Publish saves the
// guild and sends the changed members to all players; founding and expelling go through MoveMember
// and ExpelMember instead.
constexpr std::int64_t ShortestName = 4, LongestName = 32, LongestDescription = 300;
constexpr std::size_t BannerSize = 6;
constexpr std::string_view NotAllowed = "You are not allowed to do that.";
constexpr std::string_view NoBanner = "This is no banner.";

Role RoleIn(const Call& call, PlayerId id) { return RoleOf(call.World, call.Sender->Guild(), id); }
Role OwnRole(const Call& call) { return RoleIn(call, call.Sender->Id()); }

// Tells all players: opponents see the guild's name and banner too.
void Publish(const Call& call, const Document& change, Document& answer) {
    const GuildId guild = call.Sender->Guild();
    SaveGuild(call.World, guild);
    DocumentAt(answer, "guilds")[Key(guild)] = change;
    for (const auto& [id, player] : call.World.Players)
        if (id != call.Sender->Id()) call.World.Tell(id, Only(answer, {"guilds"}), call.Now);
}

// ---- Name and banner

std::string_view ObjectionToDetails(const Call& call, GuildId guild) {
    const std::string name = LowerCase(Trimmed(TextIn(call.Request, "name")));
    if (CharactersIn(name) < ShortestName) return "This name is too short.";
    if (CharactersIn(name) > LongestName) return "This name is too long.";
    if (CharactersIn(TextIn(call.Request, "desc")) > LongestDescription) return "This description is too long.";
    for (const auto& [key, other] : call.World.Guilds)
        if (IdOf(key) != guild && LowerCase(TextIn(other.as_object(), "n")) == name)
            return "Another guild has this name.";
    return "";
}

// Trims the name just as ObjectionToDetails does, so what is stored is what was checked.
Document DetailsIn(const Document& request) {
    return {{"n", Trimmed(TextIn(request, "name"))},
            {"desc", TextIn(request, "desc")},
            {"open", NumberIn(request, "is_open") ? 1 : 0},
            {"reqlvl", NumberIn(request, "req_level")}};
}

// Takes exactly BannerSize numbers parted by commas, such as "1,2,3,4,5,6". A part that is no
// number, or a different count, gives no banner.
std::optional<array> BannerIn(const Document& request) {
    array banner;
    std::istringstream numbers{std::string(TextIn(request, "banner_csv"))};
    for (std::string text; std::getline(numbers, text, ',');) {
        const auto number = ParseNumber(text);
        if (!number) return std::nullopt;
        banner.push_back(*number);
    }
    return banner.size() == BannerSize ? std::optional(banner) : std::nullopt;
}

void Found(const Call& call, Document& answer) {
    World& world = call.World;
    Player& player = *call.Sender;
    const auto banner = BannerIn(call.Request);
    const std::int64_t price = world.Setup("guildcostgems");
    // Both objections are worked out before the loop, and the first that is not empty becomes the
    // answer. All refusals come before the gems are taken and the guild is made.
    for (const auto objection : {ObjectionToLeaving(world, player), ObjectionToDetails(call, 0)})
        if (!objection.empty()) return Refuse(answer, objection);
    if (!banner) return Refuse(answer, NoBanner);
    if (NumberIn(player.Wire, "gems") < price) return Refuse(answer, "You have too few gems.");

    GuildId id = 0;
    // One above the highest id: with guilds 10 and 20 the new one is 21. TrophiesOf in the guild
    // search tells founded guilds by their higher ids, so new ids must stay above those of
    // "MoreGuilds".
    for (const auto& guild : world.Guilds) id = std::max(id, IdOf(guild.key()) + 1);
    Document guild = DetailsIn(call.Request);
    Add(guild, {{"c", TextIn(player.Wire, "cc")}, {"div", LowestDivision}, {"banner", *banner}});
    world.Guilds[Key(id)] = std::move(guild);
    NumberAt(player.Wire, "gems") -= price;
    MoveMember(world, player.Id(), id, call.Now);  // the only one there, so its master
    answer["player"] = DescribeValues(player);
}

void Change(const Call& call, const Document& change, Document& answer) {
    // Also turns away players without a guild, so GuildAt is not asked for guild 0.
    if (OwnRole(call) < Role::Deputy) return Refuse(answer, NotAllowed);
    Add(GuildAt(call.World, call.Sender->Guild()), change);
    Publish(call, change, answer);
}

void Edit(const Call& call, Document& answer) {
    const auto objection = ObjectionToDetails(call, call.Sender->Guild());
    if (!objection.empty()) return Refuse(answer, objection);
    Change(call, DetailsIn(call.Request), answer);
}

void SetBanner(const Call& call, Document& answer) {
    const auto banner = BannerIn(call.Request);
    if (!banner) return Refuse(answer, NoBanner);
    Change(call, {{"banner", *banner}}, answer);
}

// ---- Members

// The member whom the request names. The sender needs at least this role, and a higher one than the member's; otherwise
// the answer gets a refusal, and the result is 0.
PlayerId AskedSubordinate(const Call& call, Role needed, Document& answer) {
    // The roles must differ in the sender's favour: a deputy can remove plain members, but neither
    // another deputy nor the master, and nobody can name themselves.
    const PlayerId id = NumberIn(call.Request, "member_id");
    if (RoleIn(call, id) == Role::None)
        Refuse(answer, "This player is not in your guild.");
    else if (OwnRole(call) < needed || OwnRole(call) <= RoleIn(call, id))
        Refuse(answer, NotAllowed);
    else
        return id;
    return 0;
}

// The role is a template parameter so that each of the three tasks gets a plain function of its
// own to register.
template <Role role>
void Appoint(const Call& call, Document& answer) {
    const PlayerId member = AskedSubordinate(call, Role::Master, answer);
    if (member == 0) return;
    SetRole(call.World, member, role);
    // Passing on the guild makes the former master a plain member, so that there are not two
    // masters. It follows the check of the sender's role, which needs Role::Master.
    if (role == Role::Master) SetRole(call.World, call.Sender->Id(), Role::Member);
    Document members;
    // Describes both after the roles are set, since handing over the guild changes the sender as
    // well.
    for (const PlayerId id : {member, call.Sender->Id()}) members[Key(id)] = DescribeMember(call.World, id, call.Now);
    Publish(call, {{"members", members}}, answer);
}

void Remove(const Call& call, Document& answer) {
    // An id of 0 means that AskedSubordinate has already put the refusal in the answer.
    if (const PlayerId member = AskedSubordinate(call, Role::Deputy, answer))
        Add(answer, ExpelMember(call.World, member, call.Now, call.Sender->Id()));
}

const Registered registered{{.Tasks = {{"logged/guild/takeover", Found},
                                       {"logged/guild/edit", Edit},
                                       {"logged/guild/setbanner", SetBanner},
                                       {"logged/guild/giveowner", Appoint<Role::Master>},
                                       {"logged/guild/makedeputy", Appoint<Role::Deputy>},
                                       {"logged/guild/demotedeputy", Appoint<Role::Member>},
                                       {"logged/guild/removemember", Remove}}}};

}  // namespace

}  // namespace Server
