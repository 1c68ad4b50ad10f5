// Where a scroll view must stand to show an element in its middle. Nothing here moves or lays out anything.
#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

enum class ScrollAxis { Horizontal, Vertical };

inline float Along(ScrollAxis axis, Vector2 vector) { return axis == ScrollAxis::Horizontal ? vector.X : vector.Y; }

namespace ScrollTools {

// A normalized position, as near as the ends allow. The current one with nothing to scroll, or without a target.
float GetAxisCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target, ScrollAxis axis);
float GetHorizontalCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target);
float GetVerticalCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target);

// A distance in the view's space as a change of the normalized position; 0 with nothing to scroll.
float NormalizeScrollDistance(const Ref<ScrollRect>& scroll, ScrollAxis axis, float distance);

// The box around the source's rectangle, in the target's space. Empty when one of them is missing.
Rect TransformBoundsTo(const Ref<SceneObject>& source, const Ref<SceneObject>& target);

}  // namespace ScrollTools
}  // namespace Tessane
