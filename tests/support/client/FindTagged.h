#pragma once
#include "client/tutorial/TutorialTag.h"
#include "engine/scene/Scene.h"

namespace Velmora {

// The elements that are on and carry that tutorial tag, in the order of the scene.
inline std::vector<Ref<SceneObject>> FindTagged(std::string_view tag) {
    std::vector<Ref<SceneObject>> found;
    Scene::Current().Root().ForEachBelow([&](SceneObject& object) {
        const auto own = object.Get<TutorialTag>();
        if (own && own->Tag() == tag && object.IsActiveInHierarchy()) found.emplace_back(&object);
    });
    return found;
}

}  // namespace Velmora
