#pragma once
#include "engine/base/Ref.h"
#include "engine/scene/Placement.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Component;
struct Value;

enum class Keep { LocalPlacement, PlaceOnScreen };

// A node of the scene: a named rectangle with components and children, which it owns.
class SceneObject final : public Trackable {
public:
    explicit SceneObject(std::string name = {});
    ~SceneObject();

    std::string Name;
    Engine::Placement Placement;

    int InstanceId() const { return _instanceId; }  // from 1, never used twice
    std::string Path() const;                       // "Canvas.Panel.Icon"

    // ---- The tree

    SceneObject* Parent() const { return _parent; }
    // The list itself: a loop over it must not destroy, add or move a child. See DestroyChildren.
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
    SceneObject& AddChild(std::string name);
    SceneObject& AddChild(std::unique_ptr<SceneObject> child);
    void SetParent(SceneObject& parent, Keep keep = Keep::LocalPlacement);  // as its last child
    bool IsAtOrBelow(const SceneObject& other) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);             // outside the list: last
    void MoveToFront() { SetSiblingIndex(-1); }  // last among its siblings, hence drawn over them
    void ForEachBelow(const std::function<void(SceneObject&)>& action);  // itself first; must not change the tree
    Ref<SceneObject> Find(std::string_view name);  // the first one here or below, inactive ones included

    // At once the object is out of the tree, and every Ref to it reads as missing. Its memory stays until the end of
    // the frame, so a button may destroy its own screen.
    void Destroy();
    void DestroyChildren();

    bool IsActive() const { return _isActive; }  // its own flag
    // Changes for all below an object before the first of their components is told.
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }
    bool SetActive(bool active);  // true when its own flag has changed
    void WakeNow();  // from a notice further up: its components wake and are enabled without waiting for their turn

    // ---- Components

    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    std::vector<Ref<Component>> EnabledComponents() const;  // to go through while notices change the list
    Component& Add(Component* (*make)(), const Value* fields = nullptr);
    template <class T>  // its fields get their defaults; on an active object it wakes inside the call
    T& Add() {
        return static_cast<T&>(Add([]() -> Component* { return new T; }));
    }

    template <class T>
    Ref<T> Get() const {
        for (const auto& component : _components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return {};
    }
    template <class T>  // here and below in the order of the tree, inactive objects included
    std::vector<Ref<T>> GetAll() {
        std::vector<Ref<T>> found;
        ForEachBelow([&](SceneObject& object) {
            for (const auto& component : object._components)
                if (auto* fits = dynamic_cast<T*>(component.get())) found.push_back(fits);
        });
        return found;
    }
    template <class T>  // the first of GetAll
    Ref<T> GetBelow() const {
        Ref<T> found = Get<T>();
        for (auto child = _children.begin(); !found && child != _children.end(); ++child)
            found = (*child)->template GetBelow<T>();
        return found;
    }
    template <class T>  // the nearest one, itself first
    Ref<T> GetAbove() const {
        const Ref<T> found = Get<T>();
        return found || !_parent ? found : _parent->GetAbove<T>();
    }

    // ---- Geometry. The world is the screen: canvas units from the middle of the window, y upwards.

    Rect LocalRect() const;      // in its own space, around the pivot
    void SetSize(Vector2 size);  // of that rectangle, whatever the anchors
    Matrix ToScreen() const;
    Vector2 ToWorld(Vector2 ownPoint) const { return ToScreen() * ownPoint; }
    Vector2 FromWorld(Vector2 worldPoint) const { return ToScreen().Inverse(worldPoint); }
    Rect WorldBounds() const { return ToScreen().Bounds(LocalRect()); }

    Vector2 LocalPosition() const;  // of the pivot, from the parent's pivot
    void SetLocalPosition(Vector2 position);
    Vector2 WorldPosition() const { return ToScreen().Origin; }
    void SetWorldPosition(Vector2 position);
    Vector2 WorldScale() const;
    void SetWorldScale(Vector2 scale);
    float WorldRotation() const;
    void SetWorldRotation(float degrees);

    template <class T = SceneObject>
    static SceneObject* Blank() {
        return &MakeBlank();
    }

private:
    friend class Component;
    friend class Scene;
    Rect ParentRect() const { return _parent ? _parent->LocalRect() : Rect{}; }
    std::unique_ptr<SceneObject> TakeOut();  // of the parent's children
    void RefreshActive();
    void RefreshActiveFlags(std::vector<SceneObject*>& changed);
    void EndLives();  // its own and all below it, after their last notices
    static SceneObject& MakeBlank();

    int _instanceId;
    SceneObject* _parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    bool _isActive = true, _isActiveInHierarchy = false, _isDying = false;
};

}  // namespace Engine
