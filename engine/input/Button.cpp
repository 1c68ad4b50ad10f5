/*
 * Turns pointer events into clicks and a look. Two flags remember the pointer, and RefreshLook
 * derives the look from them and from whether the button is interactable, so whatever changes one
 * of these has to call it.
 */
#include "engine/input/Button.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"

namespace Engine {

static const Registered<Button> registered{{"SetInteractable", &Button::SetInteractable}};

bool Button::IsInteractable() const { return _interactable && CanvasGroup::AllowInteraction(Object()); }

void Button::SetInteractable(bool interactable) {
    _interactable = interactable;
    RefreshLook();
}

bool Button::OnPointer(const PointerEvent& event) {
    switch (event.What) {
        case PointerEvent::Kind::Down: _isPressed = event.IsInteractable; break;
        case PointerEvent::Kind::Up: _isPressed = false; break;
        case PointerEvent::Kind::Over: _isUnderPointer = true; break;
        case PointerEvent::Kind::Leave: _isUnderPointer = false; break;
        // Both the event and the button's present state must allow the click. It counts as handled
        // even when refused, so it goes no further.
        case PointerEvent::Kind::Click:
            if (event.IsInteractable && IsInteractable()) OnClick();
            return true;
        default: return false;
    }
    RefreshLook();
    return true;
}

void Button::ForgetPointer() {
    _isPressed = _isUnderPointer = false;
    RefreshLook();
}

void Button::RefreshLook() {
    Look look = Look::Normal;
    // Disabled outranks the pointer. A button held while the pointer is elsewhere looks normal,
    // and pressed again once the pointer returns.
    if (!IsInteractable())
        look = Look::Disabled;
    else if (_isUnderPointer)
        look = _isPressed ? Look::Pressed : Look::Highlighted;
    if (std::exchange(_look, look) != look) ShowLook(look);
}

void Button::ShowLook(Look look) {
    const Ref<Graphic> graphic = _graphic ? _graphic : Object().Get<Graphic>();
    // The order must follow the enum Look, whose value is the index.
    const Color tints[] = {Color{}, _highlightedTint, _pressedTint, _disabledTint};
    graphic->SetTint(tints[static_cast<int>(look)]);
}

}  // namespace Engine
