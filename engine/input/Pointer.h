#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/input/QuickTaps.h"
#include "engine/scene/Component.h"

namespace Engine {

// Turns the primary button's presses, the moves and the wheel into pointer events, at once. Input drives it.
class Pointer {
public:
    QuickTaps Taps;

    Vector2 Position() const { return _position; }
    bool IsHeld() const { return _isHeld; }
    bool IsHeldOn(const SceneObject& object) const;  // the press began on it or below it
    SceneObject* ObjectBelow() const;                // the front-most one

    void MoveTo(Vector2 position);
    void Press();
    void Release();
    void Cancel();  // ends the press without a click
    void TurnWheel(Vector2 notches);
    void LeaveWindow() { _isInWindow = false; }
    void Hover();
    void LetGoOf(Component& component);  // it is about to be disabled

private:
    using Kind = PointerEvent::Kind;
    using Receivers = std::vector<Ref<Component>>;  // all on one object

    bool Offer(const PointerEvent& event, SceneObject* first, Receivers& receivers);
    void End(Kind kind, Receivers& receivers);
    void BeginDrag();
    SceneObject* Origin() const;
    SceneObject* ClickTarget() const;
    bool IsInteractableBelow() const;
    PointerEvent EventOfPress(Kind kind, Vector2 movement = {}) const;

    Vector2 _position, _start;
    bool _isInWindow = false, _isHeld = false, _mayBeginDrag = false, _mayClick = false, _isInteractable = true;
    Ref<SceneObject> _hit;
    Receivers _pressed, _dragged, _hovered;  // those who are owed an Up, a DragEnd, a Leave
};

}  // namespace Engine
