/*
 * Collects input as queued actions and carries them out in order when Deliver is called. Pointer
 * actions go to `_pointer`, keys and text to the enabled components of the selected object. What
 * went down is remembered until the next Deliver. Through the scene's BeforeDisable hook it lets
 * go of things that are switched off.
 */
#include "engine/input/Input.h"

#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

namespace Engine {

namespace {

template <class Notice>
void TellComponentsOf(const Ref<SceneObject>& object, Notice notice) {
    if (!object) return;
    // An earlier notice may have removed or disabled a component that is still in this list, so
    // each is checked just before it is told.
    for (const Ref<Component>& component : object->EnabledComponents())
        if (Component* told = component.Get(); told && told->IsEnabled()) told->Guard([&] { notice(*told); });
}

}  // namespace

Input::Input() {
    Scene::Current().BeforeDisable = [this](Component& component) { LetGoOf(component); };
}

// The hook captures `this` and must not outlive it.
Input::~Input() { Scene::Current().BeforeDisable = nullptr; }

bool Input::IsHeld(PointerButton button) const {
    return button == PointerButton::Primary ? _pointer.IsHeld() : _isSecondaryHeld;
}

bool Input::KeyWentDown(Key key) const { return std::ranges::count(_keysThatWentDown, key) > 0; }

void Input::Select(const Ref<SceneObject>& object) {
    if (object) object->WakeNow();  // a screen may select a child in its OnEnable, and only enabled components are told
    // An inactive object counts as none, so selecting one clears the selection.
    const Ref<SceneObject> next = object && object->IsActiveInHierarchy() ? object : nullptr;
    if (next == _selected) return;
    // `_selected` changes before anyone is told. If A's OnDeselected selects C while B is being
    // selected, C is told at once, and the check below keeps B from hearing OnSelected afterwards.
    TellComponentsOf(std::exchange(_selected, next), [](Component& component) { component.OnDeselected(); });
    TellComponentsOf(next, [&](Component& component) {
        if (_selected == next) component.OnSelected();  // each notice may select yet another
    });
}

void Input::QueueMove(Vector2 position) {
    _queue.push_back([=, this] { _pointer.MoveTo(position); });
}

void Input::QueuePress(Vector2 position, PointerButton button) {
    // The move goes first, so that the press lands at its own position.
    QueueMove(position);
    if (button == PointerButton::Primary)
        _queue.push_back([this] { PressPrimary(); });
    else
        _queue.push_back([this] { _isSecondaryHeld = true; });
}

void Input::QueueRelease(Vector2 position, PointerButton button) {
    QueueMove(position);
    if (button == PointerButton::Primary)
        _queue.push_back([this] { _pointer.Release(); });
    else
        _queue.push_back([this] { _isSecondaryHeld = false; });
}

void Input::QueueWheel(Vector2 notches) {
    _queue.push_back([=, this] { _pointer.TurnWheel(notches); });
}

void Input::QueueLeave() {
    _queue.push_back([this] { _pointer.LeaveWindow(); });
}

void Input::QueueCancel() {
    _queue.push_back([this] {
        _isSecondaryHeld = false;
        _pointer.Cancel();
    });
}

void Input::QueueKey(KeyEvent event) {
    _queue.push_back([=, this] { DeliverKey(event); });
}

void Input::QueueText(std::string text) {
    // Goes to whatever is selected on delivery, so a press queued earlier may change who gets it.
    _queue.push_back([this, text = std::move(text)] {
        TellComponentsOf(_selected, [&](Component& component) { component.OnText(text); });
    });
}

double Input::IdleSeconds() const { return Time::Real() - _lastActive; }

void Input::Deliver() {
    _primaryWentDown = false;
    _keysThatWentDown.clear();
    _pointer.Taps.PassTime(Time::RealDelta());
    if (!_queue.empty()) _lastActive = Time::Real();
    // The queue is taken out whole: what an action queues meanwhile waits for the next Deliver and
    // does not disturb this loop.
    for (const auto& happening : std::exchange(_queue, {})) happening();
    _pointer.Hover();  // things also move under a pointer that stands still
}

void Input::PressPrimary() {
    _primaryWentDown = true;
    const SceneObject* below = _pointer.ObjectBelow();
    // A press on the selected object or below it keeps the selection; any other, even on nothing,
    // clears it. This happens before the press itself is passed on.
    if (_selected && !(below && below->IsAtOrBelow(*_selected))) Select(nullptr);
    _pointer.Press();
}

void Input::DeliverKey(const KeyEvent& event) {
    bool isTaken = false;
    // All components hear the key, even after one has taken it. KeyWentDown reports only keys that
    // none took and that are no repeats.
    TellComponentsOf(_selected, [&](Component& component) { isTaken |= component.OnKey(event); });
    if (!isTaken && !event.IsRepeat) _keysThatWentDown.push_back(event.What);
}

void Input::LetGoOf(Component& component) {
    _pointer.LetGoOf(component);
    const SceneObject& object = component.Object();
    // Disabling a single component leaves the selection alone; it goes only when the object is
    // inactive and the selected one is that object or lies below it.
    if (_selected && !object.IsActiveInHierarchy() && _selected->IsAtOrBelow(object)) Select(nullptr);
}

}  // namespace Engine
