/*
 * Moves people between guilds and decides whether a player may join or leave. Requests, the "kick"
 * control and expulsions all end in MoveMember, which changes the guild, notes the times, settles
 * both guilds and tells the other players. The objections are separate and come before it, since
 * MoveMember itself checks nothing. The times of leaving and joining in the player's own document
 * feed IsBarredFrom and HasJustJoined.
 */
#include "localserver/subjects/guild/Membership.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Invitations.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t BlockSeconds = 7 * Day;
// In Player::Own.
constexpr std::string_view GuildsLeft = "guilds_left";  // when the player left each, by id
// Stays when the player leaves, so HasJustJoined can hold for somebody without a guild.
constexpr std::string_view JoinedAt = "joined_at";      // when they joined the present guild

// Gives the guild's change for "guilds".
Document SettleAfterMove(World& world, GuildId guild, PlayerId mover, std::int64_t now) {
    Document members;
    const std::vector<PlayerId> present = MembersOf(world, guild);
    // An empty guild is left without a master, and the first to join it becomes one here.
    if (!present.empty() && MasterOf(world, guild) == 0) {
        // The highest rank inherits, and the first in the list among equals. With a member and two
        // deputies it is the first deputy; with plain members only, one of the world's own comes
        // before any player.
        const PlayerId heir = std::ranges::max(present, {}, [&](PlayerId id) { return RoleOf(world, guild, id); });
        SetRole(world, heir, Role::Master);
        members[Key(heir)] = DescribeMember(world, heir, now);
    }
    // After the choice of an heir, because the mover may be the heir and must be described as
    // master. "del" marks somebody who is gone.
    members[Key(mover)] = GuildOf(world, mover) == guild ? DescribeMember(world, mover, now) : Document{{"del", 1}};
    // Both the move and a new master have to be in place before this.
    SaveGuild(world, guild);

    Document change = Only(DescribeGuild(world, guild, now), {"m", "p"});
    change["members"] = std::move(members);
    return change;
}

std::string_view ObjectionToJoining(const Call& call, GuildId guild) {
    const Player& player = *call.Sender;
    // Comes first because it also finds out whether the guild exists; GuildAt below would throw if
    // not.
    if (const auto objection = ObjectionToCandidate(call.World, player, guild, call.Now); !objection.empty())
        return objection;
    if (!HasRoom(call.World, guild)) return "This guild is full.";
    if (NumberIn(GuildAt(call.World, guild), "open") == 0 && !IsInvitedTo(player, guild))
        return "This guild takes only those who apply or are invited.";
    return ObjectionToLeaving(call.World, player);
}

void Join(const Call& call, Document& answer) {
    const GuildId guild = NumberIn(call.Request, "guild_id");
    if (const auto objection = ObjectionToJoining(call, guild); !objection.empty()) return Refuse(answer, objection);
    MoveMember(call.World, call.Sender->Id(), guild, call.Now);
}

void GetGuildsLeft(const Call& call, Document& answer) {
    boost::json::array left;
    for (const auto& [guild, time] : call.Sender->Own[GuildsLeft])
        left.push_back(Document{{"id", IdOf(guild)}, {"ts", time}});
    answer["guilds_left"] = std::move(left);
}

// Takes no argument and refuses one. It expels every connected player who has a guild, masters
// included, as ObjectionToLeaving is not asked.
bool Kick(World& world, std::string_view argument, std::int64_t now) {
    if (!argument.empty()) return false;
    for (const auto& [id, player] : world.Players)
        if (player.IsConnected && player.Guild() != 0) ExpelMember(world, id, now);
    return true;
}

const Registered registered{
    {.Tasks = {{"logged/guild/join", Join}, {"logged/guild/leftlist", GetGuildsLeft}}, .Controls = {{"kick", Kick}}}};

}  // namespace

// The last second counts: someone who left at time t is still barred at t + BlockSeconds and free
// one second later.
bool IsBarredFrom(const Player& player, GuildId guild, std::int64_t now) {
    const Document& left = player.Own[GuildsLeft];
    return left.contains(Key(guild)) && now <= NumberIn(left, Key(guild)) + BlockSeconds;
}

bool HasJustJoined(const Player& player, std::int64_t now) { return now < player.Own.Number(JoinedAt) + Day; }

std::string_view ObjectionToCandidate(const World& world, const Player& player, GuildId guild, std::int64_t now) {
    if (!world.Guilds.contains(Key(guild))) return NoSuchGuild;
    if (player.Guild() == guild) return "You are in this guild already.";
    if (NumberIn(player.Wire, "lvl") < NumberIn(DocumentIn(world.Guilds, Key(guild)), "reqlvl"))
        return "Your level is too low for this guild.";
    if (IsBarredFrom(player, guild, now)) return "You left this guild less than seven days ago.";
    return "";
}

// A master who is alone may go, since nobody is left to lead. Without a guild MasterOf gives 0,
// which is no player's id.
std::string_view ObjectionToLeaving(const World& world, const Player& player) {
    const bool leadsOthers =
        MasterOf(world, player.Guild()) == player.Id() && MembersOf(world, player.Guild()).size() > 1;
    return leadsOthers ? "Name a new guild master before you leave." : "";
}

Document MoveMember(World& world, PlayerId id, GuildId to, std::int64_t now, PlayerId untold) {
    // Has to be read before SetGuild overwrites it.
    const GuildId from = GuildOf(world, id);
    SetGuild(world, id, to);
    if (const auto player = world.Players.find(id); player != world.Players.end()) {
        // Noted for expelled players as well, so they are barred like those who left by
        // themselves.
        if (from != 0) player->second.Own[GuildsLeft][Key(from)] = now;
        if (to != 0) player->second.Own.Number(JoinedAt) = now;
        FightForNewGuild(world, player->second, now);
    }

    Document news;
    // Each guild is settled after the move, so its members and power are already the new ones.
    for (const GuildId guild : {from, to})
        if (guild != 0) DocumentAt(news, "guilds")[Key(guild)] = SettleAfterMove(world, guild, id, now);
    // The mover is left out as well, and ExpelMember sends them their own message.
    for (const auto& [other, player] : world.Players)
        if (other != id && other != untold) world.Tell(other, news, now);
    return news;
}

Document ExpelMember(World& world, PlayerId id, std::int64_t now, PlayerId untold) {
    // Kept from before the move, after which the player has no guild to name.
    const GuildId guild = GuildOf(world, id);
    Document news = MoveMember(world, id, 0, now, untold);
    if (const auto player = world.Players.find(id); player != world.Players.end()) {
        player->second.Wire["kicked_from_guild"] = guild;
        world.Tell(id, {{"player", Only(player->second.Wire, {"id", "guild", "kicked_from_guild"})}}, now);
    }
    return news;
}

}  // namespace Server
