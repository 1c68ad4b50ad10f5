/*
 * Chooses at the start of a drag whether this view scrolls or its parents do, and sends the rest
 * of the drag the same way. Apart from drags, OnUpdate compares the tops of view and content to
 * report a pull, and the fast setters shift the content directly by the distance that is missing.
 */
#include "framework/ui/scroll/ScrollRectEx.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/ui/scroll/ScrollRectSnap.h"

namespace Tessane {

namespace {

const Registered<ScrollRectEx> registered;

constexpr float SmallestMove = 0.01f;

}  // namespace

bool ScrollRectEx::IsAnyTouch() {
    return Input::Current().IsHeld(PointerButton::Primary) || Input::Current().IsHeld(PointerButton::Secondary);
}

void ScrollRectEx::SetNormalizedPositionFast(Vector2 position) {
    SetNormalizedPositionOptimized(position.X, ScrollAxis::Horizontal);
    SetNormalizedPositionOptimized(position.Y, ScrollAxis::Vertical);
}

void ScrollRectEx::SetNormalizedPositionOptimized(float position, ScrollAxis axis) {
    if (!IsEnabled() || !Content()) return;
    UpdateBounds();
    const Rect view = ViewBounds(), content = ContentBounds();
    // How far the content still has to move. With a content of 1000, a view of 400 and position
    // 0.5, its start belongs 300 before that of the view; if it is 100 before it now, the way is
    // 100 - 300 = -200.
    const float way = Along(axis, view.Min - content.Min - (content.Size() - view.Size()) * position);
    if (std::abs(way) <= SmallestMove) return;
    const Vector2 direction = axis == ScrollAxis::Horizontal ? Vector2{1, 0} : Vector2{0, 1};
    SetContentPosition(Content()->Placement.Position + direction * way);
    UpdateBounds();
}

void ScrollRectEx::Parents::Hand(const PointerEvent& event) const {
    if (Scroll) Scroll->OnPointer(event);
    if (NormalScroll) NormalScroll->OnPointer(event);
    if (Snap) Snap->OnPointer(event);
}

void ScrollRectEx::OnBeginDrag(const PointerEvent& event) {
    _isBeingDragged = true;
    const float x = std::abs(event.Movement.X), y = std::abs(event.Movement.Y);
    // Both comparisons are strict, so an exactly diagonal drag stays here, as does any drag in a
    // view that scrolls both ways.
    if ((!Horizontal && x > y) || (!Vertical && y > x)) {
        // A copy: new parents set during the drag do not change who gets the rest of it.
        _routedTo = _parents;
        _routedTo->Hand(event);
    } else {
        _routedTo.reset();
        ScrollRect::OnBeginDrag(event);
    }
}

void ScrollRectEx::OnDrag(const PointerEvent& event) {
    if (_routedTo)
        _routedTo->Hand(event);
    else
        ScrollRect::OnDrag(event);
}

void ScrollRectEx::OnEndDrag(const PointerEvent& event) {
    _isBeingDragged = false;
    if (const auto parents = std::exchange(_routedTo, std::nullopt))
        parents->Hand(event);
    else
        ScrollRect::OnEndDrag(event);
}

void ScrollRectEx::OnUpdate() {
    if (_disablePullUpdate || !Content() || !Viewport()) return;
    UpdateBounds();
    const bool isPulled = ViewBounds().Max.Y - ContentBounds().Max.Y >= static_cast<float>(_pullToUpdateOffset);
    // Goes on only in the frame where the state changes, so a pull held for many frames starts
    // once.
    if (std::exchange(_pullInProgress, isPulled) == isPulled) return;
    if (isPulled)
        OnPullStart();
    else if (!IsAnyTouch())
        OnPullEnd();
}

}  // namespace Tessane
