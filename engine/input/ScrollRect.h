#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// The rectangle of `inner` in the space of an object above it. It is not found by way of the screen, so it also holds
// in a popup that grows from scale 0.
Rect BoundsIn(const SceneObject& outer, const SceneObject& inner);

// A scroll view: moves its content by drag and wheel, lets it glide on, and springs back when it is pulled past an end.
// What lies outside the view is cut off. On an axis where the content is no larger than the view it rests at the side
// where its pivot is, and can only be pulled. Runs in real time.
class ScrollRect : public Component {
public:
    bool Horizontal = Field("_horizontal", false), Vertical = Field("_vertical", true);  // what the player can move
    bool Inertia = Field("_inertia", true);
    float WheelStep = Field("_wheelStep", 100.0f);  // for one notch; with 0 the wheel is left to the views around it
    Vector2 Velocity;                               // of the content, in a second

    // Raised in the late update, with the normalized position, when the content has moved or that position has changed.
    Event<Vector2> OnValueChanged = Field("_onValueChanged");
    Event<> OnScrolled;  // the player has moved it, by a drag or the wheel

    Ref<SceneObject> Content() const { return _content; }
    Ref<SceneObject> Viewport() const { return _viewport; }  // may be missing
    SceneObject& View() const { return _viewport ? *_viewport : Object(); }

    // 0 is left and bottom, 1 right and top; beyond them while it is pulled. 0 where the content fits.
    // Setting it lays out the content first, and stops the glide.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void SetHorizontalNormalizedPosition(float position);
    void SetVerticalNormalizedPosition(float position);
    Vector2 HiddenSize() const;  // how much of the content is out of view; 0 where it fits

    // In the view's space, as of the last UpdateBounds. Those of a small content are filled up to the view's size.
    const Rect& ViewBounds() const { return _bounds.View; }
    const Rect& ContentBounds() const { return _bounds.Content; }
    void UpdateBounds() { _bounds = Measure(); }

    // Others may hand it their drags.
    virtual void OnBeginDrag(const PointerEvent& event);
    virtual void OnDrag(const PointerEvent& event);
    virtual void OnEndDrag(const PointerEvent& event);
    bool OnPointer(const PointerEvent& event) override;

protected:
    virtual void SetContentPosition(Vector2 anchoredPosition);  // every move goes through here

    void OnWake() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    using Axis = float Vector2::*;
    struct Bounds {
        Rect View, Content;
        float Hidden(Axis axis) const;  // the length of the content that is out of view; 0 when it fits
        float Overshoot(Axis axis, float shift = 0) const;  // how far past its end, if the content moved by `shift`
    };

    Bounds Measure() const;
    std::vector<Axis> ScrolledAxes() const;
    void MoveContent(Vector2 way);
    void SetNormalized(std::initializer_list<Axis> axes, Vector2 position);
    bool TurnWheel(Vector2 notches);
    float Coast(Axis axis, float seconds);

    Ref<SceneObject> _content = Field("_content");
    Ref<SceneObject> _viewport = Field("_viewport", Optional);
    Bounds _bounds;
    bool _isDragged = false, _hasMoved = false;
    bool _isSettling = false;  // from the beginning of a drag until the content rests again
    Vector2 _draggedThisFrame;
    std::optional<Vector2> _lastNormalized;
};

}  // namespace Engine
