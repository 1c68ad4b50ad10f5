#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Starts a looping animation at a random moment, so that copies of one template don't move in step.
class AnimatorRandomizer : public Component {
protected:
    void OnEnable() override;

private:
    Ref<Animator> _animator = Field("_animator", SameObject);
    float _randomTimeSeconds = Field("_randomTimeSeconds", 10.0f);
};

}  // namespace Tessane
