/*
 * Hangs the attack effect of one weapon type below the root and remembers the type, so that asking
 * again does not rebuild it.
 */
#include "client/hero/figure/SkarrowAttackEffectLoader.h"

#include "client/hero/figure/SkarrowBattleEffectsProvider.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

static const Registered<SkarrowAttackEffectLoader> registered;

void SkarrowAttackEffectLoader::Load(SkarrowWeaponType weaponType) {
    if (_loadedWeaponTypeEffect == weaponType) return;
    Clear();
    // Set after Clear, which resets it. It is kept even when no effect is found, so the same type
    // is not tried again before a Clear.
    _loadedWeaponTypeEffect = weaponType;
    const auto provider = GameServices::TryGetService<SkarrowBattleEffectsProvider>();
    if (const Template effect = provider ? provider->TryGetAttackEffect(weaponType) : Template())
        ResourceManager::Instantiate(effect, *_effectRoot)->SetActive(true);
}

void SkarrowAttackEffectLoader::Clear() {
    _loadedWeaponTypeEffect.reset();
    _effectRoot->DestroyChildren();
}

}  // namespace Velmora
