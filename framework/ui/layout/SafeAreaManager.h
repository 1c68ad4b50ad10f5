#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Two pairs of anchors, each with the lower left one as Min and the upper right one as Max.
struct SafeAreaChangedEventArgs {
    Rect SafeArea;    // for a child of something that fills the screen
    Rect ScreenRect;  // takes a child of that child back out to the screen's edges
};

// Tells where notches and gesture bars cut nothing off. One stands in the scene. It asks the device once, when it
// starts; until then the whole screen counts as safe.
class SafeAreaManager : public Component {
public:
    static Ref<SafeAreaManager> Get();  // missing until one has woken

    Rect CurrentSafeArea() const { return _current.SafeArea; }
    Rect CurrentScreenArea() const { return _current.ScreenRect; }
    void Refresh();  // does nothing while the device's answer is the same

    static Rect GetSafeArea();  // the device's, in pixels from the canvas's lower left corner
    void AdjustMargins(Vector2& anchorMin, Vector2& anchorMax) const;  // moves the ignored sides to the edges

    Event<const SafeAreaChangedEventArgs&> SafeAreaChangedEvent;

protected:
    void OnStart() override { Refresh(); }

private:
    Rect WithOffsets(Rect area, Vector2 screen) const;

    bool _ignoreTopMargin = Field("_ignoreTopMargin", false);
    bool _ignoreBottomMargin = Field("_ignoreBottomMargin", false);
    bool _ignoreLeftMargin = Field("_ignoreLeftMargin", false);
    bool _ignoreRightMargin = Field("_ignoreRightMargin", false);
    // Further room, in pixels. It counts only on a side where something is cut off.
    int _topMarginOffset = Field("_topMarginOffset", 0);
    int _bottomMarginOffset = Field("_bottomMarginOffset", 0);
    int _leftMarginOffset = Field("_leftMarginOffset", 0);
    int _rightMarginOffset = Field("_rightMarginOffset", 0);

    SafeAreaChangedEventArgs _current{{{0, 0}, {1, 1}}, {{0, 0}, {1, 1}}};
    Rect _lastRawSafeArea;
};

}  // namespace Tessane
