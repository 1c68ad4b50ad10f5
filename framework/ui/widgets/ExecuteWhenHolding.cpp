/*
 * Starts a delayed call at a press and stops it at the release, so a press shorter than the delay
 * does nothing.
 */
#include "framework/ui/widgets/ExecuteWhenHolding.h"

#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"

namespace Tessane {

static const Registered<ExecuteWhenHolding> registered;

bool ExecuteWhenHolding::OnPointer(const PointerEvent& event) {
    switch (event.What) {
        case PointerEvent::Kind::Down:
            RunUntilDisabled(_coroutine, After(_openDelaySec, [this] { _onExecute(); }));
            return true;
        case PointerEvent::Kind::Up: _coroutine.Stop(); return true;
        // Other kinds, such as Click, leave the timer as it is.
        default: return false;
    }
}

}  // namespace Tessane
