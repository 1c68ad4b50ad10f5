#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Lets a clip move an object between two positions that only the code knows. The clip leads "SetLerp" from 0 to 1.
class PositionAnimationHelper : public Component {
public:
    void Setup(Vector2 startPosition, Vector2 endPosition);  // and puts the object at the start
    void SetLerp(float lerp);

private:
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
    Vector2 _startPosition, _endPosition;
};

// Flies one element to a destination beside it, in the way that the clip "show" says. That clip ends with "OnFinished".
class StatsAnimator : public Component {
public:
    void Animate(Vector2 startOnScreen, Callback<> onFinish);  // a former callback that is still waiting is dropped
    void OnFinished();

private:
    Ref<SceneObject> _destination = Field("_destination", Optional);
    Ref<Animator> _animator = Field("_animator", SameObject);
    Ref<PositionAnimationHelper> _positionAnimationHelper = Field("_positionAnimationHelper", SameObject);
    Callback<> _onFinishOnce;
};

}  // namespace Velmora
