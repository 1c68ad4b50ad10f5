#pragma once
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {

// Its elements are names of an animator's parameters, of which the state's one is true; "" is an empty place.
// An animator forgets them when it is switched off. A switch that persists then sets them again; one that does not
// forgets its state too.
class MultiSwitchAnimatorBool : public MultiSwitchWithArray<std::string> {
public:
    bool PersistStateAfterDisable() const { return _persistStateAfterDisable; }

    void SetState(int state, bool persistStateAfterDisable);
    using MultiSwitchWithArray::SetState;

private:
    void SetObject(const std::string& name, bool isOn, MultiSwitchAnimationMode) override;
    void OnEnable() override;
    void OnDisable() override;

    Ref<Animator> _animator = Field("_animator", SameObject);
    bool _persistStateAfterDisable = Field("_persistStateAfterDisable", true);
    std::map<std::string, bool> _animatorValues;
};

}  // namespace Tessane
