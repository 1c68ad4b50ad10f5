#pragma once
#include "client/hero/figure/RandomIdleStart.h"
#include "client/hero/figure/SkarrowRendererData.h"
#include "engine/motion/ClipSet.h"

namespace Velmora {

class SkarrowAttackEffectLoader;
class SkarrowHitEffectLoader;

// Moves the miniature of a Kestrow hero. Its clips also get the number of the weapon's kind, as "weapon".
class BattleSkarrowAnimator : public Component {
public:
    Ref<Engine::Animator> Animator() const { return _mainAnimator; }

    void Setup(SkarrowWeaponType weaponType);
    void Attack(bool attack);
    // The hero stays hit until the effects are over.
    void GetHit(bool getHit, std::optional<SkarrowWeaponType> attacker = {});
    void FinishHitAnimation();

protected:
    void OnEnable() override;

private:
    Ref<Engine::Animator> _mainAnimator = Field("_mainAnimator");
    std::shared_ptr<const ClipSet> _clips = Field("_clips");
    Ref<SkarrowAttackEffectLoader> _attackEffectLoader = Field("_attackEffectLoader");
    Ref<SkarrowHitEffectLoader> _hitEffectLoader = Field("_hitEffectLoader");
    RandomIdleStart _idleStart;
    SkarrowWeaponType _weaponType = SkarrowWeaponType::Undefined;
};

}  // namespace Velmora
