/*
 * Passes each change of the snap's target index to the events hub, along with the panel's type; a
 * change before the services are initialized is dropped, not kept.
 */
#include "framework/ui/panels/TabSwitchNotifier.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/scroll/ScrollRectSnap.h"

namespace Tessane {

static const Registered<TabSwitchNotifier> registered;

void TabSwitchNotifier::OnStart() {
    Listen(_scrollRectSnap->TargetIndexChangedEvent, [this](int index) {
        if (Services::Initialized()) Services::Core()->EventsHub.Rise(TabSwitchedDataSet{_panelType, index});
    });
}

}  // namespace Tessane
