#include "client/season/tournament/ScheduledTournamentBattleSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ScheduledTournamentBattleSlot> registered;

void ScheduledTournamentBattleSlot::Setup(const Bridge::ScheduledTournamentBattle& battle) {
    ScheduledBattleSlot::Setup(battle);
    _battleType->SetState(battle.Type());
    if (battle.EndTimestamp.Present() && battle.EndTimestamp.Value <= GameServices::GetCurrentTimestamp())
        _resultSwitch->SetState(battle.Score1.Value > battle.Score2.Value ? Result::FirstWon : Result::SecondWon);
    else
        _resultSwitch->SetState(Result::Open);
}

bool ScheduledTournamentBattleSlot::HasStarted(const Bridge::ScheduledBattle& battle, std::int64_t now) const {
    return battle.StartTimestamp.Present() && battle.StartTimestamp.Value <= now;
}

}  // namespace Velmora
