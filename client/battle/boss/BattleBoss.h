#pragma once
#include "client/battle/boss/BossEventRules.h"
#include "client/hero/figure/SkarrowHitEffectLoader.h"
#include "engine/motion/Animator.h"
#include "framework/assets/BundleLoader.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// On the root of a boss's downloaded template, which uses Widgets/Boss/Boss.
class BattleBoss : public Component {
public:
    virtual void GetHit();
    virtual void GetHit(SkarrowWeaponType /*weaponType*/) { GetHit(); }  // the attacker's
    void ChangeEmotion(int state);                                       // 0 grim, 1 mocking, 2 hurt
    void ChangeBodyActive(bool isActive);

    void SetParent(const Ref<SceneObject>& parent);
    void SetBodyParent(const Ref<SceneObject>& parent);
    void ApplyCritTransform();

    Ref<Animator> BodyAnimator = Field("_bodyAnimator", Optional);
    Ref<SceneObject> AttackSpot = Field("_attackSpot");  // where the attackers run to

private:
    Ref<Animator> _animator = Field("_animator", Optional);
    Ref<SceneObject> _body = Field("_body", Optional);
    Ref<MultiSwitch> _emotion = Field("_emotion", Optional);
    Ref<SceneObject> _critTransform = Field("_critTransform", Optional);
};

// Kestrow's boss does not flinch: a hit shows the effect of the weapon.
class DrevikBattleBoss final : public BattleBoss {
public:
    void GetHit() override { GetHit(SkarrowWeaponType::Undefined); }
    void GetHit(SkarrowWeaponType weaponType) override { _hitEffectLoader->LoadNew(weaponType); }

private:
    Ref<SkarrowHitEffectLoader> _hitEffectLoader = Field("_hitEffectLoader");
};

class BossEventLoader final : public BundleLoader<BossEventEntry, BattleBoss> {
    std::uint64_t GetFileId(const BossEventEntry& event) const override { return event->BossAssetId.Value; }
    void SetupBundle(const BossEventEntry&, BattleBoss&) override {}
};

}  // namespace Velmora
