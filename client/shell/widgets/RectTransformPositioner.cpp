/*
 * Places an object one screen away along one axis, or scales it to nothing, through methods
 * registered by name. The four border methods differ just in the direction they hand to MoveOut,
 * which measures the scene's root at that moment. Without an object set, they do nothing.
 */
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

namespace Velmora {
namespace {

// Puts an object out of sight, for an animation to bring it in.
class RectTransformPositioner : public Component {
public:
    void SetOutsideOfRightScreenBorder() { MoveOut({1, 0}); }
    void SetOutsideOfLeftScreenBorder() { MoveOut({-1, 0}); }
    void SetOutsideOfTopScreenBorder() { MoveOut({0, 1}); }
    void SetOutsideOfBottomScreenBorder() { MoveOut({0, -1}); }
    void SetScaleToZero() {
        if (_rectTransform) _rectTransform->Placement.Scale = {};
    }

private:
    void MoveOut(Vector2 direction) {
        if (!_rectTransform) return;
        // A pointer to member picks X for left and right and Y for top and bottom, so the other
        // coordinate stays untouched.
        const auto axis = direction.X != 0 ? &Vector2::X : &Vector2::Y;
        // On a root 1080 high, {0, -1} sets Y to -1080. The position is replaced, not added to, so
        // a second call moves the object no further.
        _rectTransform->Placement.Position.*axis = direction.*axis * Scene::Current().Root().LocalRect().Size().*axis;
    }

    Ref<SceneObject> _rectTransform = Field("_rectTransform", Optional);
};

const Registered<RectTransformPositioner> registered{
    {"SetOutsideOfRightScreenBorder", &RectTransformPositioner::SetOutsideOfRightScreenBorder},
    {"SetOutsideOfLeftScreenBorder", &RectTransformPositioner::SetOutsideOfLeftScreenBorder},
    {"SetOutsideOfTopScreenBorder", &RectTransformPositioner::SetOutsideOfTopScreenBorder},
    {"SetOutsideOfBottomScreenBorder", &RectTransformPositioner::SetOutsideOfBottomScreenBorder},
    {"SetScaleToZero", &RectTransformPositioner::SetScaleToZero}};

}  // namespace
}  // namespace Velmora
