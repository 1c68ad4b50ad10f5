#pragma once
#include "framework/ui/texts/GenericTimerBehaviour.h"

namespace Velmora {

// A countdown that also calls at moments before its end.
class TimerWithThresholdsBehaviour : public GenericTimerBehaviour {
public:
    // Drops the thresholds of the former countdown: add the new ones afterwards.
    void SetTimer(UnixClock currentTimestamp, std::int64_t endTimestamp, Callback<> timerEndedAction = {}) override;
    void AddThreshold(std::int64_t secondsFromEnd, Callback<> action);  // called at once if its moment is over already

protected:
    void OnTick(std::int64_t secondsLeft) override;

private:
    struct TimerCallback {
        std::int64_t SecondsFromEnd = 0;
        Callback<> Action;
    };
    std::vector<TimerCallback> _callbacks;
};

}  // namespace Velmora
