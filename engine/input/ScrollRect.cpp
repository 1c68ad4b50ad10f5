#include "engine/input/ScrollRect.h"

#include "engine/canvas/Clipper.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/scene/Time.h"

namespace Engine {

namespace {

const Registered<ScrollRect> registered{
    {"SetHorizontalNormalizedPosition", &ScrollRect::SetHorizontalNormalizedPosition},
    {"SetVerticalNormalizedPosition", &ScrollRect::SetVerticalNormalizedPosition}};

constexpr float Unnoticeable = 0.01f;  // a length that may be a rounding error
constexpr float RestingSpeed = 10, RestingDistance = 0.5f;
constexpr float LongestStep = 0.1f;  // seconds; after a pause the content goes on where it was

// Rates of decay, in a second.
constexpr float Friction = 2.3f, SpringRate = 14, ForgettingRate = 30;

// Past an end the content follows the finger less and less, and never further than the reach.
constexpr float BandReach = 600, BandGive = 0.7f;

float Stretch(float pull) { return BandGive * pull / (1 + BandGive * std::abs(pull) / BandReach); }

float PullFor(float stretch) { return stretch / BandGive / std::max(1 - std::abs(stretch) / BandReach, 0.01f); }

}  // namespace

Rect BoundsIn(const SceneObject& outer, const SceneObject& inner) {
    Matrix toOuter;
    for (const SceneObject* object = &inner; object != &outer && object->Parent(); object = object->Parent())
        toOuter = object->Placement.ToParent(object->Parent()->LocalRect()) * toOuter;
    return toOuter.Bounds(inner.LocalRect());
}

void ScrollRect::OnWake() {
    View().Add<Clipper>();  // a scroll view that is disabled to lock it still cuts its content off
    const auto background = Object().Get<Graphic>();
    if (!background || !background->CatchesPointer()) Object().Add<Graphic>();  // empty space can be dragged too
}

void ScrollRect::OnStart() { LayOutNow(Object()); }  // before its first layout, any content seems to fit

void ScrollRect::OnDisable() {
    _isDragged = _isSettling = false;
    Velocity = _draggedThisFrame = {};
}

// ---- Where the content is

float ScrollRect::Bounds::Hidden(Axis axis) const {
    const float hidden = Content.Size().*axis - View.Size().*axis;
    return hidden > Unnoticeable ? hidden : 0;
}

float ScrollRect::Bounds::Overshoot(Axis axis, float shift) const {
    const float over = std::max(Content.Min.*axis + shift - View.Min.*axis, 0.0f) +
                       std::min(Content.Max.*axis + shift - View.Max.*axis, 0.0f);
    // The longer the content, the coarser its coordinates.
    return std::abs(over) > Unnoticeable + Hidden(axis) * 1e-6f ? over : 0;
}

ScrollRect::Bounds ScrollRect::Measure() const {
    const Rect view = View().LocalRect();
    if (!_content) return {view, view};
    const Rect content = BoundsIn(View(), *_content);
    const Vector2 room = view.Size() - content.Size(), pivot = _content->Placement.Pivot;
    const Vector2 filling{std::max(room.X, 0.0f), std::max(room.Y, 0.0f)};
    return {view, {content.Min - filling * pivot, content.Max + filling - filling * pivot}};
}

std::vector<ScrollRect::Axis> ScrollRect::ScrolledAxes() const {
    std::vector<Axis> axes;
    if (Horizontal) axes.push_back(&Vector2::X);
    if (Vertical) axes.push_back(&Vector2::Y);
    return axes;
}

Vector2 ScrollRect::NormalizedPosition() const {
    const Bounds bounds = Measure();
    Vector2 position;
    for (const Axis axis : {&Vector2::X, &Vector2::Y})
        if (const float hidden = bounds.Hidden(axis); hidden > 0)
            position.*axis = (bounds.View.Min.*axis - bounds.Content.Min.*axis) / hidden;
    return position;
}

Vector2 ScrollRect::HiddenSize() const {
    const Bounds bounds = Measure();
    return {bounds.Hidden(&Vector2::X), bounds.Hidden(&Vector2::Y)};
}

void ScrollRect::SetNormalizedPosition(Vector2 position) { SetNormalized({&Vector2::X, &Vector2::Y}, position); }
void ScrollRect::SetHorizontalNormalizedPosition(float position) { SetNormalized({&Vector2::X}, {position, 0}); }
void ScrollRect::SetVerticalNormalizedPosition(float position) { SetNormalized({&Vector2::Y}, {0, position}); }

void ScrollRect::SetNormalized(std::initializer_list<Axis> axes, Vector2 position) {
    LayOutNow(Object());
    UpdateBounds();
    const Vector2 now = NormalizedPosition();
    Vector2 way;
    for (const Axis axis : axes) {
        const float distance = (now.*axis - position.*axis) * _bounds.Hidden(axis);
        if (std::abs(distance) > Unnoticeable) way.*axis = distance;
        Velocity.*axis = 0;
    }
    MoveContent(way);
}

void ScrollRect::MoveContent(Vector2 way) {
    if (way == Vector2{}) return;
    SetContentPosition(_content->Placement.Position + way);
    UpdateBounds();
}

void ScrollRect::SetContentPosition(Vector2 anchoredPosition) {
    _hasMoved |= std::exchange(_content->Placement.Position, anchoredPosition) != anchoredPosition;
}

// ---- What the player does

bool ScrollRect::OnPointer(const PointerEvent& event) {
    switch (event.What) {
        case PointerEvent::Kind::DragBegin: OnBeginDrag(event); return true;
        case PointerEvent::Kind::Drag: OnDrag(event); return true;
        case PointerEvent::Kind::DragEnd: OnEndDrag(event); return true;
        case PointerEvent::Kind::Wheel: return TurnWheel(event.Movement);
        default: return false;
    }
}

void ScrollRect::OnBeginDrag(const PointerEvent&) {
    _isDragged = _isSettling = IsEnabled();
    Velocity = {};
}

// Goes on from wherever the content is now, so code may move it in the middle of a drag.
void ScrollRect::OnDrag(const PointerEvent& event) {
    if (!_isDragged) return;
    UpdateBounds();
    const Vector2 finger = View().FromWorld(event.Position) - View().FromWorld(event.Position - event.Movement);
    Vector2 way;
    for (const Axis axis : ScrolledAxes()) {
        if (finger.*axis == 0) continue;
        const float over = _bounds.Overshoot(axis);
        const float unresisted = PullFor(over) - over + finger.*axis;
        const float pull = _bounds.Overshoot(axis, unresisted);
        way.*axis = unresisted - pull + Stretch(pull);
    }
    _draggedThisFrame += way;
    MoveContent(way);
    if (way != Vector2{}) OnScrolled();
}

void ScrollRect::OnEndDrag(const PointerEvent&) {
    _isDragged = false;
    if (!Inertia) Velocity = {};
}

bool ScrollRect::TurnWheel(Vector2 notches) {
    if (!Vertical && notches.X == 0) notches.X = -notches.Y;  // most mice have only the one wheel
    UpdateBounds();
    bool isTaken = false;
    for (const Axis axis : ScrolledAxes()) {
        const float wanted = -(notches.*axis) * WheelStep;
        if (wanted == 0 || _bounds.Hidden(axis) == 0) continue;
        Vector2 way;
        way.*axis = wanted - _bounds.Overshoot(axis, wanted);
        MoveContent(way);
        Velocity.*axis = 0;
        isTaken = true;
    }
    if (isTaken) OnScrolled();
    return isTaken;
}

// ---- What the content does by itself

void ScrollRect::OnLateUpdate() {
    UpdateBounds();
    const float seconds = std::min(static_cast<float>(Time::RealDelta()), LongestStep);
    const Vector2 dragged = std::exchange(_draggedThisFrame, {});
    if (!_isDragged) {
        Vector2 way;
        for (const Axis axis : ScrolledAxes()) way.*axis = Coast(axis, seconds);
        _isSettling &= way != Vector2{};
        MoveContent(way);
    } else if (Inertia && seconds > 0) {
        Velocity = Lerp(dragged * (1 / seconds), Velocity, std::exp(-ForgettingRate * seconds));
    }

    const Vector2 normalized = NormalizedPosition();
    const bool hasChanged = std::exchange(_lastNormalized, normalized).value_or(normalized) != normalized;
    if (std::exchange(_hasMoved, false) || hasChanged) OnValueChanged(normalized);
}

// Answers the way that the content makes. Both motions are solved exactly, so they look alike at any frame rate.
float ScrollRect::Coast(Axis axis, float seconds) {
    float& speed = Velocity.*axis;
    const float over = _bounds.Overshoot(axis);
    if (_bounds.Hidden(axis) == 0 && !_isSettling) {  // it was laid out anew, which is no motion to see
        speed = 0;
        return -over;
    }
    if (over == 0) {
        if (!Inertia || std::abs(speed) < RestingSpeed || Input::Current().IsHeldOn(Object())) speed = 0;
        const float lost = speed * (1 - std::exp(-Friction * seconds));
        speed -= lost;
        return lost / Friction;
    }
    // A spring that is damped just enough not to swing.
    const float decay = std::exp(-SpringRate * seconds), drift = (speed + SpringRate * over) * seconds;
    const float left = (over + drift) * decay;
    speed = (speed - SpringRate * drift) * decay;
    if (std::abs(left) > RestingDistance || std::abs(speed) > RestingSpeed) return left - over;
    speed = 0;
    return -over;
}

}  // namespace Engine
