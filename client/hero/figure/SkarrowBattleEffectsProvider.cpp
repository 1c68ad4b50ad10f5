/*
 * Looks up the effect of a weapon type in one of two settings files, for attacks and for hits, and
 * offers both as a service.
 */
#include "client/hero/figure/SkarrowBattleEffectsProvider.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"

namespace Velmora {

static const Registered<SkarrowBattleEffectsProvider> registered;
static const RegisteredSettings<SkarrowBattleEffectsConfig> registeredAttacks{"Effects/AttackEffects"};
static const RegisteredSettings<SkarrowBattleEffectsConfig> registeredHits{"Effects/HitEffects"};

Template SkarrowBattleEffectsConfig::EffectOf(SkarrowWeaponType weaponType) const {
    // Searched from the back: of two entries for one type at places 1 and 4, the one at 4 wins. An
    // entry whose effect is empty is still taken instead of the default.
    const auto found = std::ranges::find(BattleEffectConfigs.rbegin(), BattleEffectConfigs.rend(), weaponType,
                                         &BattleEffectConfig::WeaponType);
    return found == BattleEffectConfigs.rend() ? DefaultEffect : found->BattleEffect;
}

void SkarrowBattleEffectsProvider::OnWake() { GameServices::AddService(this); }

Template SkarrowBattleEffectsProvider::TryGetAttackEffect(SkarrowWeaponType weaponType) const {
    // Without the settings file there is no default effect either.
    return _attackEffectsConfig ? _attackEffectsConfig->EffectOf(weaponType) : Template();
}

Template SkarrowBattleEffectsProvider::TryGetHitEffect(SkarrowWeaponType weaponType) const {
    return _hitEffectsConfig ? _hitEffectsConfig->EffectOf(weaponType) : Template();
}

}  // namespace Velmora
