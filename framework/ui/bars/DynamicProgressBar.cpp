/*
 * Moves a progress bar to a target, either at once or step by step in a coroutine. CurrentValue
 * holds the position on the way, and the virtual SetupValue() turns it into what is shown, so a
 * derived bar can display it differently. JumpTo and SetValue stop the running animation first, or
 * its next step would overwrite their value.
 */
#include "framework/ui/bars/DynamicProgressBar.h"

#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

static const Registered<DynamicProgressBar> registered;

void DynamicProgressBar::SetupValue(float targetValue, bool animate, Callback<> onUpdate, Callback<> onEnd,
                                    float duration, bool independentTimeScale) {
    _targetValue = targetValue;
    _duration = duration;
    if (animate && CurrentValue != targetValue)
        return Run(_progressAnimation, Animate(onUpdate, onEnd, independentTimeScale));
    JumpTo(targetValue);
    onEnd();
}

void DynamicProgressBar::SetupValue(float currentValue, float targetValue, bool animate) {
    JumpTo(currentValue);
    SetupValue(targetValue, animate);
}

void DynamicProgressBar::SetupValueImmediately() { JumpTo(_targetValue); }

void DynamicProgressBar::SetValue(float value) {
    // CurrentValue stays as it was, so a later animation starts from there and not from the value
    // shown here.
    _progressAnimation.Stop();
    ProgressBar::SetValue(value);
}

Routine DynamicProgressBar::Animate(Callback<> onUpdate, Callback<> onEnd, bool independentTimeScale) {
    // Both ends are fixed at the start: from 0.2 to 0.8, a share of 0.5 gives 0.5.
    const float from = CurrentValue, to = _targetValue;
    const auto step = [&](float share) {
        CurrentValue = std::lerp(from, to, share);
        SetupValue();
        onUpdate();
        RefreshFullLook();
    };
    co_await Tween(_duration, step, {}, independentTimeScale ? Clock::Real : Clock::Game);
    onEnd();
}

void DynamicProgressBar::JumpTo(float value) {
    _progressAnimation.Stop();
    CurrentValue = value;
    SetupValue();
    RefreshFullLook();
}

void DynamicProgressBar::RefreshFullLook() { _onProgressBarIsFullSwitch->SetState(CurrentValue >= 1); }

}  // namespace Tessane
