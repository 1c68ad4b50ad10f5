// The conversations.
#pragma once
#include "localserver/world/Kept.h"
#include "localserver/world/Player.h"

#include <algorithm>

namespace Server {

// Who hears a message. A room is there as soon as somebody writes in it.
struct ChatRoom {
    static ChatRoom Of(GuildId guild) { return {.First = guild}; }
    static ChatRoom OfBattle(GuildId one, GuildId other) { return {std::min(one, other), std::max(one, other)}; }
    static ChatRoom OfTournament(GuildId one, GuildId other) {
        return {std::min(one, other), std::max(one, other), true};
    }
    static ChatRoom OfEvent(BattleId event) { return {.Event = event}; }  // all guilds

    auto operator<=>(const ChatRoom&) const = default;
    bool IsOpenTo(GuildId guild) const { return guild != 0 && (Event != 0 || guild == First || guild == Second); }

    GuildId First = 0, Second = 0;
    bool IsTournament = false;
    BattleId Event = 0;
};
BOOST_DESCRIBE_STRUCT(ChatRoom, (), (First, Second, IsTournament, Event))

enum class ChatKind { Normal, Special, MasterToAll, Line, Crit, DeputyToAll };
BOOST_DESCRIBE_ENUM(ChatKind, Normal, Special, MasterToAll, Line, Crit, DeputyToAll)

bool IsSilent(const World& world, const ChatRoom& room);  // nobody has written there yet
// Keeps the message, and pushes it to the players who may hear it.
void Say(World& world, const ChatRoom& room, PlayerId sender, ChatKind kind, std::string text, std::int64_t now);
// The guild's master writes this to all, and pins it for a day. Nothing happens while another message is pinned.
void PinForMaster(World& world, GuildId guild, std::string text, std::int64_t now);

}  // namespace Server
