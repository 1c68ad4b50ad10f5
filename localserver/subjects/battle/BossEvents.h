// The boss events: one always runs, and all guilds fight it on one line.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

// By how much the event multiplies a roll's experience, its "gold". `key` is "gcm" for a crit at the weak spot, else
// "gm".
std::int64_t GoldFactor(const World& world, const Battle& battle, std::string_view key);
std::int64_t StreakBonus(const Player& player, const Battle& battle, std::int64_t now);  // in per cent

}  // namespace Server
