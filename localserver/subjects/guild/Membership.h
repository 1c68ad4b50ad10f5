// Coming into a guild and leaving it.
#pragma once
#include "localserver/world/Subject.h"

namespace Server {

// Whoever has left a guild, or was removed from it, stays out for seven days.
bool IsBarredFrom(const Player& player, GuildId guild, std::int64_t now);
// Within the last day. So soon no automatic invitation lures the player away.
bool HasJustJoined(const Player& player, std::int64_t now);
// Empty when the player's level is high enough, and they have not left this guild in the last seven days.
std::string_view ObjectionToCandidate(const World& world, const Player& player, GuildId guild, std::int64_t now);

// Empty unless the player leads others, who would be without a master.
std::string_view ObjectionToLeaving(const World& world, const Player& player);

// Moves somebody from their guild, if they have one, to another or to none (0). A master who goes gets a successor, and
// a player fights in the battles of the new guild. The other players are told, except `untold`; the result is what they
// were sent.
Document MoveMember(World& world, PlayerId id, GuildId to, std::int64_t now, PlayerId untold = 0);
Document ExpelMember(World& world, PlayerId id, std::int64_t now, PlayerId untold = 0);  // and tells the member

}  // namespace Server
