#include "localserver/subjects/guild/Guilds.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/player/Avatars.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

constexpr std::int64_t OnlineListSeconds = 45;  // a client forgets a list after a minute

struct OnlineList {
    std::int64_t SentTime = 0;
};

// About every second one is there.
std::int64_t AbsenceOf(PlayerId ownPerson) { return ownPerson % 3 * (ownPerson % 7) * 600; }

Document DescribeOwnPerson(PlayerId id, Document person, std::int64_t now) {
    const std::int64_t level = NumberIn(person, "lvl");
    Add(person,
        {{"xp", (XpAt(level) + XpAt(level + 1)) / 2}, {"lts", now - AbsenceOf(id)}, {"av", AvatarVersionOf(id)}});
    return person;
}

Document DescribeMember(const Player& player, std::int64_t now) {
    Document member = Only(player.Wire, {"name", "av", "cc", "lvl", "xp", "sh", "skin", "horse"});
    Add(member, {{"gm", false}, {"lts", now}});
    return member;
}

Document AsProfile(Document member, GuildId guild) {
    const std::int64_t level = NumberIn(member, "lvl");
    Add(member, {{"guild", guild}, {"xp0", XpAt(level)}, {"xp1", XpAt(level + 1)}});
    return member;
}

boost::json::array DescribeOnline(const World& world) {
    boost::json::array online;
    for (const auto& guild : world.Guilds)
        for (const PlayerId id : OwnPeopleOf(world, IdOf(guild.key())))
            if (AbsenceOf(id) == 0) online.push_back(id);
    for (const auto& [id, player] : world.Players) online.push_back(id);
    return online;
}

void Welcome(World& world, Player& player, std::int64_t) {
    if (world.Settings.NewPlayersHaveGuild) player.Wire["guild"] = IdOf(world.Guilds.begin()->key());
}

void TellWhoIsOnline(World& world, std::int64_t now) {
    std::int64_t& sentTime = world.State<OnlineList>().SentTime;
    if (now - sentTime < OnlineListSeconds) return;
    sentTime = now;
    const Document online{{"onids", DescribeOnline(world)}};
    for (const auto& [id, player] : world.Players)
        if (player.Guild() != 0) world.Tell(id, online, now);
}

void AddGuilds(const Call& call, Document& answer) { answer["guilds"] = DescribeGuilds(call.World, call.Now); }

void GetGuild(const Call& call, Document& answer) {
    const std::string id = Key(NumberIn(call.Request, "guild_id"));
    if (call.World.Guilds.contains(id))
        answer["guilds"] = Only(DescribeGuilds(call.World, call.Now), {id});
    else
        answer["ysmg"] = "There is no such guild.";
}

const Registered registered{{.Stage = Stage::Guilds,
                             .Welcome = Welcome,
                             .Tasks = {{"logged/guild/getotherguild", GetGuild}},
                             .Additions = {{LoginTask, AddGuilds}, {RestoreTask, AddGuilds}}}};
const Registered onlineList{{.Stage = Stage::Last, .Advance = TellWhoIsOnline}};

}  // namespace

std::vector<PlayerId> OwnPeopleOf(const World& world, GuildId guild) {
    std::vector<PlayerId> people;
    if (const auto* found = world.Guilds.if_contains(Key(guild)))
        for (const auto& member : found->at("members").as_object()) people.push_back(IdOf(member.key()));
    return people;
}

Document& OwnPerson(World& world, GuildId guild, PlayerId id) {
    return world.Guilds.at(Key(guild)).at("members").at(Key(id)).as_object();
}

Document DescribeGuilds(const World& world, std::int64_t now) {
    Document guilds = world.Guilds;
    for (auto& entry : guilds) {
        Document& guild = entry.value().as_object();
        Document& members = DocumentAt(guild, "members");
        for (auto& member : members)
            member.value() = DescribeOwnPerson(IdOf(member.key()), member.value().as_object(), now);
        for (const auto& [id, player] : world.Players)
            if (player.Guild() == IdOf(entry.key())) members[Key(id)] = DescribeMember(player, now);
        Add(guild, {{"m", members.size()}, {"battles", CurrentBattleIds(world, IdOf(entry.key()), now)}});
    }
    return guilds;
}

std::optional<Document> DescribeProfile(const World& world, PlayerId id, std::int64_t now) {
    if (const auto player = world.Players.find(id); player != world.Players.end())
        return AsProfile(DescribeMember(player->second, now), player->second.Guild());
    for (const auto& guild : world.Guilds)
        if (const auto* person = guild.value().at("members").as_object().if_contains(Key(id)))
            return AsProfile(DescribeOwnPerson(id, person->as_object(), now), IdOf(guild.key()));
    return std::nullopt;
}

}  // namespace Server
