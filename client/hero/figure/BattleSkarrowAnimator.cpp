/*
 * Moves a miniature through its animator's parameters and leaves the pictures of blows and hits to
 * two effect loaders. Setup comes first, as it sets the clips and keeps the weapon type that
 * Attack passes on. A hit lasts until the hit loader reports its effects finished, which leads
 * back to GetHit(false).
 */
#include "client/hero/figure/BattleSkarrowAnimator.h"

#include "client/hero/figure/SkarrowAttackEffectLoader.h"
#include "client/hero/figure/SkarrowHitEffectLoader.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

namespace Velmora {

static const Registered<BattleSkarrowAnimator> registered;

void BattleSkarrowAnimator::Setup(SkarrowWeaponType weaponType) {
    _weaponType = weaponType;
    _mainAnimator->SetClips(_clips.get());
    _attackEffectLoader->Load(weaponType);
    Listen(_hitEffectLoader->AllHitEffectsFinishedEvent, &BattleSkarrowAnimator::FinishHitAnimation);
}

void BattleSkarrowAnimator::OnEnable() { _idleStart.ApplyTo(*_mainAnimator); }

void BattleSkarrowAnimator::Attack(bool attack) {
    // Cleared first, so Attack(false) also withdraws a blow that has not begun.
    _mainAnimator->ResetTrigger("attack");
    _mainAnimator->SetInteger("weapon", static_cast<int>(_weaponType));
    if (attack) _mainAnimator->SetTrigger("attack");
}

void BattleSkarrowAnimator::GetHit(bool getHit, std::optional<SkarrowWeaponType> attacker) {
    if (getHit) _hitEffectLoader->LoadNew(attacker.value_or(SkarrowWeaponType::Undefined));
    _mainAnimator->SetBool("isAttacked", getHit);
}

void BattleSkarrowAnimator::FinishHitAnimation() { GetHit(false); }

}  // namespace Velmora
