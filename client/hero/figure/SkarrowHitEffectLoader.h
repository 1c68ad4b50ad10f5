#pragma once
#include "client/hero/figure/SkarrowRendererData.h"

namespace Velmora {

// Shows the hits that a figure takes, any number at a time. Switching it off removes them.
class SkarrowHitEffectLoader : public Component {
public:
    void LoadNew(SkarrowWeaponType weaponType);  // the attacker's

    Event<> AllHitEffectsFinishedEvent;

protected:
    void OnStart() override { _effectRoot->SetWorldScale(_targetWorldScale); }
    void OnDisable() override;

private:
    Ref<SceneObject> _effectRoot = Field("_effectRoot", SameObject);
    Vector2 _targetWorldScale = Field("_targetWorldScale", Vector2{-0.16f, 0.16f});
    int _activeHitEffectsCount = 0;
};

}  // namespace Velmora
