#include "client/hero/figure/SkarrowHitEffectLoader.h"

#include "client/hero/figure/HitEffectBehaviour.h"
#include "client/hero/figure/SkarrowBattleEffectsProvider.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

static const Registered<SkarrowHitEffectLoader> registered;

void SkarrowHitEffectLoader::LoadNew(SkarrowWeaponType weaponType) {
    const auto provider = GameServices::TryGetService<SkarrowBattleEffectsProvider>();
    const Template effect = provider ? provider->TryGetHitEffect(weaponType) : Template();
    if (!effect) return;
    const Ref<SceneObject> copy = ResourceManager::Instantiate(effect, *_effectRoot);
    const Ref<HitEffectBehaviour> behaviour = copy->Get<HitEffectBehaviour>();
    if (!behaviour) return ResourceManager::Destroy(copy);

    ++_activeHitEffectsCount;
    behaviour->SetOnFinishedCallback(LateUntilDisabled([this] {
        if (--_activeHitEffectsCount == 0) AllHitEffectsFinishedEvent();
    }));
    copy->SetActive(true);
}

void SkarrowHitEffectLoader::OnDisable() {
    _activeHitEffectsCount = 0;
    _effectRoot->DestroyChildren();
}

}  // namespace Velmora
