#include "client/battle/scene/BattleHeroFollower.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattleHeroFollower> registered;

void BattleHeroFollower::Setup(Ref<SceneObject> targetTransform) {
    _targetTransform = std::move(targetTransform);
    OnLateUpdate();
}

void BattleHeroFollower::OnLateUpdate() {
    if (_targetTransform) Object().SetWorldPosition(_targetTransform->WorldPosition() + _offset);
}

}  // namespace Velmora
