// Every copy of a template is made and destroyed here, so that one service can watch or redirect them all.
#pragma once
#include "engine/content/Template.h"
#include "framework/core/Services.h"

namespace Tessane {

class IResourceManager : public Owner {
public:
    Event<const std::string&> BeforeInstantiate, AfterInstantiate;  // with the name of the template's root

    virtual Ref<SceneObject> Instantiate(const Template& source, SceneObject& parent, Keep keep) = 0;
    virtual void Destroy(SceneObject& copy) = 0;
    virtual void DestroyComponent(Component& component) { component.DestroyComponent(); }
};

// The service unless another was registered before the first use: it asks the engine.
class ResourceManagerInstance : public IResourceManager {
public:
    Ref<SceneObject> Instantiate(const Template& source, SceneObject& parent, Keep keep) override;
    void Destroy(SceneObject& copy) override;
};

namespace ResourceManager {

// Missing only without a service locator; the functions below work even then.
ServiceHandle<IResourceManager> GetInstance();

// The copy is switched off: set it up, then SetActive(true). Missing when the template is empty.
// With Keep::PlaceOnScreen the template's placement counts from the screen instead of from the parent.
Ref<SceneObject> Instantiate(const Template& source, SceneObject& parent, Keep keep = Keep::LocalPlacement);
void Destroy(const Ref<SceneObject>& copy);              // a missing one is ignored
void DestroyComponent(const Ref<Component>& component);  // the same; its object stays

}  // namespace ResourceManager
}  // namespace Tessane
