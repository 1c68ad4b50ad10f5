#include "client/shell/widgets/TimerWithThresholdsBehaviour.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TimerWithThresholdsBehaviour> registered;

void TimerWithThresholdsBehaviour::SetTimer(UnixClock currentTimestamp, std::int64_t endTimestamp,
                                            Callback<> timerEndedAction) {
    _callbacks.clear();  // first, since the new countdown ticks inside the call
    GenericTimerBehaviour::SetTimer(std::move(currentTimestamp), endTimestamp, std::move(timerEndedAction));
}

void TimerWithThresholdsBehaviour::AddThreshold(std::int64_t secondsFromEnd, Callback<> action) {
    if (secondsFromEnd < GetSecondsLeft())
        _callbacks.push_back({secondsFromEnd, std::move(action)});
    else
        action();
}

void TimerWithThresholdsBehaviour::OnTick(std::int64_t secondsLeft) {
    // Taken out before they are called: an action may set the timer again.
    const auto isDue = [&](const TimerCallback& callback) { return callback.SecondsFromEnd >= secondsLeft; };
    std::vector<TimerCallback> due;
    std::copy_if(_callbacks.rbegin(), _callbacks.rend(), std::back_inserter(due), isDue);
    std::erase_if(_callbacks, isDue);
    for (const TimerCallback& callback : due) callback.Action();
}

}  // namespace Velmora
