/*
 * Reports the end of a hit after _effectDuration, at a clip's event or when the particles stop,
 * whichever is first; only the particles' stop destroys the object.
 */
#include "client/hero/figure/HitEffectBehaviour.h"

#include "engine/content/Registered.h"
#include "engine/effects/ParticleSystem.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

static const Registered<HitEffectBehaviour> registered{
    {"OnHitAnimationFinished", &HitEffectBehaviour::OnHitAnimationFinished}};

void HitEffectBehaviour::OnEnable() {
    Run(After(_effectDuration, [this] { OnHitAnimationFinished(); }));
    Listen(Object().Get<ParticleSystem>()->OnStopped, [this] {
        OnHitAnimationFinished();
        ResourceManager::Destroy(&Object());
    });
}

}  // namespace Velmora
