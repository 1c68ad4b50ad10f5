#include "framework/core/routines/CallDelayer.h"

#include "framework/core/routines/RoutineRunner.h"
#include "framework/core/threading/Dispatcher.h"

namespace Tessane {

void CallDelayer::Initialize(RoutineRunner& runner) { _runner = &runner; }

bool CallDelayer::TryToDelayCall(int delayInMilliseconds, Callback<> actionToCall) {
    return IsGiven(actionToCall) && Start([=] { return AfterRealSeconds(delayInMilliseconds / 1000.0, actionToCall); });
}

bool CallDelayer::TryToDelayCallFrames(int frames, Callback<> actionToCall) {
    if (!IsGiven(actionToCall)) return false;
    if (frames > 0) return Start([=] { return AfterFrames(frames, actionToCall); });
    _logger.Error("frames parameter need to be 1 or grater");
    return false;
}

bool CallDelayer::IsGiven(const Callback<>& action) const {
    if (!action.IsSet()) _logger.Error("Action to call is null");
    return action.IsSet();
}

bool CallDelayer::Start(std::function<Routine()> makeRoutine) {
    if (_dispatcher.AmIOnTheMainThread()) return _runner && _runner->Run(makeRoutine()).IsSet();
    return _dispatcher.TryExecuteOnMainThreadAsync(
        [this, makeRoutine = std::move(makeRoutine)] { Start(makeRoutine); });
}

}  // namespace Tessane
