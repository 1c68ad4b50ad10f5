#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// On the root of a hit effect. It tells once that the hit is over, and goes with the last particle of the
// ParticleSystem beside it.
class HitEffectBehaviour : public Component {
public:
    void SetOnFinishedCallback(Callback<> onFinished) { _onFinished = std::move(onFinished); }
    void OnHitAnimationFinished() { std::exchange(_onFinished, {})(); }  // for a clip that ends the hit earlier

protected:
    void OnEnable() override;

private:
    float _effectDuration = Field("_effectDuration", 0.5f);
    Callback<> _onFinished;
};

}  // namespace Velmora
