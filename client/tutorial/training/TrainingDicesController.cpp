/*
 * Puts a stop between the end of the dice animations and the base class's handling of it.
 */
#include "client/tutorial/training/TrainingDicesController.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {

static const Registered<TrainingDicesController> registered;

void TrainingDicesController::OnEnable() {
    Listen<SetupDicesRollPauseActionEvent>([this](const SetupDicesRollPauseActionEvent& pause) { _pause = pause; });
    DicesController::OnEnable();
}

void TrainingDicesController::OnDisable() {
    _pause = {};
    DicesController::OnDisable();
}

void TrainingDicesController::OnAllRollAnimationsFinished() { RunUntilDisabled(Hold()); }

Routine TrainingDicesController::Hold() {
    // Taken out before the call, so it runs once and the action may set up a new pause.
    std::exchange(_pause.PauseAction, {})();
    co_await Until([this] { return !_pause.BlockingFunc || _pause.BlockingFunc(); });
    // Without this, the next roll would ask the old condition too.
    _pause.BlockingFunc = {};
    DicesController::OnAllRollAnimationsFinished();
}

}  // namespace Velmora
