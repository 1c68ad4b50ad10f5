/*
 * Keeps a scroll view at its end while slots are added. Rebuild decides whether to follow before
 * the slots change, because ShouldScrollToEnd compares the old slot count and the old position
 * with the new count. FollowEnd then scrolls at once and again in the next two frames.
 */
#include "framework/ui/lists/ScrolledSlots.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "framework/ui/scroll/ScrollTools.h"

namespace Tessane {

static const Registered<ScrolledSlots> registered;

Ref<SceneObject> ScrolledSlots::Parent() const { return _scrollRect->Content(); }

void ScrolledSlots::Rebuild(int count, const SlotSetup& setup) {
    const bool follows = ShouldScrollToEnd(count);
    Slots::Rebuild(count, setup);
    if (follows) Run(_following, FollowEnd());
}

// New slots may find their sizes only in their first frames.
Routine ScrolledSlots::FollowEnd() {
    ScrollToEnd();
    for (int frame = 1; frame <= 2; ++frame) {
        co_await Frames(1);
        ScrollToEnd();
    }
}

bool ScrolledSlots::ShouldScrollToEnd(int count) const {
    // A list that has slots must grow to be followed: from 5 to 6 it may, from 5 to 5 not. An
    // empty one passes.
    if (!ScrollOnNewElements || (SlotCount() > 0 && SlotCount() >= count)) return false;
    if (_scrollWhenDistanceMax < 0) return true;
    // The normalized position is 0 at the end, so a content 2000 high at 0.004 counts as 8 away,
    // within a limit of 10.
    const Vector2 distance = _scrollRect->Content()->Placement.Size * _scrollRect->NormalizedPosition();
    const auto limit = static_cast<float>(_scrollWhenDistanceMax);
    return _scrollRect->Horizontal ? distance.X < limit : _scrollRect->Vertical && distance.Y < limit;
}

void ScrolledSlots::ScrollToEnd() {
    // Equal flags mean both directions or neither.
    if (_scrollRect->Horizontal == _scrollRect->Vertical) return;
    if (_scrollRect->Horizontal)
        _scrollRect->SetHorizontalNormalizedPosition(0);
    else
        _scrollRect->SetVerticalNormalizedPosition(0);
}

void ScrolledSlots::ScrollTo(int index) {
    const Ref<SceneObject> slot = SlotAt(index);
    if (!slot) return;
    ScrollRect& view = *_scrollRect;
    LayOutNow(view.Object());  // the slot may be new in this frame
    if (view.Vertical) view.SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(_scrollRect, slot));
    if (view.Horizontal) view.SetHorizontalNormalizedPosition(ScrollTools::GetHorizontalCenter(_scrollRect, slot));
}

}  // namespace Tessane
