/*
 * Keeps the tree of scene objects, their activity and their geometry. Parents own their children,
 * and a change of place or state ends in RefreshActive, which recomputes the flags of a subtree
 * before it tells components. Destroy disables, ends the lives and hands the object to the scene,
 * which frees it later. World position, scale and rotation are computed up the parent chain on
 * demand; only Placement is stored.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

// To go through while notices change the list. What they destroy stays in memory until the end of the frame.
template <class T>
std::vector<T*> Snapshot(const std::vector<std::unique_ptr<T>>& list) {
    std::vector<T*> pointers(list.size());
    std::ranges::transform(list, pointers.begin(), &std::unique_ptr<T>::get);
    return pointers;
}

// Gathers them first, so that notices may change the tree while the caller goes through the list.
std::vector<Component*> ComponentsBelow(SceneObject& top) {
    std::vector<Component*> components;
    top.ForEachBelow([&](SceneObject& object) {
        for (const auto& component : object.Components()) components.push_back(component.get());
    });
    return components;
}

}  // namespace

SceneObject::SceneObject(std::string name) : Name(std::move(name)), _instanceId(++Scene::Current()._lastInstanceId) {}

SceneObject::~SceneObject() = default;

// The root is left out: a Label in a Panel below the root gives "Panel.Label".
std::string SceneObject::Path() const {
    return _parent && _parent != &Scene::Current().Root() ? _parent->Path() + "." + Name : Name;
}

// The scene owns the blank object and frees it with the destroyed ones. Without a parent it never
// becomes active.
SceneObject& SceneObject::MakeBlank() {
    return *Scene::Current()._destroyedObjects.emplace_back(std::make_unique<SceneObject>("missing"));
}

// ---- The tree

SceneObject& SceneObject::AddChild(std::string name) {
    return AddChild(std::make_unique<SceneObject>(std::move(name)));
}

SceneObject& SceneObject::AddChild(std::unique_ptr<SceneObject> child) {
    SceneObject& added = *child;
    added._parent = this;
    _children.push_back(std::move(child));
    added.RefreshActive();
    return added;
}

// Needs a parent, and leaves _parent as it was: the caller sets it or puts the object back. The
// place is found by pointer, so this must come before the move.
std::unique_ptr<SceneObject> SceneObject::TakeOut() {
    const auto place = _parent->_children.begin() + SiblingIndex();
    auto self = std::move(*place);
    _parent->_children.erase(place);
    return self;
}

void SceneObject::SetParent(SceneObject& parent, Keep keep) {
    // The root stays where it is, and so does an object that is being destroyed.
    if (!_parent || _isDying) return;
    assert(!parent.IsAtOrBelow(*this));
    // Read before the move, because all of them depend on the old parent.
    const Vector2 size = LocalRect().Size(), position = WorldPosition(), scale = WorldScale();
    const float rotation = WorldRotation();
    parent._children.push_back(TakeOut());
    _parent = &parent;
    if (keep == Keep::PlaceOnScreen) {
        SetSize(size);
        SetWorldPosition(position);
        SetWorldScale(scale);
        SetWorldRotation(rotation);
    }
    // Only now, so that components that wake find the final placement.
    RefreshActive();
}

bool SceneObject::IsAtOrBelow(const SceneObject& other) const {
    return this == &other || (_parent && _parent->IsAtOrBelow(other));
}

int SceneObject::SiblingIndex() const {
    if (!_parent) return 0;
    const auto& siblings = _parent->_children;
    return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (!_parent) return;
    auto self = TakeOut();
    auto& siblings = _parent->_children;
    // The index counts without this object: in A, B, C, moving A to 1 gives B, A, C. A negative or
    // too large index means last.
    const bool isLast = index < 0 || index >= std::ssize(siblings);
    siblings.insert(isLast ? siblings.end() : siblings.begin() + index, std::move(self));
}

void SceneObject::ForEachBelow(const std::function<void(SceneObject&)>& action) {
    action(*this);
    for (const auto& child : _children) child->ForEachBelow(action);
}

// Depth first, starting with the object itself, so the first match in tree order wins.
Ref<SceneObject> SceneObject::Find(std::string_view name) {
    if (Name == name) return this;
    for (const auto& child : _children)
        if (auto found = child->Find(name)) return found;
    return {};
}

void SceneObject::Destroy() {
    // The flag also stops a second Destroy that comes from a notice of the first.
    if (!_parent || std::exchange(_isDying, true)) return;
    // With _isDying set this makes the whole subtree inactive, so components are refreshed before
    // they are told of their destruction.
    RefreshActive();
    EndLives();
    Scene::Current()._destroyedObjects.push_back(TakeOut());
    // After TakeOut, which still needs the parent.
    _parent = nullptr;
}

void SceneObject::DestroyChildren() {
    for (SceneObject* child : Snapshot(_children)) child->Destroy();
}

// Works in passes over the subtree: all are marked, then all components are told, and only then
// does the first life end. A notice can therefore still reach its neighbours. The components are
// listed anew for the second pass, which includes those that notices added.
void SceneObject::EndLives() {
    ForEachBelow([](SceneObject& object) { object._isDying = true; });
    for (Component* component : ComponentsBelow(*this)) component->TellOfDestruction();
    for (Component* component : ComponentsBelow(*this)) component->EndLifeAndRoutines();
    ForEachBelow([](SceneObject& object) { object.EndLife(); });
}

bool SceneObject::SetActive(bool active) {
    // The answer tells whether the object's own switch changed, not whether it became visible:
    // below an inactive parent the hierarchy flag stays false.
    if (_isActive == active) return false;
    _isActive = active;
    RefreshActive();
    return true;
}

void SceneObject::WakeNow() {
    if (!_isActiveInHierarchy) return;
    for (Component* component : Snapshot(_components)) component->Refresh();
}

void SceneObject::RefreshActive() {
    std::vector<SceneObject*> changed;
    RefreshActiveFlags(changed);
    // The flags of the whole subtree are settled by now, so no notice sees a half-changed one.
    for (SceneObject* object : changed)
        for (Component* component : Snapshot(object->_components)) component->Refresh();
}

void SceneObject::RefreshActiveFlags(std::vector<SceneObject*>& changed) {
    const bool isAboveActive = _parent ? _parent->_isActiveInHierarchy : this == &Scene::Current().Root();
    const bool isActive = _isActive && !_isDying && isAboveActive;
    // The children depend on this flag and on their own state, so if it stays the same, nothing
    // below changes.
    if (isActive == _isActiveInHierarchy) return;
    _isActiveInHierarchy = isActive;
    changed.push_back(this);
    for (const auto& child : _children) child->RefreshActiveFlags(changed);
}

std::vector<Ref<Component>> SceneObject::EnabledComponents() const {
    std::vector<Ref<Component>> enabled;
    for (const auto& component : _components)
        if (component->IsEnabled()) enabled.push_back(component.get());
    return enabled;
}

Component& SceneObject::Add(Component* (*make)(), const Value* fields) {
    Component& component = *_components.emplace_back(Fields::MakeComponent(*this, make, fields));
    // In an inactive object the component waits for RefreshActive.
    if (_isActiveInHierarchy) component.Refresh();
    return component;
}

// ---- Geometry

Rect SceneObject::LocalRect() const { return Placement.LocalRect(ParentRect()); }

void SceneObject::SetSize(Vector2 size) {
    // The inverse of Placement.LocalRect: with anchors at 0 and 1 in a parent 200 wide, a width of
    // 150 is stored as -50.
    Placement.Size = size - (Placement.AnchorMax - Placement.AnchorMin) * ParentRect().Size();
}

Matrix SceneObject::ToScreen() const {
    // The root's own Placement has no part in this.
    return _parent ? _parent->ToScreen() * Placement.ToParent(ParentRect()) : Matrix{};
}

Vector2 SceneObject::LocalPosition() const { return Placement.ToParent(ParentRect()).Origin; }

// Shifts by the difference, so anchors and pivot needn't be known here.
void SceneObject::SetLocalPosition(Vector2 position) { Placement.Position += position - LocalPosition(); }

void SceneObject::SetWorldPosition(Vector2 position) {
    SetLocalPosition(_parent ? _parent->FromWorld(position) : position);
}

Vector2 SceneObject::WorldScale() const { return _parent ? _parent->WorldScale() * Placement.Scale : Placement.Scale; }

void SceneObject::SetWorldScale(Vector2 scale) {
    const Vector2 above = _parent ? _parent->WorldScale() : Vector2{1, 1};
    // Under a scale of 2, a world scale of 3 is stored as 1.5. With 0 above, no value would do,
    // and the old one stays.
    if (above.X != 0 && above.Y != 0) Placement.Scale = {scale.X / above.X, scale.Y / above.Y};
}

float SceneObject::WorldRotation() const { return Placement.Rotation + (_parent ? _parent->WorldRotation() : 0); }

// With 10 degrees of its own below 30, asking for 90 adds 50: 60 and 30 make 90.
void SceneObject::SetWorldRotation(float degrees) { Placement.Rotation += degrees - WorldRotation(); }

}  // namespace Engine
