#include "framework/ui/templates/ResourceManager.h"

#include "engine/scene/Scene.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

namespace {

std::string RootName(const Template& source) {
    if (!source) return {};
    for (const auto& [key, value] : Fields::Members(*source.Root()))
        if (key == "name" && Fields::IsText(*value)) return Fields::Make<std::string>(*value);
    return {};
}

}  // namespace

Ref<SceneObject> ResourceManagerInstance::Instantiate(const Template& source, SceneObject& parent, Keep keep) {
    const std::string name = RootName(source);
    BeforeInstantiate(name);
    const bool fromScreen = keep == Keep::PlaceOnScreen;
    const Ref<SceneObject> copy = Engine::Instantiate(source, fromScreen ? Scene::Current().Root() : parent);
    if (copy && fromScreen) copy->SetParent(parent, keep);
    AfterInstantiate(name);
    return copy;
}

void ResourceManagerInstance::Destroy(SceneObject& copy) { copy.Destroy(); }

ServiceHandle<IResourceManager> ResourceManager::GetInstance() {
    if (!Services::Initialized()) return {};
    ServiceLocator& core = *Services::Core();
    if (!core.HasService<IResourceManager>())
        core.KeepService<IResourceManager>(std::make_unique<ResourceManagerInstance>());
    return core.GetService<IResourceManager>();
}

Ref<SceneObject> ResourceManager::Instantiate(const Template& source, SceneObject& parent, Keep keep) {
    if (const auto service = GetInstance()) return service->Instantiate(source, parent, keep);
    return ResourceManagerInstance().Instantiate(source, parent, keep);
}

void ResourceManager::Destroy(const Ref<SceneObject>& copy) {
    if (!copy) return;
    if (const auto service = GetInstance()) return service->Destroy(*copy);
    ResourceManagerInstance().Destroy(*copy);
}

void ResourceManager::DestroyComponent(const Ref<Component>& component) {
    if (!component) return;
    if (const auto service = GetInstance()) return service->DestroyComponent(*component);
    component->DestroyComponent();
}

}  // namespace Tessane
