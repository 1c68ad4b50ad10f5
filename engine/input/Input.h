#pragma once
#include "engine/base/Single.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/Pointer.h"

namespace Engine {

enum class PointerButton { Primary, Secondary };  // a finger is the primary; only the primary makes pointer events

// What the player does. The window and tests queue it; components get it at the beginning of the next frame, in the
// order in which it happened. Positions are in screen space.
class Input : public Single<Input> {
public:
    Input();
    ~Input();

    // ---- This frame

    Vector2 PointerPosition() const { return _pointer.Position(); }
    bool IsHeld(PointerButton button) const;
    bool IsHeldOn(const SceneObject& object) const { return _pointer.IsHeldOn(object); }  // or on one below it
    bool PrimaryWentDown() const { return _primaryWentDown; }
    double IdleSeconds() const;       // of real time, since the player last did anything
    bool KeyWentDown(Key key) const;  // neither a repeat nor a key that the selected element has taken

    // ---- The selected element, whose components get keys and text. An element selects itself, as a rule when it is
    // pressed. It loses the selection to another one, by a press outside it, and when it is switched off.

    Ref<SceneObject> Selected() const { return _selected; }
    // Selects nothing when the object is missing or switched off. The former element and the new one are told inside
    // the call.
    void Select(const Ref<SceneObject>& object);

    // What stands at and below this object is no longer what the player saw there, such as a popup that opens anew, or
    // a list whose rows have moved up. The second of two quick taps does not press it.
    void NoteChangeOf(const SceneObject& object) { _pointer.Taps.NoteChangeOf(object); }

    // The player may well go on tapping where they just did, once this object is there, such as the list whose next
    // gift moves up. Until their next tap counts, only a double tap is held back from it.
    void ExpectMoreTapsOn(SceneObject& object) { _pointer.Taps.ExpectMoreTapsOn(object); }

    // ---- The next frame

    void QueueMove(Vector2 position);
    void QueuePress(Vector2 position, PointerButton button = PointerButton::Primary);
    void QueueRelease(Vector2 position, PointerButton button = PointerButton::Primary);
    void QueueWheel(Vector2 notches);
    void QueueLeave();   // the mouse has left the window, or the finger the glass
    void QueueCancel();  // no release will come: what is held ends without a click
    void QueueKey(KeyEvent event);
    void QueueText(std::string text);  // UTF-8

    void Deliver();  // once a frame

private:
    void PressPrimary();
    void DeliverKey(const KeyEvent& event);
    void LetGoOf(Component& component);

    std::vector<std::function<void()>> _queue;
    Pointer _pointer;
    bool _isSecondaryHeld = false, _primaryWentDown = false;
    std::vector<Key> _keysThatWentDown;
    double _lastActive = 0;
    Ref<SceneObject> _selected;
};

}  // namespace Engine
