#pragma once
#include "engine/scene/Callback.h"
#include "framework/core/log/ILogger.h"

namespace Tessane {

class Dispatcher;
class RoutineRunner;

// Calls an action later, on the main thread. Any thread may ask. On another thread the delay begins at the dispatcher's
// next drain, and the answer is whether the dispatcher took it. On the main thread, false means that nothing was
// started.
class CallDelayer {
public:
    CallDelayer(Dispatcher& dispatcher, const ILogger& logger) : _dispatcher(dispatcher), _logger(logger) {}
    void Initialize(RoutineRunner& runner);

    bool TryToDelayCall(int delayInMilliseconds, Callback<> actionToCall);  // real time; at least one frame
    bool TryToDelayCallFrames(int frames, Callback<> actionToCall);         // 1 or more

private:
    bool IsGiven(const Callback<>& action) const;
    bool Start(std::function<Routine()> makeRoutine);

    Dispatcher& _dispatcher;
    const ILogger& _logger;
    Ref<RoutineRunner> _runner;
};

}  // namespace Tessane
