#include "client/battle/line/InertProgressBar.h"

#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"

namespace Velmora {

static const Registered<InertProgressBar> registered;

void InertProgressBar::SetValue(float value) {
    if (_targetValue == value) return;
    if (!_targetValue || _progressBar->Value() == value) return ForceSetValue(value);
    _targetValue = value;
    Run(_gliding, Glide(_progressBar->Value(), value));
}

void InertProgressBar::ForceSetValue(float value) {
    SetMoving(false);
    _gliding.Stop();
    _targetValue = value;
    _progressBar->SetValue(value);
}

Routine InertProgressBar::Glide(float from, float to) {
    if (_fxAnimator) _fxAnimator->SetFloat("valueDif", to - from);
    SetMoving(true);
    const auto move = [this, from, to](float time) { _progressBar->SetValue(Lerp(from, to, _animationCurve(time))); };
    co_await Tween(_duration, move, EasingType::Linear);
    SetMoving(false);
}

void InertProgressBar::SetMoving(bool isMoving) {
    if (_fxAnimator) _fxAnimator->SetBool("isMoving", isMoving);
}

}  // namespace Velmora
