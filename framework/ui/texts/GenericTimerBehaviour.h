#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class MultiSwitch;
class TextSetter;

// "1d 2h", "26:03:04", "1d 2:03:04"
enum class GenericTimerType { Formatted, Stopwatch, StopwatchWithDays };
constexpr std::string_view NamesOf(GenericTimerType) { return "Formatted Stopwatch StopwatchWithDays"; }

// The countdown label. It ticks once a second of real time, also while its element is switched off, and is hidden
// while nothing is counted.
//
//     _timer->SetTimer(GameServices::GetCurrentTimestamp, offer.EndTimestamp, Late(&OfferSlot::Refresh));
class GenericTimerBehaviour : public Component {
public:
    using UnixClock = std::function<std::int64_t()>;  // seconds; what it refers to must outlive the timer

    static constexpr int MAX_SET_FOR_SAME_FRAME = 10;  // further calls of SetTimer are refused, with a Warning

    // Replaces the running countdown; the first tick is inside the call. The action runs once, at the first tick with
    // no time left, and may set this timer again or destroy it. An end that has passed already only hides the timer,
    // unless it "_canBeNegative". A derived class does not call this from its OnEnable: the ticks would end with it.
    virtual void SetTimer(UnixClock currentTimestamp, std::int64_t endTimestamp, Callback<> timerEndedAction = {});
    void StopAndHideTimer();  // the action is dropped
    std::int64_t GetSecondsLeft() const;

protected:
    void OnWake() override;
    virtual void OnTick(std::int64_t /*secondsLeft*/) {}  // before the end action and the text

private:
    bool AcceptsAnotherSet();
    Routine Tick(int countdown);
    bool IsRunning(int countdown) const { return !IsDestroyed() && _wasSet && countdown == _countdown; }
    std::string TimeLeft() const;
    void Write(const std::string& text);

    Ref<MultiSwitch> _timerLabelMultiSwitch = Field("_timerLabelMultiSwitch", Optional);  // 0 shows, 1 hides
    Ref<Label> _timerText = Field("_timerText", Optional);
    Ref<TextSetter> _timerTextSetter = Field("_timerTextSetter", Optional);  // gets the time as its one value
    bool _canBeNegative = Field("_canBeNegative", false);
    GenericTimerType _timerType = Field("_timerType", GenericTimerType::Formatted);

    bool _wasSet = false;
    std::int64_t _endTimestamp = 0;
    Callback<> _timerEndedAction;
    Latest _coroutine;
    UnixClock _currentTimestamp;
    int _countdown = 0;  // the number of the latest one
    int _timerSetFrame = 0, _setOnSameFrameCounter = 0;
};

}  // namespace Tessane
