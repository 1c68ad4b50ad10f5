/*
 * Watches the presses in each frame and raises its event when the front-most element under the
 * pointer lies outside the popup. OnEnable clears a flag that the first frame without a new press
 * sets, and until then presses are passed over.
 */
#include "client/shell/panels/VolatilePopup.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/core/Services.h"

namespace Velmora {

static const Registered<VolatilePopup> registered;

void VolatilePopup::IgnoreObject(const Ref<SceneObject>& object) {
    if (object && std::ranges::find(_objectsToIgnore, object) == _objectsToIgnore.end())
        _objectsToIgnore.push_back(object);
}

void VolatilePopup::OnWake() {
    if (_graphicRaycaster) return;
    Services::Log().Warning("No Graphic Raycaster assigned to Volatile Popup. This object won't have any functionality",
                            {Describe()});
    SetEnabled(false);
}

void VolatilePopup::OnUpdate() {
    const Input& input = Input::Current();
    if (!input.PrimaryWentDown()) _activated = true;
    if (!input.PrimaryWentDown() || !_activated || !_graphicRaycaster) return;

    const Seen* hit = Display::Current().FrontMost(input.PointerPosition());
    // A press on nothing has no hit, so it belongs to no object and counts as outside.
    const auto holdsHit = [hit](const Ref<SceneObject>& object) {
        return hit && object && hit->Element->Object().IsAtOrBelow(*object);
    };
    // Lying below the raycaster is not enough: the hit must also be at or below an object to
    // ignore. With an empty list none_of is true, so each press counts as outside.
    if (!holdsHit(_graphicRaycaster) || std::ranges::none_of(_objectsToIgnore, holdsHit))
        OnExternalRaycastDetectedEvent();
}

}  // namespace Velmora
