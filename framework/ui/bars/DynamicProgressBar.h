#pragma once
#include "framework/ui/bars/ProgressBar.h"

namespace Tessane {

class MultiSwitch;

// A bar that moves to its value, and has a look of its own while it is full. Each new value, with or without
// animation, ends a running animation, whose `onEnd` is then never called.
class DynamicProgressBar : public ProgressBar {
public:
    // Without animation, or at the target already, it jumps and calls `onEnd` at once. Otherwise `onUpdate` follows
    // each step. With `independentTimeScale` it moves in real time.
    void SetupValue(float targetValue, bool animate, Callback<> onUpdate = {}, Callback<> onEnd = {},
                    float duration = 1, bool independentTimeScale = false);
    void SetupValue(float currentValue, float targetValue, bool animate);  // jumps to the first, goes to the second
    void SetupValueImmediately();                                          // jumps to the target
    void SetValue(float value) override;                                   // only what is shown

    float Duration() const { return _duration; }  // of the last set-up, in seconds

    float CurrentValue = NeverSet;  // where it is on its way; not clamped

protected:
    virtual void SetupValue() { ProgressBar::SetValue(CurrentValue); }  // shows CurrentValue

private:
    Routine Animate(Callback<> onUpdate, Callback<> onEnd, bool independentTimeScale);
    void JumpTo(float value);
    void RefreshFullLook();

    float _duration = Field("_duration", 1.0f);
    Ref<MultiSwitch> _onProgressBarIsFullSwitch = Field("_onProgressBarIsFullSwitch", Optional);
    float _targetValue = NeverSet;
    Latest _progressAnimation;
};

}  // namespace Tessane
