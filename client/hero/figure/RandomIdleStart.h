#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Keeps figures that are shown together from breathing in step. Its fields are those of the component that has it.
class RandomIdleStart {
public:
    void ApplyTo(Animator& animator) const;  // if it is idling

private:
    std::string _baseLayerName = Field("_baseLayerName", "Base Layer");
    std::vector<std::string> _randomizeAnimationNames =
        Field("_randomizeAnimationNames", std::vector<std::string>{"Idle", "BattleIdle"});
    float _animationRandomizeValue = Field("_animationRandomizeValue", 5.0f);  // seconds, at most
};

}  // namespace Velmora
