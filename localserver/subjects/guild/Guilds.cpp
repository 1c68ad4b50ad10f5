/*
 * Keeps the guilds and the people whom the world itself puts into them, changes who belongs where,
 * and describes the result for clients. The world's own people are entries under "members" of
 * their guild, or in the Outsiders state if they have none, while a player's guild and rank stand
 * in the player's own documents. GuildOf bridges this difference for the other lookups. On
 * opening, the guilds from the content come first and the saved changes are laid over them.
 * Descriptions are built anew from this state whenever they are asked for.
 */
#include "localserver/subjects/guild/Guilds.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/subjects/player/Avatars.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <sstream>

namespace Server {

namespace {

constexpr std::int64_t OnlineListSeconds = 45;  // a client forgets a list after a minute
constexpr std::int64_t PowerPerLevel = 10;
// This leaves 501 to 700 for the people of "MoreGuilds" and 701 to 800 for the wanderers. A group
// with more names than its range holds would run into the ids of the next.
constexpr PlayerId FirstOfMoreGuilds = 501, FirstWanderer = 701, FirstSellsword = 801;
// Also the distance between the first sellswords of the two teams, see FightersOf.
constexpr std::int64_t FewestFighters = 4;

// The time is 0 at the start, so the first TellWhoIsOnline sends at once.
struct OnlineList {
    std::int64_t SentTime = 0;
};

// The world's own people outside the guilds, by id.
struct Outsiders {
    // Wanderers count as guild 0 and can move into a guild. Sellswords are in none of the lists
    // that PeopleOf gives.
    Document Wanderers, Sellswords;
};

// ---- The world's own people

// The seconds since this person was last there. They are 0 for about half of the people, who are online.
std::int64_t AbsenceOf(PlayerId ownPerson) { return ownPerson % 3 * (ownPerson % 7) * 600; }

// Guild 0 stands for the wanderers, so SetGuild and the lookups need no special case for people
// without a guild.
const Document& PeopleOf(const World& world, GuildId guild) {
    return guild == 0 ? world.State<Outsiders>().Wanderers
                      : DocumentIn(DocumentIn(world.Guilds, Key(guild)), "members");
}

Document& PeopleAt(World& world, GuildId guild) {
    return guild == 0 ? world.State<Outsiders>().Wanderers : DocumentAt(GuildAt(world, guild), "members");
}

// Empty for a player, and for an unknown id.
const Document& FindOwnPerson(const World& world, PlayerId id) {
    // GuildOf gives 0 for a sellsword too, who is then missed among the wanderers and needs the
    // second look below.
    const Document& person = DocumentIn(PeopleOf(world, GuildOf(world, id)), Key(id));
    return person.empty() ? DocumentIn(world.State<Outsiders>().Sellswords, Key(id)) : person;
}

// Makes a person for each name in the group's "people", men and women in turn, with levels that fall from its "top".
// The first of a guild is its master, and a woman if the group has a "mistress".
Document MakePeople(const World& world, const Document& group, PlayerId firstId) {
    const auto& countries = ListIn(world.Content, "Countries");
    Document people;
    std::istringstream names{std::string(TextIn(group, "people"))};
    const std::int64_t firstGender = group.contains("mistress") ? 1 : 0;
    std::int64_t index = 0;
    for (std::string name; names >> name; ++index) {
        const PlayerId id = firstId + index;
        const std::string_view abroad = countries.at(id % countries.size()).as_string();
        // Every third person takes a country by id, as does everybody in a group without "c". With
        // a "top" of 60 the levels fall as 60, 51, 45, and the seventh person has 360 / 12 = 30;
        // none goes below 1. A group without "n" gets no master.
        Document person{{"name", name},
                        {"cc", index % 3 != 2 && group.contains("c") ? TextIn(group, "c") : abroad},
                        {"lvl", std::max<std::int64_t>(NumberIn(group, "top") * 6 / (6 + index), 1)},
                        {"sh", id % (MostShields + 1)},
                        {"gm", index == 0 && group.contains("n")},
                        {"deputy", false},
                        {"gender", (index + firstGender) % 2}};
        // Needs "gm" and "gender" and takes the gender out again, so the entry has to be filled
        // first.
        DressOwnPerson(world, id, person);
        people[Key(id)] = std::move(person);
    }
    return people;
}

// The ids run on from guild to guild: if the first has 12 people, they are 501 to 512 and the
// second guild starts at 513.
void AddMoreGuilds(World& world) {
    PlayerId next = FirstOfMoreGuilds;
    for (const auto& [key, entry] : DocumentIn(world.Content, "MoreGuilds")) {
        Document guild = Only(entry.as_object(), {"n", "desc", "c", "open", "reqlvl", "div", "banner"});
        guild["members"] = MakePeople(world, entry.as_object(), next);
        world.Guilds[key] = std::move(guild);
        // The second person becomes the deputy. SetRole finds people through World::Guilds, so the
        // guild has to be in there already, and `next` must still be the id of its master.
        SetRole(world, next + 1, Role::Deputy);
        next += std::ssize(PeopleOf(world, IdOf(key)));
    }
    world.State<Outsiders>() = {MakePeople(world, DocumentIn(world.Content, "Wanderers"), FirstWanderer),
                                MakePeople(world, DocumentIn(world.Content, "Sellswords"), FirstSellsword)};
}

void RestoreSavedGuilds(World& world) {
    const Document saved = world.Saved["guilds"];
    for (const auto& [key, entry] : saved) {
        Add(DocumentAt(world.Guilds, key), DocumentIn(entry.as_object(), "details"));
        // Everybody leaves first, because the saved roles are the complete list: whoever is not in
        // them stays a wanderer unless another guild's roles name them. OwnPeopleOf gives a
        // separate list of ids, so these moves do not disturb the loop.
        for (const PlayerId id : OwnPeopleOf(world, IdOf(key))) SetGuild(world, id, 0);
        for (const auto& [person, role] : DocumentIn(entry.as_object(), "roles")) {
            // A person whom the content no longer has is skipped, since SetGuild would throw for
            // them.
            if (FindOwnPerson(world, IdOf(person)).empty()) continue;
            SetGuild(world, IdOf(person), IdOf(key));
            // After SetGuild, which makes everybody a plain member. The number is the place in the
            // Role enum, so a new order there would change the meaning of what is saved.
            SetRole(world, IdOf(person), static_cast<Role>(role.as_int64()));
        }
    }
}

// The saved changes name guilds and people by id, so all of these must exist before.
void Open(World& world, std::int64_t) {
    AddMoreGuilds(world);
    RestoreSavedGuilds(world);
}

// ---- Players

void Welcome(World& world, Player& player, std::int64_t) {
    // Takes the first guild of the world, so there must be one when this setting is on.
    if (world.Settings.NewPlayersHaveGuild) player.Wire["guild"] = IdOf(world.Guilds.begin()->key());
}

// Wanderers and sellswords are left out even when AbsenceOf gives 0 for them. Connected players
// are listed with or without a guild.
boost::json::array DescribeOnline(const World& world) {
    boost::json::array online;
    for (const auto& guild : world.Guilds)
        for (const PlayerId id : OwnPeopleOf(world, IdOf(guild.key())))
            if (AbsenceOf(id) == 0) online.push_back(id);
    for (const auto& [id, player] : world.Players)
        if (player.IsConnected) online.push_back(id);
    return online;
}

void TellWhoIsOnline(World& world, std::int64_t now) {
    std::int64_t& sentTime = world.State<OnlineList>().SentTime;
    if (now - sentTime < OnlineListSeconds) return;
    // With the last list sent at 1000, calls up to 1044 do nothing and one at 1045 sends again.
    // The list is the same for all receivers, so it is built once.
    sentTime = now;
    const Document online{{"onids", DescribeOnline(world)}};
    for (const auto& [id, player] : world.Players)
        if (player.Guild() != 0) world.Tell(id, online, now);
}

void AddGuilds(const Call& call, Document& answer) { answer["guilds"] = DescribeGuilds(call.World, call.Now); }

void GetGuild(const Call& call, Document& answer) {
    const GuildId guild = NumberIn(call.Request, "guild_id");
    if (!call.World.Guilds.contains(Key(guild))) return Refuse(answer, NoSuchGuild);
    DocumentAt(answer, "guilds")[Key(guild)] = DescribeGuild(call.World, guild, call.Now);
}

const Registered registered{{.Stage = Stage::Guilds,
                             .Data = "MoreGuilds.json",
                             .Open = Open,
                             .Welcome = Welcome,
                             .Tasks = {{"logged/guild/getotherguild", GetGuild}},
                             .Additions = {{LoginTask, AddGuilds}, {RestoreTask, AddGuilds}}}};
// A second registration, because each has a single stage and this work belongs to the last one.
const Registered onlineList{{.Stage = Stage::Last, .Advance = TellWhoIsOnline}};

}  // namespace

// Throws for a guild that is not in World::Guilds, so an id from a request has to be checked
// first.
Document& GuildAt(World& world, GuildId guild) { return world.Guilds.at(Key(guild)).as_object(); }

// Players are not among the roles, as they carry their guild and rank themselves. The entry is
// replaced as a whole, so that people who have left disappear from it.
void SaveGuild(World& world, GuildId guild) {
    Document roles;
    for (const PlayerId id : OwnPeopleOf(world, guild)) roles[Key(id)] = static_cast<int>(RoleOf(world, guild, id));
    world.Saved["guilds"][Key(guild)] = {
        {"details", Only(GuildAt(world, guild), {"n", "desc", "c", "open", "reqlvl", "div", "banner"})},
        {"roles", std::move(roles)}};
}

// ---- Who is where

std::vector<PlayerId> OwnPeopleOf(const World& world, GuildId guild) {
    std::vector<PlayerId> people;
    for (const auto& person : PeopleOf(world, guild)) people.push_back(IdOf(person.key()));
    return people;
}

// The result is empty only if the guild has nobody of the world's own.
std::vector<PlayerId> PresentPeopleOf(const World& world, GuildId guild) {
    const std::vector<PlayerId> people = OwnPeopleOf(world, guild);
    std::vector<PlayerId> present;
    std::ranges::copy_if(people, std::back_inserter(present), [](PlayerId id) { return AbsenceOf(id) == 0; });
    return present.empty() ? people : present;
}

std::vector<PlayerId> MembersOf(const World& world, GuildId guild) {
    // Without this, the wanderers and all players who have no guild would pass as members of one.
    if (guild == 0) return {};
    std::vector<PlayerId> members = OwnPeopleOf(world, guild);
    for (const auto& [id, player] : world.Players)
        if (player.Guild() == guild) members.push_back(id);
    return members;
}

std::vector<PlayerId> FightersOf(const World& world, GuildId guild, std::int64_t team) {
    std::vector<PlayerId> fighters = OwnPeopleOf(world, guild);
    // Team 1 hires from 801 on and team 2 from 805. A team hires four at most, so the two never
    // share a sellsword: a guild with two people of its own in team 2 gets 805 and 806. Players do
    // not count here, however many the guild has.
    for (PlayerId hired = FirstSellsword + (team - 1) * FewestFighters; std::ssize(fighters) < FewestFighters; ++hired)
        fighters.push_back(hired);
    return fighters;
}

Document& OwnPerson(World& world, PlayerId id) {
    // Sellswords come first because GuildOf gives 0 for them, though they are not among the
    // wanderers. For a player or an unknown id, at() throws below.
    if (auto* sellsword = world.State<Outsiders>().Sellswords.if_contains(Key(id))) return sellsword->as_object();
    return PeopleAt(world, GuildOf(world, id)).at(Key(id)).as_object();
}

std::string_view WordsOf(const World& world, PlayerId ownPerson, const Document& line) {
    const std::string_view language =
        TextIn(DocumentIn(world.Content, "SpokenIn"), TextIn(FindOwnPerson(world, ownPerson), "cc"));
    // If "SpokenIn" gives "fr" for the flag and the line has only "en" and "de", the English text
    // is taken. Each line therefore needs an "en".
    return TextIn(line, line.contains(language) ? language : "en");
}

bool HasRoom(const World& world, GuildId guild) {
    return std::ssize(MembersOf(world, guild)) < world.Setup("guildmembers");
}

std::int64_t PowerOf(const World& world, GuildId guild) {
    std::int64_t levels = 0;
    // People who are absent count as well. Levels of 20, 15 and 5 make a power of 400.
    for (const auto& person : PeopleOf(world, guild)) levels += NumberIn(person.value().as_object(), "lvl");
    for (const auto& [id, player] : world.Players)
        if (player.Guild() == guild) levels += NumberIn(player.Wire, "lvl");
    return levels * PowerPerLevel;
}

// The cap itself is already too high: with a "max_lvl" of 30, level 29 passes and level 30 does
// not. A "max_lvl" of 0 sets no cap, nor does a division without a row.
bool IsBelowLevelCap(const World& world, GuildId guild, std::int64_t level) {
    const std::int64_t division = NumberIn(DocumentIn(world.Guilds, Key(guild)), "div");
    return std::ranges::none_of(ListIn(world.StaticData, "static_divisionlevel"), [&](const auto& entry) {
        const std::int64_t cap = NumberIn(entry.as_object(), "max_lvl");
        return entry.at("div_no") == division && cap != 0 && level >= cap;
    });
}

GuildId GuildOf(const World& world, PlayerId id) {
    // Players know their guild, while the others are searched for guild by guild. A result of 0
    // can mean a wanderer, a sellsword or an unknown id.
    if (const auto player = world.Players.find(id); player != world.Players.end()) return player->second.Guild();
    const std::string key = Key(id);
    for (const auto& guild : world.Guilds)
        if (DocumentIn(guild.value().as_object(), "members").contains(key)) return IdOf(guild.key());
    return 0;
}

Role RoleOf(const World& world, GuildId guild, PlayerId id) {
    if (guild == 0 || GuildOf(world, id) != guild) return Role::None;
    // A player in a guild is at least a member, even if the noted role is still None. The
    // comparison relies on the enum being in order of rank.
    if (const auto player = world.Players.find(id); player != world.Players.end())
        return std::max(static_cast<Role>(player->second.Own.Number("guild_role")), Role::Member);
    const Document& person = FindOwnPerson(world, id);
    return person.at("gm") == true ? Role::Master : person.at("deputy") == true ? Role::Deputy : Role::Member;
}

PlayerId MasterOf(const World& world, GuildId guild) {
    for (const PlayerId id : MembersOf(world, guild))
        if (RoleOf(world, guild, id) == Role::Master) return id;
    return 0;
}

// Changes this one person only: a former master keeps the rank until that is changed too.
void SetRole(World& world, PlayerId id, Role role) {
    if (const auto player = world.Players.find(id); player != world.Players.end())
        player->second.Own.Number("guild_role") = static_cast<int>(role);
    else
        Add(OwnPerson(world, id), {{"gm", role == Role::Master}, {"deputy", role == Role::Deputy}});
}

void SetGuild(World& world, PlayerId id, GuildId guild) {
    if (const auto player = world.Players.find(id); player != world.Players.end()) {
        player->second.Wire["guild"] = guild;
    } else {
        // The copy and the lookup of the old place both come before the erasure, after which
        // GuildOf would no longer find the person. stable_erase keeps the others in order, and
        // that order decides between heirs of equal rank.
        Document person = OwnPerson(world, id);
        PeopleAt(world, GuildOf(world, id)).stable_erase(Key(id));
        PeopleAt(world, guild)[Key(id)] = std::move(person);
    }
    // Comes last, because SetRole looks for the person in the new place. No rank is carried from
    // one guild to another.
    SetRole(world, id, Role::Member);
}

// ---- What a client is told

Document DescribeMember(const World& world, PlayerId id, std::int64_t now) {
    if (const auto player = world.Players.find(id); player != world.Players.end()) {
        const Role role = RoleOf(world, player->second.Guild(), id);
        Document member = Only(player->second.Wire, {"name", "av", "cc", "lvl", "xp", "sh", "skin", "horse"});
        Add(member, {{"gm", role == Role::Master},
                     {"deputy", role == Role::Deputy},
                     {"lts", player->second.IsConnected ? now : player->second.Own.Number(LastSeen)}});
        return member;
    }
    Document person = FindOwnPerson(world, id);
    const std::int64_t level = NumberIn(person, "lvl");
    // The own people stand halfway through their level: if it begins at 1000 and the next at 1400,
    // they have 1200.
    Add(person, {{"xp", (XpAt(level) + XpAt(level + 1)) / 2},
                 {"lts", std::max(NumberIn(person, "lts"), now - AbsenceOf(id))},  // or when they last scored
                 {"av", AvatarVersionOf(id)}});
    return person;
}

std::optional<Document> DescribeProfile(const World& world, PlayerId id, std::int64_t now) {
    // Asked first, because DescribeMember gives an entry even for an unknown id.
    if (!world.Players.contains(id) && FindOwnPerson(world, id).empty()) return std::nullopt;
    Document profile = DescribeMember(world, id, now);
    const std::int64_t level = NumberIn(profile, "lvl");
    Add(profile, {{"guild", GuildOf(world, id)}, {"xp0", XpAt(level)}, {"xp1", XpAt(level + 1)}});
    return profile;
}

Document DescribeGuild(const World& world, GuildId id, std::int64_t now) {
    Document members;
    for (const PlayerId member : MembersOf(world, id)) members[Key(member)] = DescribeMember(world, member, now);
    Document guild = DocumentIn(world.Guilds, Key(id));
    // The size is read here, before the move below empties `members`. That move replaces the
    // stored list, which lacks the players.
    Add(guild, {{"p", PowerOf(world, id)}, {"m", members.size()}, {"battles", CurrentBattleIds(world, id, now)}});
    guild["members"] = std::move(members);
    return guild;
}

Document DescribeGuilds(const World& world, std::int64_t now) {
    Document guilds;
    for (const GuildId id : world.State<League>().Guilds) guilds[Key(id)] = DescribeGuild(world, id, now);
    return guilds;
}

void AddProfile(const World& world, PlayerId id, Document& news, std::int64_t now) {
    // Adds nothing for an unknown id, such as the 0 that MasterOf can give.
    if (auto profile = DescribeProfile(world, id, now)) DocumentAt(news, "pinfo")[Key(id)] = std::move(*profile);
}

void AddGuildOutline(const World& world, GuildId guild, std::string_view viewersCountry, Document& news,
                     std::int64_t now) {
    Document outline = DescribeGuild(world, guild, now);
    // Has to be counted while the outline still has its members.
    const auto compatriots = std::ranges::count_if(DocumentIn(outline, "members"), [&](const auto& member) {
        return TextIn(member.value().as_object(), "cc") == viewersCountry;
    });
    outline.stable_erase("members");
    outline["my_c_cnt"] = compatriots;
    Add(DocumentAt(DocumentAt(news, "guilds"), Key(guild)), outline);
}

void TellGuild(World& world, GuildId guild, const Document& news, std::int64_t now, PlayerId except) {
    // Without the test for 0, news for no guild would reach all players who have none.
    for (const auto& [id, player] : world.Players)
        if (id != except && guild != 0 && player.Guild() == guild) world.Tell(id, news, now);
}

void TellOfPerson(World& world, PlayerId id, std::int64_t now) {
    Document news;
    AddProfile(world, id, news, now);
    if (const GuildId guild = GuildOf(world, id); guild != 0) {
        // Holds only what has changed: the power and this one member, not the whole list.
        news["guilds"] =
            Document{{Key(guild), Document{{"p", PowerOf(world, guild)},
                                           {"members", Document{{Key(id), DescribeMember(world, id, now)}}}}}};
    }
    for (const auto& [other, player] : world.Players)
        if (other != id) world.Tell(other, news, now);
}

}  // namespace Server
