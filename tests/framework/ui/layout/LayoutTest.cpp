/*
 * Checks three kinds of placement: pages that take the width of the outermost canvas, elements
 * that follow a marker elsewhere in the hierarchy, and screens that keep inside the safe area of
 * the device. Each test shows a small scene from JSON, changes the window, the root or the device,
 * steps frames and compares bounds. Sizes are in canvas units unless a test converts them from
 * pixels.
 */
#include "engine/canvas/CanvasGroup.h"
#include "framework/ui/layout/ReParentClip.h"
#include "framework/ui/layout/SafeAreaManager.h"
#include "tests/support/framework/FrameworkTest.h"

#include <fmt/format.h>

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Goes through the two corners by member pointer. The tolerance takes up the rounding of
// conversions between pixels and units.
void ExpectNear(const Rect& actual, const Rect& expected) {
    for (const auto corner : {&Rect::Min, &Rect::Max}) {
        EXPECT_NEAR((actual.*corner).X, (expected.*corner).X, 0.01);
        EXPECT_NEAR((actual.*corner).Y, (expected.*corner).Y, 0.01);
    }
}

using ScreenWidthTest = FrameworkTest;

TEST_F(ScreenWidthTest, PagesAreAsWideAsTheOutermostCanvas) {
    // Differs from the usual 640, so a page that kept a default width would be noticed.
    Root().Placement.Size.X = 1280;
    SceneObject& canvas = Show(R"({ "anchorMin": [0, 0], "anchorMax": [1, 1], "Canvas": {}, "children": [
        { "name": "Free", "position": [70, 30], "size": [10, 100], "Canvas": {}, "ResizeableRectTransform": {} },
        { "name": "Nearly", "anchor": [0.505, 0.5], "ResizeableRectTransform": {} },
        { "name": "Row", "LayoutGroup": { "_direction": "Horizontal", "_fitsContent": true }, "children": [
          { "LayoutElement": {}, "HorizontalScrolledScreen": {} },
          { "LayoutElement": {}, "HorizontalScrolledScreen": {} },
          { "size": [5, 5], "HorizontalScrolledScreen": {} } ] } ] })");
    Step();
    // The width becomes 1280 and x is centred, whatever the 70 and 10 of the design were. Height
    // and y stay: 30 ± 50 gives -20 to 80.
    ExpectNear(canvas.Find("Free")->WorldBounds(), {{-640, -20}, {640, 80}});
    // An anchor of 0.505 still passes for the middle; 0.52 in the next test does not.
    EXPECT_EQ(canvas.Find("Nearly")->Placement.Size.X, 1280);
    // The two pages with a LayoutElement are 1280 wide each, while the one without it keeps its 5.
    EXPECT_EQ(canvas.Find("Row")->LocalRect().Size().X, 2 * 1280 + 5);

    Root().Placement.Size.X = 800;
    // The width is taken anew when the page is enabled, so switching the canvas off and on is
    // enough.
    canvas.SetActive(false);
    canvas.SetActive(true);
    EXPECT_EQ(canvas.Find("Free")->Placement.Size.X, 800);
}

TEST_F(ScreenWidthTest, AMisplacedPageIsReported) {
    // Without a canvas the problem is reported, yet the page still gets a width.
    EXPECT_EQ(Show(R"({ "ResizeableRectTransform": {} })").Placement.Size.X, 640);
    EXPECT_THAT(Problems(), ElementsAre("Could not find root canvas."));

    const auto& aside = Show(R"({ "anchor": [0.52, 0], "size": [9, 9], "Canvas": {}, "ResizeableRectTransform": {} })");
    // A page anchored off the middle keeps its designed size.
    EXPECT_EQ(aside.Placement.Size.X, 9);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("have to got x anchor set to the middle")));
}

class ReParentClipTest : public FrameworkTest {
protected:
    // Movable elements and markers are paired by their place in the lists: Hero follows Marker,
    // and Spare has no partner.
    SceneObject& _screen = Show(R"({
        "ReParentClip": { "_movableTransforms": ["Hero"], "_markers": ["Marker", "Spare"], "_canvasGroups": ["Hero"] },
        "children": [ { "name": "Marker", "position": [10, 20] }, { "name": "Spare" },
                      { "name": "Hero", "CanvasGroup": {} } ] })");
    SceneObject& _marker = *_screen.Find("Marker");
    SceneObject& _hero = *_screen.Find("Hero");
    CanvasGroup& _group = *_hero.Get<CanvasGroup>();
};

TEST_F(ReParentClipTest, AnElementFollowsItsMarkerAndIsParkedWhileThatIsFarAway) {
    EXPECT_EQ(_hero.WorldPosition(), (Vector2{10, 20}));
    // Half the width, less one, is added on both sides: 1080 gives 539, so the bounds are -539 and
    // 1080 + 539 = 1619. The half of an odd width is rounded down, so 1081 gives 539 again and
    // 1620.
    EXPECT_EQ(ReParentClip::GetScreenWidthBounds(1080), (Vector2{-539, 1619}));
    EXPECT_EQ(ReParentClip::GetScreenWidthBounds(1081), (Vector2{-539, 1620}));
    Window::Current().Resize({3000, 2272});  // two pixels for a unit, and margins
    // Also gets past the first four frames, in which the group is rewritten each time; what
    // changes later comes from the moves.
    StepFrames(10);

    const struct {
        float X;
        // Both sides are tried just inside and just outside the limit, which lies between 639 and
        // 639.5. The return to 0 shows that a parked element comes back.
        bool IsShown;
    } moves[] = {{100, true}, {639, true}, {639.5f, false}, {900, false}, {-639, true}, {-639.5f, false}, {0, true}};
    for (const auto& [x, isShown] : moves) {
        SCOPED_TRACE(x);
        _marker.SetWorldPosition({x, 20});
        Step();
        // The parking place is fixed and takes nothing from the marker, not even its height.
        EXPECT_EQ(_hero.WorldPosition(), (isShown ? Vector2{x, 20} : Vector2{-10000, 0}));
        EXPECT_EQ(_group.Alpha(), isShown ? 1 : 0);
        EXPECT_EQ(_group.IsInteractable(), isShown);
        EXPECT_EQ(_group.BlocksRaycasts(), isShown);
    }
}

TEST_F(ReParentClipTest, LeavesTheGroupToOthersFourFramesAfterEachEnabling) {
    for (int round = 0; round < 2; ++round) {
        // Something else sets the alpha to 0.5 before each step. In the first four frames it is
        // set back to 1, and in the fifth the 0.5 stays. The second round shows that enabling
        // starts the count again.
        for (const float expected : {1.0f, 1.0f, 1.0f, 1.0f, 0.5f}) {
            _group.SetAlpha(0.5f);
            Step();
            EXPECT_EQ(_group.Alpha(), expected);
        }
        _screen.SetActive(false);
        _screen.SetActive(true);
    }
}

// A phone of 1080 × 2400 pixels.
class SafeAreaTest : public FrameworkTest {
protected:
    SafeAreaTest() { Window::Current().Resize({1080, 2400}); }

    Rect ToUnits(const Rect& pixels) {
        // The test rectangles count y upwards from the bottom edge, while ToCanvas is given y from
        // the top, hence the subtraction from the window height.
        const auto convert = [&](Vector2 p) { return Window::Current().ToCanvas({p.X, 2400 - p.Y}); };
        return {convert(pixels.Min), convert(pixels.Max)};
    }
    SceneObject& ShowScreen() {
        return Show(R"({ "anchorMin": [0, 0], "anchorMax": [1, 1], "SafeArea": {},
                         "children": [ { "name": "Ground", "size": [50, 50], "ScreenArea": {} } ] })");
    }
};

TEST_F(SafeAreaTest, TheMarginsOfAWideWindowAreNoNotch) {
    // Replaces the phone of the constructor with a window much wider than the canvas. The strips
    // beside the canvas must not count as a cut, or the offsets of 10 would narrow the screen.
    Window::Current().Resize({1921, 1080});
    Show(R"({ "SafeAreaManager": { "_leftMarginOffset": 10, "_rightMarginOffset": 10 } })");
    const SceneObject& screen = ShowScreen();
    Step();
    ExpectNear(screen.WorldBounds(), Root().WorldBounds());
}

TEST_F(SafeAreaTest, ScreensKeepInsideAndTheirBackgroundsFillTheWindow) {
    const std::string offsets =
        R"("_leftMarginOffset": 10, "_bottomMarginOffset": 20, "_rightMarginOffset": 30, "_topMarginOffset": 40)";
    // An offset counts only on a side that the device cuts. A bottom cut of 100 with offset 20
    // gives 120, and a top at 2300 with offset 40 gives 2260, while the uncut sides stay at 0 and
    // 1080. An ignored side reaches the window edge, whatever its cut and offset.
    const Rect whole{{0, 0}, {1080, 2400}}, cut{{50, 100}, {1000, 2300}};
    const struct {
        std::string Fields;
        Rect OfDevice, Expected;
    } cases[] = {
        {offsets, whole, whole},
        {offsets, {{0, 100}, {1080, 2300}}, {{0, 120}, {1080, 2260}}},
        {offsets, {{50, 0}, {1000, 2400}}, {{60, 0}, {970, 2400}}},
        {offsets + R"(, "_ignoreTopMargin": true, "_ignoreLeftMargin": true)", cut, {{0, 120}, {970, 2400}}},
        {R"("_ignoreBottomMargin": true, "_ignoreRightMargin": true)", cut, {{50, 0}, {1080, 2300}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Device::Current().ForcedSafeArea = ToUnits(c.OfDevice);
        // One screen is made before the manager and one after it, as both orders have to give the
        // same result.
        SceneObject& early = ShowScreen();
        // For fmt a doubled brace is a literal one; the single pair takes the fields.
        SceneObject& manager = Show(fmt::format(R"({{ "SafeAreaManager": {{ {} }} }})", c.Fields));
        SceneObject& late = ShowScreen();
        Step();
        for (SceneObject* screen : {&early, &late}) {
            ExpectNear(screen->WorldBounds(), ToUnits(c.Expected));
            // The background is a child of the inset screen but has to cover the whole window,
            // with a small overlap.
            ExpectNear(screen->Find("Ground")->WorldBounds(), ToUnits(whole).Grown({1, 1}));
            screen->Destroy();
        }
        manager.Destroy();
    }
}

TEST_F(SafeAreaTest, WithoutAManagerElementsStayAsDesigned) {
    // The manager is gone again at once, so nothing may still rely on it.
    Show(R"({ "SafeAreaManager": {} })").Destroy();
    SceneObject& screen = ShowScreen();
    Step();
    EXPECT_EQ(screen.Find("Ground")->LocalRect().Size(), (Vector2{50, 50}));
}

TEST_F(SafeAreaTest, OnlyAChangeIsAnnounced) {
    Show(R"({ "SafeAreaManager": {} })");
    int announced = 0;
    // Listening starts after the manager was shown and before the first step, and still hears the
    // first announcement.
    _owner.Listen(SafeAreaManager::Get()->SafeAreaChangedEvent, [&] { ++announced; });
    Step();
    // The area is logged as shares of the screen from 0 to 1, the screen size in pixels.
    EXPECT_THAT(TakeLog(), Contains("New safe area applied. Safe Area: x1=0, y1=0, x2=1, y2=1, "
                                    "original screen size: w=1080, h=2400"));
    // Nothing has changed since, so this refresh neither logs nor announces.
    SafeAreaManager::Get()->Refresh();
    EXPECT_THAT(TakeLog(), IsEmpty());
    EXPECT_EQ(announced, 1);

    Device::Current().ForcedSafeArea = ToUnits({{0, 0}, {1080, 2300}});
    SafeAreaManager::Get()->Refresh();
    EXPECT_EQ(announced, 2);
}

}  // namespace
}  // namespace Tessane
