#include "localserver/subjects/guild/Guilds.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/player/Avatars.h"
#include "localserver/world/World.h"

namespace Server {

namespace {

std::int64_t AbsenceOf(PlayerId ownPerson) {
    return ownPerson % 3 * (ownPerson % 7) * 600;
}  // about every second one is there

Document DescribeOwnPerson(PlayerId id, Document person, std::int64_t now) {
    const std::int64_t level = NumberIn(person, "lvl");
    Add(person,
        {{"xp", (XpAt(level) + XpAt(level + 1)) / 2}, {"lts", now - AbsenceOf(id)}, {"av", AvatarVersionOf(id)}});
    return person;
}

Document DescribeMember(const Player& player, std::int64_t now) {
    Document member = Only(player.Wire, {"name", "av", "cc", "lvl", "xp", "sh", "skin"});
    Add(member, {{"gm", false}, {"lts", now}});
    return member;
}

Document AsProfile(Document member, GuildId guild) {
    const std::int64_t level = NumberIn(member, "lvl");
    Add(member, {{"guild", guild}, {"xp0", XpAt(level)}, {"xp1", XpAt(level + 1)}});
    return member;
}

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

boost::json::array DescribeOnline(const World& world) {
    boost::json::array online;
    for (const auto& guild : world.Guilds)
        for (const PlayerId id : OwnPeopleOf(world, IdOf(guild.key())))
            if (AbsenceOf(id) == 0) online.push_back(id);
    for (const auto& [id, player] : world.Players) online.push_back(id);
    return online;
}

}  // namespace Server
