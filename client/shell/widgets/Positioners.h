#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Asks the layout for a share of another rectangle's height, as that is when it wakes.
class PreferredHeightAsScreen : public Component {
protected:
    void OnWake() override;

private:
    Ref<LayoutElement> _layoutElement = Field("_layoutElement", SameObject);
    float _minHeight = Field("_minHeight");
    Ref<SceneObject> _parent = Field("_parent");
    float _ratio = Field("_ratio", 1.0f);
};

// Puts an object out of sight, for an animation to bring it in.
class RectTransformPositioner : public Component {
public:
    void SetOutsideOfRightScreenBorder() { MoveOut({1, 0}); }
    void SetOutsideOfLeftScreenBorder() { MoveOut({-1, 0}); }
    void SetOutsideOfTopScreenBorder() { MoveOut({0, 1}); }
    void SetOutsideOfBottomScreenBorder() { MoveOut({0, -1}); }
    void SetScaleToZero();

private:
    void MoveOut(Vector2 direction);

    Ref<SceneObject> _rectTransform = Field("_rectTransform", Optional);
};

// Lets a tween end one screen away, however large the screen is.
class TweenScreenPositioner : public Component {
public:
    void SetEndValueOnRight() { EndAt({1, 0}); }
    void SetEndValueOnLeft() { EndAt({-1, 0}); }
    void SetEndValueOnTop() { EndAt({0, 1}); }
    void SetEndValueOnBottom() { EndAt({0, -1}); }

private:
    void EndAt(Vector2 direction);

    Ref<TweenAnimation> _animation = Field("_animation", Optional);
};

}  // namespace Velmora
