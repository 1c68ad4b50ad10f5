/*
 * Plays a skirmish by asking SkirmishSimulation for attacks and landing each at its own time.
 * Refresh plans them repeatedly until the final phase, FinalPhase plans once when that begins, and
 * Land reports the changed teams through the callback from Setup. Repeated Setup calls with the
 * same data keep the simulation.
 */
#include "client/tutorial/training/TrainingSkirmishBehaviour.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"

namespace Velmora {

using GameServices::GetCurrentTimestamp;

static const Registered<TrainingSkirmishBehaviour> registered;

void TrainingSkirmishBehaviour::Setup(std::shared_ptr<TrainingData> data, UpdateScore updateScore) {
    if (data != _data) {
        // Both routines use _simulation without a check, so they stop before it is reset.
        _refresh.Stop();
        _finalPhase.Stop();
        _simulation.reset();
    }
    _data = std::move(data);
    // Replaced on every call, so attacks already under way report to the newest callback.
    _updateScore = std::move(updateScore);
    if (!_data || !_data->Skirmish || !_data->Skirmish->IsStarted) return;

    if (!_simulation) _simulation.emplace(*_data, GameServices::Data()->Player.Id.Value);
    // Disabling ends both routines. This starts them again without doubling one that still runs.
    if (!_refresh.IsRunning()) RunUntilDisabled(_refresh, Refresh());
    if (!_finalPhase.IsRunning()) RunUntilDisabled(_finalPhase, FinalPhase());
}

Routine TrainingSkirmishBehaviour::Refresh() {
    while (GetCurrentTimestamp() < _simulation->FinalPhaseTimestamp(GetCurrentTimestamp())) {
        Schedule(_simulation->Refresh(GetCurrentTimestamp()));
        co_await Seconds(SkirmishSimulation::SecondsToNextRefresh());
    }
}

Routine TrainingSkirmishBehaviour::FinalPhase() {
    co_await WaitForTimestamp(_simulation->FinalPhaseTimestamp(GetCurrentTimestamp()), GetCurrentTimestamp, 1);
    Schedule(_simulation->FinalPhase(GetCurrentTimestamp()));
}

void TrainingSkirmishBehaviour::Schedule(const SkirmishSimulation::Attacks& attacks) {
    for (const auto& attack : attacks) Run(Land(_data, attack));
}

Routine TrainingSkirmishBehaviour::Land(std::shared_ptr<TrainingData> data,
                                        SkirmishSimulation::ScheduledAttack attack) {
    co_await WaitForTimestamp(attack.Timestamp, GetCurrentTimestamp, 1);
    if (data != _data || !_simulation) co_return;  // the screen shows another training by now
    // An attack for which the simulation returns no teams leaves the screen as it is.
    if (const auto teams = _simulation->Land(attack, GetCurrentTimestamp())) _updateScore(*teams);
}

}  // namespace Velmora
