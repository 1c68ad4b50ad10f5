/*
 * Forwards the question to the registered tutorial service, and asks for Core() only once the
 * framework is initialized.
 */
#include "framework/ui/ITutorialState.h"

#include "framework/core/ServiceLocator.h"

namespace Tessane {

bool IsAnyTutorialActive() {
    if (!Services::Initialized()) return false;
    const auto tutorial = Services::Core()->TryGetService<ITutorialState>();
    return tutorial && tutorial->IsAnyTutorialActive();
}

}  // namespace Tessane
