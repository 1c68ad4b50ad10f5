/*
 * Holds the object tree and drives it through a frame: BeginFrame moves the clocks, Update sends
 * the notices and steps the routines, EndFrame runs what waited for the picture and frees what was
 * destroyed. Notices go to a list of components gathered beforehand, because they may change the
 * tree. Destroyed objects stay in memory until FreeDestroyed, which keeps the pointers in such
 * lists valid.
 */
#include "engine/scene/Scene.h"

#include "engine/content/Template.h"
#include "engine/scene/Time.h"

namespace Engine {

namespace {

// Parents come before their children, and an inactive object hides everything below it.
void ListEnabled(const SceneObject& object, std::vector<Component*>& list) {
    if (!object.IsActiveInHierarchy()) return;
    for (const auto& component : object.Components())
        if (component->IsEnabled()) list.push_back(component.get());
    for (const auto& child : object.Children()) ListEnabled(*child, list);
}

template <class Notice>
void TellEach(const std::vector<Component*>& components, Notice notice) {
    // Tested again for each one, since an earlier notice may have disabled it.
    for (Component* component : components)
        if (component->IsEnabled()) component->Guard([&] { notice(*component); });
}

}  // namespace

// RefreshActive compares the object with Root(), so _root must already be set.
Scene::Scene() : _root(std::make_unique<SceneObject>("Scene")) { _root->RefreshActive(); }

Scene::~Scene() { Clear(); }

void Scene::Load(const Template& source) {
    const Ref<SceneObject> copy = Instantiate(source, *_root);
    // All stand in their places before the first one wakes.
    std::vector<SceneObject*> objects;
    for (auto& child : std::exchange(copy->_children, {})) {
        child->_parent = _root.get();
        objects.push_back(_root->_children.emplace_back(std::move(child)).get());
    }
    copy->Destroy();
    // Goes through its own list, since waking components may change the root's children.
    for (SceneObject* object : objects) object->RefreshActive();
}

// Each Destroy takes the child out of the root, which moves the loop on. Children added by notices
// meanwhile are destroyed too.
void Scene::Clear() {
    while (!_root->Children().empty()) _root->Children().back()->Destroy();
    FreeDestroyed();
}

void Scene::BeginFrame(double seconds, double pausedSeconds) {
    ++Clocks.Frame;
    // With 0.02 seconds, 1 paused second and a scale of 0.5, Real gains 1.02 and Game 0.01.
    Clocks.Real += Clocks.RealDelta = seconds + pausedSeconds;
    Clocks.Game += Clocks.Delta = seconds * Clocks.Scale;
}

void Scene::Update() {
    // One list for the whole update: what is enabled during it gets its first notices in the next
    // frame.
    const std::vector<Component*> components = EnabledComponents();
    TellEach(components, [](Component& component) {
        if (!std::exchange(component._hasStarted, true)) component.OnStart();
    });
    TellEach(components, [](Component& component) {
        // A component that was disabled during the first pass and enabled again later has not
        // started yet.
        if (component._hasStarted) component.OnUpdate();
    });
    _routines.Step();
    TellEach(components, [](Component& component) {
        if (component._hasStarted) component.OnLateUpdate();
    });
}

void Scene::EndFrame() {
    // Before the freeing, so that what these steps destroy is freed in the same frame.
    _routines.StepEndOfFrame();
    FreeDestroyed();
}

void Scene::FreeDestroyed() {
    while (!_destroyedComponents.empty() || !_destroyedObjects.empty()) {  // notices and destructors may leave more
        const auto objects = std::exchange(_destroyedObjects, {});
        const auto components = std::exchange(_destroyedComponents, {});
        // Blank objects end only now, and so does whatever was put below one of them or below a destroyed one.
        for (const auto& object : objects) object->EndLives();
    }
    // Last, because the lives ended above end routines as well.
    _routines.ForgetEnded();
}

std::vector<Component*> Scene::EnabledComponents() const {
    std::vector<Component*> components;
    ListEnabled(*_root, components);
    return components;
}

void Scene::TellPause(bool isPaused) {
    TellEach(EnabledComponents(), [=](Component& component) { component.OnApplicationPause(isPaused); });
}

void Scene::TellFocus(bool hasFocus) {
    TellEach(EnabledComponents(), [=](Component& component) { component.OnApplicationFocus(hasFocus); });
}

void Scene::TellCanvasGroupChanged(const SceneObject& object) {
    std::vector<Component*> components;
    ListEnabled(object, components);
    TellEach(components, [](Component& component) { component.OnCanvasGroupChanged(); });
}

void Scene::TellListeners(std::type_index type, const void* data) {
    // A lookup with find adds no entry for a type that nobody listens to.
    if (const auto found = _listeners.find(type); found != _listeners.end()) found->second(data);
}

void Scene::TellBeforeDisable(Component& component) const {
    if (BeforeDisable) BeforeDisable(component);
}

int Time::Frame() { return Scene::Current().Clocks.Frame; }
double Time::Game() { return Scene::Current().Clocks.Game; }
double Time::Delta() { return Scene::Current().Clocks.Delta; }
double Time::Real() { return Scene::Current().Clocks.Real; }
double Time::RealDelta() { return Scene::Current().Clocks.RealDelta; }
double Time::Scale() { return Scene::Current().Clocks.Scale; }
// A negative scale becomes 0, which stops game time while real time goes on.
void Time::SetScale(double scale) { Scene::Current().Clocks.Scale = std::max(scale, 0.0); }

}  // namespace Engine
