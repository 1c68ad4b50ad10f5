// For references that may be missing, where the blank object behind `->` would give a misleading answer.
#pragma once
#include "engine/scene/Component.h"

namespace Tessane::SceneObjectExtensions {

// True when the object's own flag has changed.
inline bool ChangeActive(const Ref<SceneObject>& object, bool activate) {
    return object && object->SetActive(activate);
}

// "Canvas.Panel.Icon"; empty for what is missing, or is not in the scene.
inline std::string GetHierarchy(const Ref<SceneObject>& object) { return object ? object->Path() : ""; }
inline std::string GetHierarchy(const Owner* owner) { return owner && !owner->IsDestroyed() ? owner->Describe() : ""; }

}  // namespace Tessane::SceneObjectExtensions
