#pragma once
#include "engine/input/ScrollRect.h"
#include "framework/ui/scroll/ScrollTools.h"

namespace Tessane {

class ScrollRectSnap;

// A scroll view that can stand inside others: a drag that begins along an axis it does not scroll goes to its parents.
// It also tells when its content is pulled down past the top, provided that it has a viewport.
class ScrollRectEx : public ScrollRect {
public:
    Event<> OnPullStart;
    Event<> OnPullEnd;  // when the content springs back; not when the finger takes it back

    static bool IsAnyTouch();
    bool IsBeingDragged() const { return _isBeingDragged; }  // also by a drag that it hands on

    // These count from the next drag on.
    Ref<ScrollRectEx> GetParentScroll() const { return _parents.Scroll; }
    void SetParentScroll(const Ref<ScrollRectEx>& scroll) { _parents.Scroll = scroll; }
    void SetParentSnap(const Ref<ScrollRectSnap>& snap) { _parents.Snap = snap; }

    // For those who move it in every frame: no layout, and a glide goes on. Nothing while it is disabled.
    void SetNormalizedPositionFast(Vector2 position);
    void SetNormalizedPositionOptimized(float position, ScrollAxis axis);
    const Rect& GetViewBounds() const { return ViewBounds(); }

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    void OnEnable() override { _pullInProgress = false; }
    void OnUpdate() override;

private:
    struct Parents {
        Ref<ScrollRectEx> Scroll = Field("_parentScroll", Optional);
        Ref<ScrollRect> NormalScroll = Field("_parentWithNormalScroll", Optional);
        Ref<ScrollRectSnap> Snap = Field("_parentSnap", Optional);
        void Hand(const PointerEvent& event) const;
    };

    Parents _parents;
    bool _disablePullUpdate = Field("_disablePullUpdate", false);
    int _pullToUpdateOffset = Field("_pullToUpdateOffset", 100);
    std::optional<Parents> _routedTo;  // whoever got the beginning of a drag must get its end
    bool _isBeingDragged = false, _pullInProgress = false;
};

}  // namespace Tessane
