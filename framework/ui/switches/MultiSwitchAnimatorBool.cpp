#include "framework/ui/switches/MultiSwitchAnimatorBool.h"

#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

namespace Tessane {

static const Registered<MultiSwitchAnimatorBool> registered;

void MultiSwitchAnimatorBool::SetState(int state, bool persistStateAfterDisable) {
    SetState(state);
    _persistStateAfterDisable = persistStateAfterDisable;
}

void MultiSwitchAnimatorBool::SetObject(const std::string& name, bool isOn, MultiSwitchAnimationMode) {
    if (name.empty()) return;
    _animatorValues[name] = isOn;  // first: the clip that starts may set another state
    _animator->SetBool(name, isOn);
}

void MultiSwitchAnimatorBool::OnEnable() {
    if (!_persistStateAfterDisable) return;
    // The true one last, as at a change of state: each value may start a clip, and the last one stays.
    for (const bool isOn : {false, true})
        for (const auto& [name, value] : std::map(_animatorValues))  // a copy: a clip may disable this switch
            if (value == isOn) _animator->SetBool(name, value);
}

void MultiSwitchAnimatorBool::OnDisable() {
    if (_persistStateAfterDisable) return;
    _animatorValues.clear();
    SetState(NoState);
}

}  // namespace Tessane
