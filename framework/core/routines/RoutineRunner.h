#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

using TimestampProvider = std::function<std::int64_t()>;

// Every `checkIntervalSeconds` of real time it calls `onUpdate` and asks the provider for the time, until that has
// reached `timestamp`. Without a provider the first check ends the wait. (The engine's Frames waits for frames.)
Wait WaitForTimestamp(std::int64_t timestamp, TimestampProvider timestampProvider, double checkIntervalSeconds,
                      std::function<void()> onUpdate = {});

// The custom service that runs routines and delayed calls in its own name, or in another component's. Each call answers
// a handle, which is not set when nothing was started: something is missing, or the owner's object is not active.
// What should simply end with its object needs no runner: see Owner::Run.
class RoutineRunner final : public Component {
public:
    Latest Run(Routine routine) { return Run(std::move(routine), this); }
    Latest Run(Routine routine, const Ref<Component>& owner);  // ends when the owner is disabled

    // Clears the handle. False, with nothing done, when it is not set or the owner is gone.
    bool Stop(Latest& handle) { return Stop(handle, this); }
    bool Stop(Latest& handle, const Ref<Component>& owner);

    Latest ScheduleWithFrames(int framesDelay, Callback<> action);  // with 0 or less: inside the call
    // Looks once a second, for the first time after one.
    Latest ScheduleWithTimestamp(Callback<> action, std::int64_t timestamp, TimestampProvider timestampProvider);
    // With 0 seconds, these two never call.
    Latest ScheduleWithSeconds(Callback<> action, double timeSeconds);
    Latest ScheduleWithSecondsRealtime(Callback<> action, double timeSeconds);

    // After each step of game time, as long as the target exists and its own active flag is on.
    Latest Repeat(Ref<SceneObject> target, Callback<> action, double stepSeconds);

private:
    Latest Schedule(const Callback<>& action, Routine routine);
};

}  // namespace Tessane
