// The season pass: its tiers, the points that lead to them, and claiming their rewards.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

void AddSeasonPoints(Player& player, std::int64_t points, Document& answer);  // the answer gets the new "spass"

}  // namespace Server
