#pragma once
#include "framework/ui/scroll/ScrollTools.h"

namespace Tessane::Positioning {

// Jumps so that the target is in the middle of the view, as near as the ends allow. When one of them is missing,
// nothing happens.
void ScrollToCenterTarget(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target, ScrollAxis axis);

}  // namespace Tessane::Positioning
