#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Keeps its object at a point of the scene. Without one it stays where it is.
class BattleHeroFollower : public Component {
public:
    void Setup(Ref<SceneObject> targetTransform);

protected:
    void OnLateUpdate() override;

private:
    Vector2 _offset = Field("_offset");
    Ref<SceneObject> _targetTransform;
};

}  // namespace Velmora
