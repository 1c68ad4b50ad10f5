#include "engine/input/Pointer.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"

namespace Engine {

namespace {

constexpr float DragThreshold = 10;  // a finger is never quite still

bool Tell(const Ref<Component>& component, const PointerEvent& event) {
    bool isTaken = false;
    if (Component* told = component.Get(); told && told->IsEnabled())
        told->Guard([&] { isTaken = told->OnPointer(event); });
    return isTaken;
}

// By value, since a receiver may change the list.
void TellAll(std::vector<Ref<Component>> receivers, const PointerEvent& event) {
    for (const auto& component : receivers) Tell(component, event);
}

SceneObject* ObjectOf(const std::vector<Ref<Component>>& receivers) {
    return !receivers.empty() && receivers.front() ? &receivers.front()->Object() : nullptr;
}

// As it is now: a screen may have closed since the press.
bool IsStillInteractable(const SceneObject* object) {
    Visual visual;
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (component->IsEnabled()) component->Affect(visual);
    return visual.IsInteractable;
}

SceneObject* ObjectAt(Vector2 point) {
    const Seen* seen = Display::Current().FrontMost(point);
    return seen ? &seen->Element->Object() : nullptr;
}

}  // namespace

bool Pointer::IsHeldOn(const SceneObject& object) const { return _isHeld && Origin() && Origin()->IsAtOrBelow(object); }

SceneObject* Pointer::ObjectBelow() const { return ObjectAt(_position); }

bool Pointer::IsInteractableBelow() const {
    const Seen* seen = Display::Current().FrontMost(_position);
    return seen && seen->Visual.IsInteractable;
}

void Pointer::MoveTo(Vector2 position) {
    const Vector2 movement = position - std::exchange(_position, position);
    _isInWindow = true;
    if (_mayBeginDrag && (position - _start).Length() > DragThreshold)
        BeginDrag();
    else if (movement != Vector2{})
        TellAll(_dragged, EventOfPress(Kind::Drag, movement));
}

void Pointer::Press() {
    Cancel();  // a release may have got lost
    _isHeld = _mayBeginDrag = _mayClick = true;
    _start = _position;
    _hit = ObjectBelow();
    _isInteractable = Taps.Press(_position, _hit.Get()) && IsInteractableBelow();
    if (Offer(EventOfPress(Kind::Down), _hit.Get(), _pressed)) Taps.NoteTaker(ObjectOf(_pressed));
}

void Pointer::BeginDrag() {
    _mayBeginDrag = false;
    const Vector2 way = _position - _start;
    if (!Offer(EventOfPress(Kind::DragBegin, way), Origin(), _dragged)) return;
    _mayClick = false;
    Taps.NoteDrag();
    if (ObjectOf(_pressed) != ObjectOf(_dragged)) End(Kind::Up, _pressed);
    TellAll(_dragged, EventOfPress(Kind::Drag, way));
}

void Pointer::Release() {
    const Ref<SceneObject> clicked = ClickTarget();
    Cancel();
    _isInteractable &= IsStillInteractable(clicked.Get());
    Receivers receivers;
    if (Offer(EventOfPress(Kind::Click), clicked.Get(), receivers)) Taps.NoteClick();
}

void Pointer::Cancel() {
    _isHeld = _mayBeginDrag = _mayClick = false;
    End(Kind::Up, _pressed);
    End(Kind::DragEnd, _dragged);
}

void Pointer::TurnWheel(Vector2 notches) {
    Receivers receivers;
    Offer({Kind::Wheel, _position, notches, IsInteractableBelow()}, ObjectBelow(), receivers);
}

void Pointer::Hover() {
    if (_mayBeginDrag && Taps.CountsByNow(ObjectBelow())) Press();
    SceneObject* target = _isHeld ? ClickTarget() : _isInWindow ? ObjectBelow() : nullptr;
    Receivers hovered;
    Offer({Kind::Over, _position, {}, target && IsInteractableBelow()}, target, hovered);
    if (ObjectOf(hovered) != ObjectOf(_hovered)) End(Kind::Leave, _hovered);
    std::erase_if(hovered, [](const Ref<Component>& component) { return !component || !component->IsEnabled(); });
    _hovered = std::move(hovered);
}

void Pointer::LetGoOf(Component& component) {
    const SceneObject& object = component.Object();
    const auto letGo = [&](Kind kind, Receivers& receivers) {
        // An object that goes takes all below it along: they hear of it before the first of them is disabled.
        const SceneObject* holder = ObjectOf(receivers);
        if (holder && !object.IsActiveInHierarchy() && holder->IsAtOrBelow(object)) {
            if (kind == Kind::Up) _mayClick = _mayBeginDrag = false;
            End(kind, receivers);
        } else if (holder == &object && std::erase(receivers, Ref<Component>(&component))) {
            Tell(&component, EventOfPress(kind));
        }
    };
    letGo(Kind::Up, _pressed);
    letGo(Kind::DragEnd, _dragged);
    letGo(Kind::Leave, _hovered);
}

// Each is noted before it is told, so that it gets its end even when this very event switches it off.
bool Pointer::Offer(const PointerEvent& event, SceneObject* first, Receivers& receivers) {
    for (SceneObject* object = first; object && object->IsActiveInHierarchy(); object = object->Parent()) {
        bool isTaken = false;
        for (const Ref<Component>& component : object->EnabledComponents()) {
            if (!component || !component->IsEnabled()) continue;
            receivers.push_back(component);
            isTaken |= Tell(component, event);
        }
        if (isTaken) return true;
        receivers.clear();
    }
    return false;
}

void Pointer::End(Kind kind, Receivers& receivers) { TellAll(std::exchange(receivers, {}), EventOfPress(kind)); }

// The element that was hit may be gone while the press goes on: a button can change its picture when it is pressed.
SceneObject* Pointer::Origin() const { return _hit && _hit->IsActiveInHierarchy() ? _hit.Get() : ObjectOf(_pressed); }

// The innermost object that lies under both the press and the pointer. None once the pointer is off what it pressed.
SceneObject* Pointer::ClickTarget() const {
    const SceneObject* below = _mayClick ? ObjectBelow() : nullptr;
    const SceneObject* pressed = ObjectOf(_pressed);
    if (!below || (pressed && !below->IsAtOrBelow(*pressed))) return nullptr;
    SceneObject* common = Origin();
    while (common && !below->IsAtOrBelow(*common)) common = common->Parent();
    return common;
}

PointerEvent Pointer::EventOfPress(Kind kind, Vector2 movement) const {
    return {kind, _position, movement, _isInteractable};
}

}  // namespace Engine
