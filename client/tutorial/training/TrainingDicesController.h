#pragma once
#include "client/battle/roll/DicesController.h"

namespace Velmora {

// Holds the next roll whose dice come to rest, before its result is shown. It replaces an earlier one, and is forgotten
// when the dice are switched off.
struct SetupDicesRollPauseActionEvent {
    Callback<> PauseAction = {};              // called once, when they lie still
    std::function<bool()> BlockingFunc = {};  // asked each frame from then on; true lets the roll go on
};

class TrainingDicesController : public DicesController {
protected:
    void OnAllRollAnimationsFinished() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine Hold();

    SetupDicesRollPauseActionEvent _pause;
};

}  // namespace Velmora
