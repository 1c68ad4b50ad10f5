/*
 * Passes alpha and pointer rules down the tree through Affect while Display lists it, and
 * announces each real change to the components below. AllowInteraction answers without that list,
 * by climbing the parents.
 */
#include "engine/canvas/CanvasGroup.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

namespace Engine {

static const Registered<CanvasGroup> registered{{"SetAlpha", &CanvasGroup::SetAlpha},
                                                {"SetInteractable", &CanvasGroup::SetInteractable},
                                                {"SetBlocksRaycasts", &CanvasGroup::SetBlocksRaycasts}};

// Climbs to the root and stops at the first switched-on group that forbids it.
bool CanvasGroup::AllowInteraction(const SceneObject& object) {
    const Ref<CanvasGroup> group = object.Get<CanvasGroup>();
    if (group && group->IsSwitchedOn() && !group->_interactable) return false;
    return !object.Parent() || AllowInteraction(*object.Parent());
}

void CanvasGroup::SetAlpha(float alpha) {
    alpha = std::clamp(alpha, 0.0f, 1.0f);  // some easings overshoot
    // Compared after clamping, so setting 1.2 on a group already at 1 tells nobody.
    if (std::exchange(_alpha, alpha) != alpha) TellOfChange();
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (std::exchange(_interactable, interactable) != interactable) TellOfChange();
}

void CanvasGroup::SetBlocksRaycasts(bool blocks) {
    if (std::exchange(_blocksRaycasts, blocks) != blocks) TellOfChange();
}

void CanvasGroup::Affect(Visual& visual) const {
    // Groups multiply: 0.5 inside 0.5 shows at 0.25.
    visual.Alpha *= _alpha;
    visual.IsInteractable &= _interactable;
    visual.CatchesPointer &= _blocksRaycasts;
}

void CanvasGroup::TellOfChange() { Scene::TellCanvasGroupChanged(Object()); }

}  // namespace Engine
