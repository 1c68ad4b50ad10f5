#pragma once
#include "engine/input/PointerEvent.h"
#include "engine/scene/Component.h"

namespace Engine {

// Turns the primary button's presses, the moves and the wheel into pointer events, at once. Input drives it.
//
// Of two quick taps on one place, the second presses what the first did, or nothing: the player cannot have seen yet
// what has come to light there.
class Pointer {
public:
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
    void PassTime(double seconds);       // once a frame, before all else
    void NoteChangeOf(const SceneObject& object);
    void ExpectMoreTaps();

private:
    using Kind = PointerEvent::Kind;
    using Receivers = std::vector<Ref<Component>>;  // all on one object

    bool Offer(PointerEvent event, SceneObject* first, Receivers& receivers);
    void End(Kind kind, Receivers& receivers);
    void BeginDrag();
    bool IsBlindPress() const;
    bool IsOnLastTaker() const;  // so that it counts, though it is blind
    SceneObject* Origin() const;
    SceneObject* ClickTarget() const;
    bool IsInteractableBelow() const;
    PointerEvent EventOfPress(Kind kind, Vector2 movement = {}) const;

    Vector2 _position, _start;
    bool _isInWindow = false, _isHeld = false, _mayBeginDrag = false, _mayClick = false, _isInteractable = true;
    Ref<SceneObject> _hit;
    Receivers _pressed, _dragged, _hovered;  // those who are owed an Up, a DragEnd, a Leave

    // A blind press counts only for what took the last one that was not blind.
    bool _isBlind = false;
    struct {
        Vector2 Place;
        Ref<SceneObject> Hit, Taker;
        double Age = 0, Refusal = 0;  // older than that, it makes no press blind
    } _last;
    double _sincePress = 1e9;  // of either kind
    bool _hasClicked = false;  // in this frame: nobody has seen yet what that has changed
    bool _isTooEarly = false;  // the press came behind a click in one frame
};

}  // namespace Engine
