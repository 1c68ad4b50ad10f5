#pragma once
#include "engine/motion/Curve.h"
#include "framework/ui/bars/ProgressBar.h"

namespace Velmora {

// Lets a bar glide to each new value. Meanwhile its animator, if any, has "isMoving" and the way in "valueDif".
class InertProgressBar : public ProgressBarBase {
public:
    float Value() const override { return _targetValue.value_or(0); }
    void SetValue(float value) override;  // the very first one is shown at once
    void ForceSetValue(float value);

private:
    Routine Glide(float from, float to);
    void SetMoving(bool isMoving);

    Ref<ProgressBar> _progressBar = Field("_progressBar");
    float _duration = Field("_duration", 0.5f);
    Curve _animationCurve = Field("_animationCurve", Curve::EaseInOut());
    Ref<Animator> _fxAnimator = Field("_fxAnimator", Optional);
    std::optional<float> _targetValue;
    Latest _gliding;
};

}  // namespace Velmora
