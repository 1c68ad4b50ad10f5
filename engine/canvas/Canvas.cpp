/*
 * Finds the outermost canvas by climbing from each canvas to the next above, and replaces the
 * inherited sorting where it overrides.
 */
#include "engine/canvas/Canvas.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Canvas> registered;

Canvas& Canvas::RootCanvas() {
    const SceneObject* parent = Object().Parent();
    const Ref<Canvas> above = parent ? parent->GetAbove<Canvas>() : nullptr;
    return above ? above->RootCanvas() : *this;
}

void Canvas::Affect(Visual& visual) const {
    if (OverrideSorting) visual.Sorting = {SortingLayer, SortingOrder};
}

}  // namespace Engine
