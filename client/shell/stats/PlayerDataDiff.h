#pragma once
#include <cstdint>

namespace Velmora {

namespace Bridge {
class Player;
}

// The player's stats as one change has left them, and by how much each has last moved.
struct PlayerDataDiff {
    static PlayerDataDiff Create(const Bridge::Player& player);

    int UpdateNumber = 0;
    std::int64_t EnergyDiff = 0, EnergyFinal = 0;
    std::int64_t XpDiff = 0, XpFinal = 0, XpForCurrentLevel = 0, XpForNextLevel = 0;
    std::int64_t GemsDiff = 0, GemsFinal = 0;
    int ShieldsDiff = 0, ShieldsFinal = 0;
    int Level = 0;
};

}  // namespace Velmora
