/*
 * Adds up frame times, real or game time as the template chooses, and switches the object off once
 * the delay is reached.
 */
#include "framework/ui/widgets/CloseWithDelay.h"

#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

namespace Tessane {

static const Registered<CloseWithDelay> registered;

void CloseWithDelay::OnUpdate() {
    _timer += _useUnscaledTime ? Time::RealDelta() : Time::Delta();
    if (_timer + Time::Slack >= _delaySeconds) Object().SetActive(false);
}

}  // namespace Tessane
