/*
 * Asks ScrollTools for the normalized position that centers the target, then sets it through the
 * setter of the given axis alone, so the other axis is not written.
 */
#include "framework/ui/scroll/Positioning.h"

#include "engine/input/ScrollRect.h"

namespace Tessane {

void Positioning::ScrollToCenterTarget(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target, ScrollAxis axis) {
    if (!scroll || !target) return;
    const float center = ScrollTools::GetAxisCenter(scroll, target, axis);
    if (axis == ScrollAxis::Horizontal)
        scroll->SetHorizontalNormalizedPosition(center);
    else
        scroll->SetVerticalNormalizedPosition(center);
}

}  // namespace Tessane
