/*
 * Adds a click sound to the engine's button, a way to replace its listeners with a single one, and
 * a reset of leftover pointer state when its canvas group changes.
 */
#include "framework/ui/widgets/TessaneButton.h"

#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"
#include "engine/sound/SoundEmitter.h"

namespace Tessane {

static const Registered<TessaneButton> registered;

void TessaneButton::SetOnlyClickedAction(Callback<> callback) {
    OnClick.Clear();
    Listen(OnClick, [callback = std::move(callback)] { callback(); });
}

bool TessaneButton::OnPointer(const PointerEvent& event) {
    // First, since the click may destroy the button.
    if (event.What == PointerEvent::Kind::Click && event.IsInteractable && IsInteractable())
        if (const auto sound = Object().Get<SoundEmitter>()) sound->Play();
    return Button::OnPointer(event);
}

void TessaneButton::OnCanvasGroupChanged() {
    Button::OnCanvasGroupChanged();
    // A button that can be used but does not look Normal still shows an earlier pointer state,
    // which is dropped here.
    if (IsInteractable() && CurrentLook() != Look::Normal) ForgetPointer();
}

}  // namespace Tessane
