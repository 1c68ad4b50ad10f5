#include "client/shell/stats/StatsAnimator.h"

#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/core/Services.h"

namespace Velmora {
namespace {

const Registered<PositionAnimationHelper> helper{{"SetLerp", &PositionAnimationHelper::SetLerp}};
const Registered<StatsAnimator> animator{{"OnFinished", &StatsAnimator::OnFinished}};

}  // namespace

void PositionAnimationHelper::Setup(Vector2 startPosition, Vector2 endPosition) {
    _startPosition = startPosition;
    _endPosition = endPosition;
    SetLerp(0);
}

void PositionAnimationHelper::SetLerp(float lerp) {
    _rectTransform->Placement.Position = Lerp(_startPosition, _endPosition, std::clamp(lerp, 0.0f, 1.0f));
}

void StatsAnimator::Animate(Vector2 startOnScreen, Callback<> onFinish) {
    if (!_destination || !_destination->Parent()) {
        Services::Log("StatsAnimator").Warning("cannot get rect transforms data");
        return;
    }
    _positionAnimationHelper->Setup(_destination->Parent()->FromWorld(startOnScreen), _destination->Placement.Position);
    _onFinishOnce = std::move(onFinish);
    _animator->SetTrigger("show");
}

void StatsAnimator::OnFinished() { std::exchange(_onFinishOnce, nullptr)(); }

}  // namespace Velmora
