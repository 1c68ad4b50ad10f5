/*
 * Finds the last enabled CloseWithBackKey within a screen and raises its close event; the answer
 * tells whether the key press is used up.
 */
#include "framework/ui/panels/CloseWithBackKey.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<CloseWithBackKey> registered;

bool CloseWithBackKey::CloseFrontMost(SceneObject& screen) {
    const auto all = screen.GetAll<CloseWithBackKey>();
    const auto open = std::find_if(all.rbegin(), all.rend(), [](const auto& each) { return each->IsEnabled(); });
    if (open == all.rend()) return false;
    (*open)->_onClose();
    return true;
}

}  // namespace Tessane
