#pragma once
#include "engine/scene/Component.h"

#include <optional>
#include <span>

namespace Tessane {

// Makes pages of a scroll view: each active child of its content is one. After a drag it moves to the nearest page,
// after a quick swipe to the next. It stands on the view's object, and the view's `_onValueChanged` names its
// OnScrollValueChanged. See content/Widgets/Pages.json.
class ScrollRectSnap : public Component {
public:
    // A snap tells in this order.
    Event<int> TargetIndexChangedEvent;  // also while the player drags, whenever another page is the nearest
    Event<> OnSnapBeginEvent, OnSnapEndEvent;
    Event<int> OnDragEndIndexEvent;
    Event<Ref<SceneObject>> OnDragEndEvent;  // only when the page is a child of the content

    Event<> OnDragStartEvent;

    // Requests: the last one runs in the next late update. An index outside the pages moves nothing.
    void Snap(int index, bool instant);
    void Snap(const Ref<SceneObject>& page, bool instant);  // nothing unless it is an active child of the content
    void NextTarget();
    void PreviousTarget();

    // To a normalized position. These begin inside the call and leave the current target alone.
    void SnapHorizontal(float horizontalPosition, bool instant);
    void SnapVertical(float verticalPosition, bool instant);
    void SnapImmediately(Vector2 target);

    void SetScreens();                      // finds the pages anew
    void OverrideChildrenCount(int count);  // that many pages, evenly spread, whatever the children; 0 ends it
    bool HasVirtualChildren() const { return _virtualChildrenCount > 0; }
    void EnableHorizontalSnap(bool enable) { _snapHorizontally = enable; }
    void EnableVerticalSnap(bool enable) { _snapVertically = enable; }

    int CurrentTarget() const { return _currentTarget; }  // -1 before the first request, drag or move
    void SetCurrentTarget(int index);                     // moves nothing
    int GetCurrentIndex() const { return _currentTarget; }
    int GetScreensCount() const { return _screens; }
    Ref<SceneObject> GetCenteredObject() const { return _centeredObject; }
    bool IsLerping() const { return _lerp; }

    // Of points that are equally near, the lower index wins.
    struct NearestScreens {
        int First = -1, Second = -1;  // -1: there is none
    };
    NearestScreens GetNearestScreens() const;
    static int FindNearest(float position, std::span<const float> points);  // 0 without points

    void OnScrollValueChanged(Vector2 position);
    bool OnPointer(const PointerEvent& event) override;  // scroll views inside the pages hand it their drags

protected:
    void OnWake() override;
    void OnStart() override;
    void OnLateUpdate() override;

private:
    struct Request {
        int Index;
        bool IsInstant;
    };

    const std::vector<SceneObject*>& ActiveChildren();  // good until the next call
    Ref<SceneObject> ActiveChild(int position);
    float PointOf(const SceneObject& page) const;
    float MovedToEnds(float point) const;
    std::optional<int> PageToRestOn() const;
    void UpdateCurrentTarget(int index);

    void BeginSnap(bool instant);
    void Ease();
    void StopMoving();

    void BeginDrag();
    void EndDrag();

    Ref<ScrollRect> _scroll = Field("_scroll", SameObject);
    int _threshold = Field("_threshold", 60);  // a swipe moves the content further than this
    bool _useSwipe = Field("_useSwipe", true);
    bool _useDrag = Field("_useDrag", true);
    bool _snapHorizontally = Field("_snapHorizontally", true);
    bool _snapVertically = Field("_snapVertically", true);
    bool _neglectSomeChildren = Field("_neglectSomeChildren", false);  // those named "__…"; they must stand last
    bool _tryMoveSnapToViewportCenter = Field("_tryMoveSnapToViewportCenter", false);
    float _snapTime = Field("_snapTime", 0.25f);

    int _screens = 0, _virtualChildrenCount = 0, _currentTarget = -1;
    std::vector<float> _points;  // a normalized position for each page
    std::vector<SceneObject*> _children;
    Ref<SceneObject> _centeredObject;

    std::optional<Request> _request;
    Vector2 _target;
    bool _lerp = false;
    double _currentSnapTime = 0;
    std::optional<bool> _cachedInertia;  // the view's own setting, while a snap keeps it off

    bool _isDragged = false;
    double _swipeTimer = 0;
    float _startPosX = 0;
};

}  // namespace Tessane
