/*
 * Passes a state on to the listed switches in their order and then keeps it as its own.
 */
#include "framework/ui/switches/Broadcasts.h"

#include "engine/content/Registered.h"
#include "framework/core/device/DeviceInfo.h"

namespace Tessane {

static const Registered<MultiSwitchBroadcast> broadcast;
static const Registered<MultiSwitchPlatformBroadcast> platformBroadcast;

void MultiSwitchForwarder::SetState(int value, MultiSwitchAnimationMode animationMode) {
    for (const auto& other : _switches) other->SetState(value, animationMode);
    // Last, so State() still gives the previous value while the others are being set.
    _state = value;
}

// Platform number 1 gives state 0, and number 0 would give NoState.
int MultiSwitchPlatformBroadcast::PlatformState() { return static_cast<int>(DeviceInfo::Platform) - 1; }

}  // namespace Tessane
