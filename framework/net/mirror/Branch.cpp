/*
 * Makes a branch's event when it is first asked for; raising it requires that it already exists.
 */
#include "framework/net/mirror/Branch.h"

#include "engine/scene/Event.h"

namespace Tessane {

Event<>& Branch::AfterUpdateEvent() const {
    if (!_afterUpdate.Value) _afterUpdate.Value = std::make_shared<Event<>>();
    return *_afterUpdate.Value;
}

void Branch::RaiseAfterUpdate() const { (*_afterUpdate.Value)(); }

}  // namespace Tessane
