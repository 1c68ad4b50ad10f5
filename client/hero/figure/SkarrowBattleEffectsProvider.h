#pragma once
#include "client/hero/figure/SkarrowRendererData.h"

namespace Velmora {

// An effect for each kind of weapon. A settings file.
struct SkarrowBattleEffectsConfig {
    struct BattleEffectConfig {
        Template BattleEffect = Field("BattleEffect");
        SkarrowWeaponType WeaponType = Field("WeaponType");
    };
    Template EffectOf(SkarrowWeaponType weaponType) const;  // the last one listed for it, else the default

    Template DefaultEffect = Field("_defaultEffect");
    std::vector<BattleEffectConfig> BattleEffectConfigs = Field("_battleEffectConfigs");
};

// A service of Kestrow's scene. An effect that it lacks is an empty template.
class SkarrowBattleEffectsProvider : public Component {
public:
    Template TryGetAttackEffect(SkarrowWeaponType weaponType) const;
    Template TryGetHitEffect(SkarrowWeaponType weaponType) const;

protected:
    void OnWake() override;

private:
    std::shared_ptr<const SkarrowBattleEffectsConfig> _attackEffectsConfig = Field("_attackEffectsConfig");
    std::shared_ptr<const SkarrowBattleEffectsConfig> _hitEffectsConfig = Field("_hitEffectsConfig");
};

}  // namespace Velmora
