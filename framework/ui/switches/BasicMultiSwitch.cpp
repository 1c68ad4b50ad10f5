/*
 * Stores the new state before it calls the SetStateInternal hook with old and new, so that a hook
 * can tell a change from a repeat.
 */
#include "framework/ui/switches/BasicMultiSwitch.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<BasicMultiSwitch> registered{Unnamed, {{"DEBUG_Refresh", &BasicMultiSwitch::DEBUG_Refresh}}};

void BasicMultiSwitch::SetState(int value, MultiSwitchAnimationMode animationMode) {
    const int oldValue = std::exchange(_state, value);
    SetStateInternal(oldValue, value, animationMode);
}

void BasicMultiSwitch::DEBUG_Refresh() {
    // The pretended old state must differ from the stored one, or hooks would skip it as a repeat:
    // 2 is paired with -1, and -1 with 0.
    const int anyOtherState = _state == NoState ? 0 : NoState;
    SetStateInternal(anyOtherState, _state, MultiSwitchAnimationMode::Default);
}

void BasicMultiSwitch::OnWake() { ApplyDefault(_defaultValueOnAwake); }

}  // namespace Tessane
