/*
 * Works out sizes and positions from other rectangles at run time. One component sets a preferred
 * height once, on waking. The other two turn a direction into an offset of one screen, through a
 * shared helper, and use it as an object's position or as the end value of a tween; their methods
 * are registered by name.
 */
#include "client/shell/widgets/Positioners.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/content/Registered.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/scene/Scene.h"

namespace Velmora {

static const Registered<PreferredHeightAsScreen> registeredHeight;
static const Registered<RectTransformPositioner> registeredPositioner{
    {"SetOutsideOfRightScreenBorder", &RectTransformPositioner::SetOutsideOfRightScreenBorder},
    {"SetOutsideOfLeftScreenBorder", &RectTransformPositioner::SetOutsideOfLeftScreenBorder},
    {"SetOutsideOfTopScreenBorder", &RectTransformPositioner::SetOutsideOfTopScreenBorder},
    {"SetOutsideOfBottomScreenBorder", &RectTransformPositioner::SetOutsideOfBottomScreenBorder},
    {"SetScaleToZero", &RectTransformPositioner::SetScaleToZero}};
static const Registered<TweenScreenPositioner> registeredTweenPositioner{
    {"SetEndValueOnRight", &TweenScreenPositioner::SetEndValueOnRight},
    {"SetEndValueOnLeft", &TweenScreenPositioner::SetEndValueOnLeft},
    {"SetEndValueOnTop", &TweenScreenPositioner::SetEndValueOnTop},
    {"SetEndValueOnBottom", &TweenScreenPositioner::SetEndValueOnBottom}};

// Multiplies axis by axis: {-1, 0} on a root of 1920 by 1080 gives {-1920, 0}. The root is
// measured at each call.
static Vector2 OneScreenAway(Vector2 direction) { return direction * Scene::Current().Root().LocalRect().Size(); }

void PreferredHeightAsScreen::OnWake() {
    const float height = _parent->LocalRect().Size().Y * _ratio;
    // A minimum of 0 or less counts as none. A parent 600 high with ratio 0.5 gives 300, which a
    // minimum of 400 raises to 400.
    _layoutElement->Preferred.Y = _minHeight > 0 ? std::max(height, _minHeight) : height;
}

void RectTransformPositioner::SetScaleToZero() {
    if (_rectTransform) _rectTransform->Placement.Scale = {};
}

void RectTransformPositioner::MoveOut(Vector2 direction) {
    if (!_rectTransform) return;
    // Just the axis of the direction is written, so the object keeps its other coordinate.
    const auto axis = direction.X != 0 ? &Vector2::X : &Vector2::Y;
    _rectTransform->Placement.Position.*axis = OneScreenAway(direction).*axis;
}

void TweenScreenPositioner::EndAt(Vector2 direction) {
    // Unlike MoveOut, this sets both coordinates: the one across the direction becomes 0.
    if (_animation) _animation->SetEndValue(OneScreenAway(direction));
}

}  // namespace Velmora
