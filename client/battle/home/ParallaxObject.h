#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Marks a layer of a background that a ParallaxBehaviour moves.
class ParallaxObject final : public Component {
public:
    SceneObject& RectTransform() const { return Object(); }
    float Multiplier() const { return _multiplier; }

private:
    float _multiplier = Field("_multiplier");
};

}  // namespace Velmora
