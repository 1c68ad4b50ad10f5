#include "framework/core/routines/RoutineRunner.h"

#include "engine/scene/Time.h"

#include <cmath>
#include <limits>

namespace Tessane {

namespace {

bool IsZero(double seconds) { return std::abs(seconds) <= std::numeric_limits<float>::denorm_min(); }

Routine AfterWait(Wait wait, Callback<> action) {
    co_await wait;
    action();
}

Routine WhileActive(Ref<SceneObject> target, Callback<> action, double stepSeconds) {
    const auto isWanted = [&] { return target && target->IsActive(); };
    while (isWanted()) {
        const bool isHurried = co_await Seconds(stepSeconds);
        if (isHurried) co_return;
        if (isWanted()) action();
    }
}

}  // namespace

Wait WaitForTimestamp(std::int64_t timestamp, TimestampProvider timestampProvider, double checkIntervalSeconds,
                      std::function<void()> onUpdate) {
    return Until([=, lastCheck = Time::Real()]() mutable {
        if (Time::Real() - lastCheck < checkIntervalSeconds - Time::Slack) return false;
        if (onUpdate) onUpdate();
        lastCheck = Time::Real();
        return !timestampProvider || timestampProvider() >= timestamp;
    });
}

Latest RoutineRunner::Run(Routine routine, const Ref<Component>& owner) {
    if (IsDestroyed() || !owner || !owner->Object().IsActiveInHierarchy()) return {};
    return RunWhileActive(*owner, std::move(routine));
}

bool RoutineRunner::Stop(Latest& handle, const Ref<Component>& owner) {
    if (IsDestroyed() || !owner || !handle.IsSet()) return false;
    handle.Stop();
    return true;
}

Latest RoutineRunner::ScheduleWithFrames(int framesDelay, Callback<> action) {
    return Schedule(action, AfterFrames(framesDelay, action));
}

Latest RoutineRunner::ScheduleWithTimestamp(Callback<> action, std::int64_t timestamp,
                                            TimestampProvider timestampProvider) {
    return Schedule(action, AfterWait(WaitForTimestamp(timestamp, std::move(timestampProvider), 1), action));
}

Latest RoutineRunner::ScheduleWithSeconds(Callback<> action, double timeSeconds) {
    return Schedule(action, IsZero(timeSeconds) ? Routine() : After(timeSeconds, action));
}

Latest RoutineRunner::ScheduleWithSecondsRealtime(Callback<> action, double timeSeconds) {
    return Schedule(action, IsZero(timeSeconds) ? Routine() : AfterRealSeconds(timeSeconds, action));
}

Latest RoutineRunner::Repeat(Ref<SceneObject> target, Callback<> action, double stepSeconds) {
    return target ? Schedule(action, WhileActive(target, action, stepSeconds)) : Latest();
}

Latest RoutineRunner::Schedule(const Callback<>& action, Routine routine) {
    return action.IsSet() ? Run(std::move(routine)) : Latest();
}

}  // namespace Tessane
