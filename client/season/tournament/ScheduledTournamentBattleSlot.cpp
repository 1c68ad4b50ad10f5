/*
 * Turns a battle's timestamps and scores into the states of its row, measured against a single
 * reading of the clock.
 */
#include "client/season/tournament/ScheduledTournamentBattleSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ScheduledTournamentBattleSlot> registered;

void ScheduledTournamentBattleSlot::Setup(const Bridge::ScheduledTournamentBattle& battle) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    // The bounds are inclusive: a battle from 100 to 200 runs at 100 and is over at 200. A missing
    // timestamp counts as not reached.
    const bool hasStarted = battle.StartTimestamp.Present() && battle.StartTimestamp.Value <= now;
    const bool isOver = battle.EndTimestamp.Present() && battle.EndTimestamp.Value <= now;
    ScheduledBattleSlot::Setup(battle, !hasStarted ? BattlePhase::ToCome
                                       : isOver    ? BattlePhase::Over
                                                   : BattlePhase::Running);
    _battleType->SetState(battle.Type());
    // The scores count only once the battle is over; a 3:1 before that is still Open.
    _resultSwitch->SetState(!isOver                                     ? Result::Open
                            : battle.Score1.Value > battle.Score2.Value ? Result::FirstWon
                                                                        : Result::SecondWon);
}

}  // namespace Velmora
