#pragma once
#include "engine/base/Single.h"
#include "engine/scene/Component.h"

#include <unordered_map>

namespace Engine {

class Template;

struct Clocks {
    int Frame = 0;
    double Game = 0, Delta = 0;
    double Real = 0, RealDelta = 0;
    double Scale = 1;
};

// One tree of objects with all that goes on in it: clocks, routines, listeners.
class Scene : public Single<Scene> {
public:
    Scene();
    ~Scene();

    SceneObject& Root() { return *_root; }  // as large as the canvas
    template <class T>                      // inactive objects included
    Ref<T> FindFirst() {
        return _root->GetBelow<T>();
    }

    void Load(const Template& source);  // the template's children become the scene's, and wake from the top down
    void Clear();                       // destroys and frees all objects, the last one first

    // A frame is these three in turn. Input comes after the first, layout and picture after the second.
    void BeginFrame(double seconds, double pausedSeconds = 0);  // the paused ones count as real time only
    void Update();                                              // starts, updates, routines, late updates
    void EndFrame();  // routines that wait for it go on; destroyed objects are freed

    void TellPause(bool isPaused);
    void TellFocus(bool hasFocus);
    static void TellCanvasGroupChanged(const SceneObject& object);  // to it and all below it

    // Calls those who Listen to this type, now. `data` points to an object of exactly that type.
    void TellListeners(std::type_index type, const void* data);

    // Set by the input. Called with each component that is about to be disabled, while it can still take events.
    std::function<void(Component&)> BeforeDisable;

    Engine::Clocks Clocks;  // read through Time

private:
    friend class Component;
    friend class Owner;
    friend class SceneObject;
    void TellBeforeDisable(Component& component) const;
    std::vector<Component*> EnabledComponents() const;
    void FreeDestroyed();

    int _lastInstanceId = 0;
    Routines _routines;
    std::unordered_map<std::type_index, Event<const void*>> _listeners;
    std::vector<std::unique_ptr<Component>> _destroyedComponents;
    std::vector<std::unique_ptr<SceneObject>> _destroyedObjects;
    std::unique_ptr<SceneObject> _root;
};

}  // namespace Engine
