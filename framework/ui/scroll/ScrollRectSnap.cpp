/*
 * Turns the children of a scroll view's content into normalized positions, one for each page, and
 * moves the view to one of them. Snap, swipes and ended drags only leave a request. OnLateUpdate
 * then lays out, finds the points, sets the target and begins the motion; the order matters, since
 * each step reads what the one before it wrote. BeginSnap either jumps or sets _lerp, with which
 * Ease moves the view in each late update until SnapImmediately ends the snap. Without _lerp, a
 * change of the scroll position makes the nearest page the current one.
 */
#include "framework/ui/scroll/ScrollRectSnap.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"
#include "engine/input/ScrollRect.h"
#include "engine/motion/Easing.h"
#include "engine/scene/Time.h"
#include "framework/ui/scroll/ScrollTools.h"

namespace Tessane {

namespace {

const Registered<ScrollRectSnap> registered{{"OnScrollValueChanged", &ScrollRectSnap::OnScrollValueChanged}};

constexpr double LongestSwipe = 0.3;  // seconds
constexpr float EaseRate = 0.8f;

bool CountsAsPage(const SceneObject* child) { return !child->Name.starts_with("__"); }

ScrollRectSnap::NearestScreens TwoNearest(float position, std::span<const float> points) {
    ScrollRectSnap::NearestScreens nearest;
    for (int index = 0; index < std::ssize(points); ++index) {
        const auto beats = [&](int other) {
            return other < 0 || std::abs(points[index] - position) < std::abs(points[other] - position);
        };
        if (beats(nearest.First))
            nearest = {index, nearest.First};
        else if (beats(nearest.Second))
            nearest.Second = index;
    }
    return nearest;
}

}  // namespace

void ScrollRectSnap::OnWake() {
    // There may be no points yet, in which case PageToRestOn answers 0. Here it matters only
    // whether it answers, that is, whether the view snaps on an axis it scrolls.
    if (_useDrag && PageToRestOn()) _scroll->WheelStep = 0;  // the wheel would leave the view between two pages
}

void ScrollRectSnap::OnStart() {
    // The points come from the rectangles of the pages, so the layout has to be done first.
    LayOutNow(_scroll->Object());
    SetScreens();
}

// ---- The pages

const std::vector<SceneObject*>& ScrollRectSnap::ActiveChildren() {
    // One buffer serves all callers: a list obtained earlier changes under its holder as soon as
    // this or ActiveChild is called again.
    _children.clear();
    for (const auto& child : _scroll->Content()->Children())
        if (child->IsActive()) _children.push_back(child.get());
    return _children;
}

Ref<SceneObject> ScrollRectSnap::ActiveChild(int position) {
    const auto& children = ActiveChildren();
    return position >= 0 && position < std::ssize(children) ? children[position] : nullptr;
}

void ScrollRectSnap::SetScreens() {
    if (!_scroll) return;
    const auto& children = ActiveChildren();
    if (_neglectSomeChildren)
        _screens = static_cast<int>(std::ranges::count_if(children, CountsAsPage));
    else
        _screens = HasVirtualChildren() ? _virtualChildrenCount : static_cast<int>(children.size());
    if (_screens == 0) return;

    _points.clear();
    for (int index = 0; index < _screens; ++index) {
        if (HasVirtualChildren()) {
            // Five virtual pages stand at 0, 0.25, 0.5, 0.75 and 1, in reverse for a vertical
            // snap, where 1 is the top. The lower bound of 1 keeps a single page from dividing by
            // zero.
            const float share = static_cast<float>(index) / static_cast<float>(std::max(_screens - 1, 1));
            _points.push_back(MovedToEnds(_snapHorizontally ? share : 1 - share));
        } else {
            // The index runs over all active children, though the count may leave some out. With
            // "__Hint" before "Page" the count is 1 and the only point would be that of "__Hint";
            // hence those must stand last. The clamp is for pages near the end: at 800, with 600
            // to scroll, the edge would need 1.33 and gets 1.
            _points.push_back(std::clamp(MovedToEnds(PointOf(*children[index])), 0.0f, 1.0f));
        }
    }
}

// Where the page's left or top edge meets that of the view. With nothing to scroll: the left or the top end.
float ScrollRectSnap::PointOf(const SceneObject& page) const {
    // Moved by its own position, the page's rectangle is in the content's space and can be
    // compared with that of the content. A page that begins 500 from the left, with 1000 to
    // scroll, gets 0.5.
    const Rect content = _scroll->Content()->LocalRect(), box = page.LocalRect().Moved(page.LocalPosition());
    if (_snapHorizontally)
        return ScrollTools::NormalizeScrollDistance(_scroll, ScrollAxis::Horizontal, box.Min.X - content.Min.X);
    // Vertical positions count from the bottom, so the distance from the top is taken from 1: the
    // first page gets 1.
    return 1 - ScrollTools::NormalizeScrollDistance(_scroll, ScrollAxis::Vertical, content.Max.Y - box.Max.Y);
}

float ScrollRectSnap::MovedToEnds(float point) const {
    const ScrollAxis axis = _snapHorizontally ? ScrollAxis::Horizontal : ScrollAxis::Vertical;
    if (!_tryMoveSnapToViewportCenter || Along(axis, _scroll->HiddenSize()) == 0) return point;
    // Half the view as a share of the content. With a view of 400 and a content of 1000 it is 0.2:
    // points below 0.2 go to 0, those above 0.8 go to 1, and the rest stay.
    const float halfView =
        Along(axis, _scroll->View().LocalRect().Size()) / 2 / Along(axis, _scroll->Content()->LocalRect().Size());
    return point < halfView ? 0 : point > 1 - halfView ? 1 : point;
}

void ScrollRectSnap::OverrideChildrenCount(int count) {
    _virtualChildrenCount = count;
    SetScreens();
}

int ScrollRectSnap::FindNearest(float position, std::span<const float> points) {
    return std::max(TwoNearest(position, points).First, 0);
}

ScrollRectSnap::NearestScreens ScrollRectSnap::GetNearestScreens() const {
    const Vector2 position = _scroll->NormalizedPosition();
    return TwoNearest(_scroll->Horizontal ? position.X : position.Y, _points);
}

// None unless it snaps on an axis that the view scrolls.
std::optional<int> ScrollRectSnap::PageToRestOn() const {
    const Vector2 position = _scroll->NormalizedPosition();
    if (_scroll->Vertical && _snapVertically) return FindNearest(position.Y, _points);
    if (_scroll->Horizontal && _snapHorizontally) return FindNearest(position.X, _points);
    return std::nullopt;
}

// ---- The target

void ScrollRectSnap::Snap(int index, bool instant) { _request = Request{index, instant}; }

// The page becomes an index at once, while the move waits for the late update. GetCenteredObject
// already answers with the page in between.
void ScrollRectSnap::Snap(const Ref<SceneObject>& page, bool instant) {
    const auto& children = ActiveChildren();
    const auto found = std::ranges::find(children, page.Get());
    if (found == children.end()) return;
    _centeredObject = page;
    Snap(static_cast<int>(found - children.begin()), instant);
}

// Counts from the current target, which a waiting request has not changed yet: two calls in one
// frame at page 2 both ask for 3 and move one page.
void ScrollRectSnap::NextTarget() { Snap(std::min(_currentTarget + 1, _screens - 1), false); }
void ScrollRectSnap::PreviousTarget() { Snap(std::max(_currentTarget - 1, 0), false); }

void ScrollRectSnap::SetCurrentTarget(int index) {
    // The new index is stored before the event, so a listener that reads CurrentTarget gets it,
    // and setting the same index again tells nobody.
    if (std::exchange(_currentTarget, index) != index) TargetIndexChangedEvent(index);
}

void ScrollRectSnap::UpdateCurrentTarget(int index) {
    const int last = static_cast<int>(_points.size()) - 1;
    // Starting from where the view is keeps an axis that does not snap in place. An index outside
    // the pages leaves both axes there, but the current target is still brought into range: 7 of
    // three pages gives 2.
    _target = _scroll->NormalizedPosition();
    if (index >= 0 && index <= last) {
        if (_snapHorizontally) _target.X = _points[index];
        if (_snapVertically) _target.Y = _points[index];
    }
    SetCurrentTarget(std::max(std::min(index, last), 0));
}

void ScrollRectSnap::OnScrollValueChanged(Vector2) {
    // A snap moves the view too; without the test for _lerp, its own steps could replace the
    // target by whichever page it is passing.
    if (_lerp || !PageToRestOn()) return;
    SetScreens();
    UpdateCurrentTarget(*PageToRestOn());
}

// ---- The motion

void ScrollRectSnap::SnapHorizontal(float horizontalPosition, bool instant) {
    SetScreens();
    _target.X = horizontalPosition;
    BeginSnap(instant);
}

void ScrollRectSnap::SnapVertical(float verticalPosition, bool instant) {
    SetScreens();
    _target.Y = verticalPosition;
    BeginSnap(instant);
}

void ScrollRectSnap::OnLateUpdate() {
    // Taken out before it runs, so that a Snap called by a listener of the events below is kept
    // for the next late update and not erased.
    if (const auto request = std::exchange(_request, std::nullopt)) {
        LayOutNow(_scroll->Object());  // the page may have been made in this frame
        SetScreens();
        UpdateCurrentTarget(request->Index);
        BeginSnap(request->IsInstant);
    }
    _swipeTimer += Time::Delta();
    if (_lerp) Ease();
}

void ScrollRectSnap::BeginSnap(bool instant) {
    if (!_scroll || IsDestroyed()) return;
    // Stored only by the first of several overlapping snaps. A second one would find the inertia
    // already off and later restore that instead of the view's own setting.
    if (!_cachedInertia) _cachedInertia = std::exchange(_scroll->Inertia, false);
    _lerp = !instant;
    const int last = static_cast<int>(ActiveChildren().size()) - 1;
    // Virtual pages can outnumber the children: page 7 with three children gives the last child,
    // and no children give none. When some children are neglected, an index without a child keeps
    // the previous object.
    if (!_neglectSomeChildren)
        _centeredObject = ActiveChild(std::min(std::max(_currentTarget, 0), last));
    else if (const auto page = ActiveChild(_currentTarget))
        _centeredObject = page;
    OnSnapBeginEvent();
    if (instant) SnapImmediately(_target);
}

// Each frame takes a growing share of the way that is left, so the motion slows down towards its end.
void ScrollRectSnap::Ease() {
    _currentSnapTime += Time::Delta();
    // Comes before the division, so a snap time of 0 ends here at once. With 0.25 seconds and
    // frames of 0.05, four frames ease and the fifth lands exactly on the target.
    if (_currentSnapTime + Time::Slack >= _snapTime) return SnapImmediately(_target);
    const float share = Easing(EasingType::EaseOut, EaseRate)(static_cast<float>(_currentSnapTime / _snapTime));
    _scroll->SetNormalizedPosition(Lerp(_scroll->NormalizedPosition(), _target, share));
}

void ScrollRectSnap::SnapImmediately(Vector2 target) {
    if (!_scroll || IsDestroyed()) return;
    _scroll->SetNormalizedPosition(target);
    // Before the events: their listeners find IsLerping false and the inertia restored, and can
    // start another snap that is not cancelled afterwards.
    StopMoving();
    OnSnapEndEvent();
    OnDragEndIndexEvent(_currentTarget);
    if (const auto page = ActiveChild(_currentTarget)) OnDragEndEvent(page);
}

void ScrollRectSnap::StopMoving() {
    _lerp = false;
    _currentSnapTime = 0;
    if (const auto inertia = std::exchange(_cachedInertia, std::nullopt)) _scroll->Inertia = *inertia;
}

// ---- The player's drags

bool ScrollRectSnap::OnPointer(const PointerEvent& event) {
    // Decided once for the whole drag: when the component is disabled halfway, the end still
    // arrives, and a drag refused at its beginning stays refused.
    if (event.What == PointerEvent::Kind::DragBegin) _isDragged = _useDrag && IsEnabled();
    if (!_isDragged) return false;
    switch (event.What) {
        case PointerEvent::Kind::DragBegin: BeginDrag(); return true;
        // A snap still under way gives in to the finger, and the view gets its inertia back.
        case PointerEvent::Kind::Drag: StopMoving(); return true;
        case PointerEvent::Kind::DragEnd: EndDrag(); return true;
        default: return false;
    }
}

void ScrollRectSnap::BeginDrag() {
    OnDragStartEvent();
    if (_currentTarget < 0) SetCurrentTarget(FindNearest(_scroll->NormalizedPosition().X, _points));
    _startPosX = _scroll->Content()->LocalPosition().X;
    _swipeTimer = _currentSnapTime = 0;
    if (std::ssize(ActiveChildren()) != _screens) SetScreens();
}

void ScrollRectSnap::EndDrag() {
    _isDragged = false;
    // Both branches below need it: the swipe stops at the last page by the count, and the nearest
    // page is sought among the points.
    SetScreens();
    // Positive when the content went left, which is towards the next page. From 0 to -80 within
    // 0.2 seconds is 80, more than the default threshold of 60, so the next page follows; -40 goes
    // to the nearest one. Only X is measured, so a purely vertical drag is no swipe.
    const float leftwards = _startPosX - _scroll->Content()->LocalPosition().X;
    if (_useSwipe && std::abs(leftwards) > static_cast<float>(_threshold) && _swipeTimer < LongestSwipe)
        leftwards > 0 ? NextTarget() : PreviousTarget();
    else if (const auto page = PageToRestOn())
        Snap(*page, false);
}

}  // namespace Tessane
