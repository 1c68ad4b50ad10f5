// Coming into a guild and leaving it.
#pragma once
#include "localserver/world/Subject.h"

namespace Server {

// Who has left a guild, or was removed from it, stays out for seven days.
bool IsBarredFrom(const Player& player, GuildId guild, std::int64_t now);
// Within the last day: he is not to be lured away again.
bool HasJustJoined(const Player& player, std::int64_t now);
// Empty when his level is high enough, and he has not left this guild in the last seven days.
std::string_view ObjectionToCandidate(const World& world, const Player& player, GuildId guild, std::int64_t now);

// Empty unless he leads others, who would be without a master.
std::string_view ObjectionToLeaving(const World& world, const Player& player);

// From his guild, if he has one, to another or to none (0); a master who goes gets a successor. A player fights in the
// battles of his new guild. The other players are told, and the result is what they were sent.
Document MoveMember(World& world, PlayerId id, GuildId to, std::int64_t now, PlayerId untold = 0);
Document ExpelMember(World& world, PlayerId id, std::int64_t now, PlayerId untold = 0);  // and tells him

}  // namespace Server
