#pragma once
#include "framework/ui/lists/Slots.h"

namespace Tessane {

// Slots in the content of a scroll view. As in a chat, it can follow new slots while the reader is near the end.
// The end is the bottom, or the left: a list that grows to the right leaves ScrollOnNewElements off.
class ScrolledSlots : public Slots {
public:
    ScrolledSlots() : Slots(nullptr) {}

    void ScrollTo(int index);  // centres that slot as far as the view can; outside the list nothing happens
    void ScrollToEnd();        // a view that scrolls both ways has none
    bool ShouldScrollToEnd(int count) const;  // if it were rebuilt with that many slots

    bool ScrollOnNewElements = Field("_scrollOnNewElements", false);

private:
    Ref<SceneObject> Parent() const override;
    void Rebuild(int count, const SlotSetup& setup) override;
    Routine FollowEnd();

    Ref<ScrollRect> _scrollRect = Field("_scrollRect", SameObject);
    int _scrollWhenDistanceMax = Field("_scrollWhenDistanceMax", 10);  // what is near the end; negative: everything
    Latest _following;
};

}  // namespace Tessane
