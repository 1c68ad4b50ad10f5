#pragma once
#include "client/hero/figure/SkarrowRendererData.h"

namespace Velmora {

// Keeps the attack effect of a figure's weapon below a root, which the figure's clips switch on and off.
class SkarrowAttackEffectLoader : public Component {
public:
    void Load(SkarrowWeaponType weaponType);  // does nothing for the kind that it has already
    void Clear();

private:
    Ref<SceneObject> _effectRoot = Field("_effectRoot", SameObject);
    std::optional<SkarrowWeaponType> _loadedWeaponTypeEffect;
};

}  // namespace Velmora
