#include "client/shell/stats/PlayerDataDiff.h"

#include "game/model/player/Player.h"

namespace Velmora {

PlayerDataDiff PlayerDataDiff::Create(const Bridge::Player& player) {
    return {.UpdateNumber = player.UpdateNumber(),
            .EnergyDiff = player.EnergyDiff(),
            .EnergyFinal = player.Energy.Value,
            .XpDiff = player.XpDiff(),
            .XpFinal = player.Xp.Value,
            .XpForCurrentLevel = player.XpForCurrentLevel.Value,
            .XpForNextLevel = player.XpForNextLevel.Value,
            .GemsDiff = player.GemsDiff(),
            .GemsFinal = player.Gems.Value,
            .ShieldsDiff = player.ShieldsDiff(),
            .ShieldsFinal = player.Shields.Value,
            .Level = player.Level.Value};
}

}  // namespace Velmora
