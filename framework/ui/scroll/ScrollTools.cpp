/*
 * Converts distances between the centers of a view and a target into normalized scroll positions.
 * GetAxisCenter brings the target's box into the view's space, divides the distance by the hidden
 * size and corrects the current position, so the layout must be up to date before the call.
 */
#include "framework/ui/scroll/ScrollTools.h"

#include "engine/input/ScrollRect.h"

namespace Tessane::ScrollTools {

float GetAxisCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target, ScrollAxis axis) {
    SceneObject& view = scroll->View();
    const Vector2 way = target ? view.LocalRect().Center() - TransformBoundsTo(target, &view).Center() : Vector2{};
    const float position = Along(axis, scroll->NormalizedPosition());
    // Subtracted because the way points from the target to the view's center. A target 300 to the
    // right gives -300; with 1000 hidden and position 0.2 the result is 0.2 + 0.3 = 0.5.
    return std::clamp(position - NormalizeScrollDistance(scroll, axis, Along(axis, way)), 0.0f, 1.0f);
}

float GetHorizontalCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target) {
    return GetAxisCenter(scroll, target, ScrollAxis::Horizontal);
}

float GetVerticalCenter(const Ref<ScrollRect>& scroll, const Ref<SceneObject>& target) {
    return GetAxisCenter(scroll, target, ScrollAxis::Vertical);
}

float NormalizeScrollDistance(const Ref<ScrollRect>& scroll, ScrollAxis axis, float distance) {
    const float hidden = Along(axis, scroll->HiddenSize());
    return hidden > 0 ? distance / hidden : 0;
}

Rect TransformBoundsTo(const Ref<SceneObject>& source, const Ref<SceneObject>& target) {
    if (!source || !target) return {};
    if (source->IsAtOrBelow(*target)) return BoundsIn(*target, *source);
    // Neither contains the other's space, so the way leads over the screen. The axes are
    // directions and must not be shifted, hence a matrix without origin for them; the origin is a
    // point and needs the full one.
    const Matrix from = source->ToScreen(), to = target->ToScreen(), turn{to.XAxis, to.YAxis, {}};
    const Matrix toTarget{turn.Inverse(from.XAxis), turn.Inverse(from.YAxis), to.Inverse(from.Origin)};
    return toTarget.Bounds(source->LocalRect());
}

}  // namespace Tessane::ScrollTools
