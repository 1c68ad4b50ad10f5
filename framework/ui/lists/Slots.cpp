/*
 * Builds the wanted number of slots below the parent, all of them from one template.
 */
#include "framework/ui/lists/Slots.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<Slots> registered;

void Slots::Rebuild(int count, const SlotSetup& setup) {
    RebuildBelow(Parent(), count, setup, [this](int) { return _slotTemplate; });
}

}  // namespace Tessane
