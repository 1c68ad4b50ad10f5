#include "client/battle/messages/SkirmishEnergy.h"

#include "client/shell/GameServices.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

const std::array<SkirmishEnergy, 3> SkirmishEnergies{{
    {"skirmish_energy", "T_SKIRMISH_ENERGY", &Bridge::Player::EnergySkirmishCanBeClaimed,
     [](const Bridge::Root& data, std::int64_t now) {
         return data.BattleLog.IsSkirmishActive(data.Player.GuildId.Value, now);
     },
     [](std::int64_t) {
         if (GameServices::Data()->Player.EnergySkirmishCanBeClaimed.Present())
             GameServices::Game()->BattleActions.ClaimSkirmishEnergy();
     }},
    {"boss_skirmish_energy", "T_BOSS_SKIRMISH_ENERGY", &Bridge::Player::BossEventEnergySkirmishCanBeClaimed,
     [](const Bridge::Root& data, std::int64_t now) { return data.BattleLog.IsBossEventSkirmishActive(now); },
     [](std::int64_t battleId) { GameServices::Game()->BattleActions.ClaimBossEventSkirmishEnergy(battleId); }},
    {"tournament_skirmish_energy", "T_TOURNAMENT_SKIRMISH_ENERGY",
     &Bridge::Player::EnergyTournamentSkirmishCanBeClaimed,
     [](const Bridge::Root& data, std::int64_t now) {
         return data.BattleLog.IsTournamentSkirmishActive(data.Player.GuildId.Value, now);
     },
     [](std::int64_t battleId) { GameServices::Game()->BattleActions.ClaimTournamentSkirmishEnergy(battleId); }},
}};

bool SkirmishEnergy::CanBeClaimed(const Bridge::Player& player) const {
    return !(player.*Counter).Present() || (player.*Counter).Value > 0;
}

Skirmish SkirmishEnergy::FindUnclaimed(const Bridge::Root& data, std::int64_t now) const {
    return CanBeClaimed(data.Player) ? Find(data, now) : Skirmish{};
}

Wait UntilSkirmishStarts(const Bridge::Battle& battle) {
    const std::int64_t start = battle.Actions().GetStartSkirmishTimestamp();
    return WaitForTimestamp(start, GameServices::GetCurrentTimestamp, 0);
}

}  // namespace Velmora
