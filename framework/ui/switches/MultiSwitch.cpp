/*
 * Holds what switches share: the names under which methods are registered, the rule for defaults,
 * and the logged stepping of the state.
 */
#include "framework/ui/switches/MultiSwitch.h"

#include "engine/content/Registered.h"
#include "framework/core/Services.h"

namespace Tessane {

// SetState is overloaded, so the cast has to pick the form that takes one int.
static const Registered<MultiSwitch> registered{
    Unnamed,
    {{"SetState", static_cast<void (MultiSwitch::*)(int)>(&MultiSwitch::SetState)},
     {"DEBUG_IncrementState", &MultiSwitch::DEBUG_IncrementState},
     {"DEBUG_DecrementState", &MultiSwitch::DEBUG_DecrementState}}};

void MultiSwitch::ApplyDefault(int defaultValue) {
    // With a default of 2, a switch at -1 goes to 2 instantly, while one already at 0 stays there.
    if (defaultValue != NoState && State() == NoState) SetState(defaultValue, MultiSwitchAnimationMode::ForceInstant);
}

void MultiSwitch::LogAndSetState(int value) {
    if (Services::Initialized()) Services::Log().Info("Setting state to: " + std::to_string(value));
    SetState(value);
}

}  // namespace Tessane
