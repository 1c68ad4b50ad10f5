#include "framework/ui/texts/GenericTimerBehaviour.h"

#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "framework/core/Services.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"

#include <fmt/core.h>

namespace Tessane {

static const Registered<GenericTimerBehaviour> registered;

namespace {

enum class LabelState { Shown, Hidden };
constexpr int UnitsShown = 2;

}  // namespace

void GenericTimerBehaviour::OnWake() {
    if (!_wasSet) StopAndHideTimer();
}

void GenericTimerBehaviour::SetTimer(UnixClock currentTimestamp, std::int64_t endTimestamp,
                                     Callback<> timerEndedAction) {
    if (!AcceptsAnotherSet()) return;
    _currentTimestamp = std::move(currentTimestamp);
    _endTimestamp = endTimestamp;
    if (GetSecondsLeft() <= 0 && !_canBeNegative) return StopAndHideTimer();

    _wasSet = true;  // first: showing may wake this very timer
    _timerEndedAction = std::move(timerEndedAction);
    _timerLabelMultiSwitch->SetState(LabelState::Shown);
    Write(TimeLeft());
    Run(_coroutine, Tick(++_countdown));
}

void GenericTimerBehaviour::StopAndHideTimer() {
    _wasSet = false;
    _coroutine.Stop();
    _timerEndedAction = {};
    _timerLabelMultiSwitch->SetState(LabelState::Hidden);
    Write("");
}

std::int64_t GenericTimerBehaviour::GetSecondsLeft() const {
    const std::int64_t left = _currentTimestamp ? _endTimestamp - _currentTimestamp() : 0;
    return _canBeNegative ? left : std::max<std::int64_t>(left, 0);
}

// Catches a screen that sets its timer in a loop, and an end action that sets an end which has passed.
bool GenericTimerBehaviour::AcceptsAnotherSet() {
    if (std::exchange(_timerSetFrame, Time::Frame()) != Time::Frame()) _setOnSameFrameCounter = 0;
    if (++_setOnSameFrameCounter <= MAX_SET_FOR_SAME_FRAME) return true;
    Services::Log().Warning(
        fmt::format("{} set {} on same frame, is it a bug?", ShortNameOf(typeid(*this)), _setOnSameFrameCounter), {},
        this);
    return false;
}

// The hook and the action may each stop this countdown, begin another one or destroy the timer.
Routine GenericTimerBehaviour::Tick(int countdown) {
    for (;;) {
        const std::int64_t left = GetSecondsLeft();
        Guard([&] { OnTick(left); });
        if (left <= 0 && IsRunning(countdown)) Guard(std::exchange(_timerEndedAction, {}));
        if (!IsRunning(countdown)) co_return;
        if (left <= 0 && !_canBeNegative) co_return StopAndHideTimer();
        Write(TimeLeft());
        co_await RealSeconds(1);
    }
}

std::string GenericTimerBehaviour::TimeLeft() const {
    const std::int64_t left = GetSecondsLeft();
    switch (_timerType) {
        case GenericTimerType::Stopwatch: return TimeFormatter::StopWatch(left);
        case GenericTimerType::StopwatchWithDays: return TimeFormatter::StopWatchWithDays(left, FindLocalization());
        default: return TimeFormatter::FormatToHumanReadable(left, UnitsShown, FindLocalization());
    }
}

// Most timers have only one of the two, and a call on a missing part makes a blank one each time.
void GenericTimerBehaviour::Write(const std::string& text) {
    if (_timerText) _timerText->SetText(text);
    if (_timerTextSetter) _timerTextSetter->SetText(text);
}

}  // namespace Tessane
