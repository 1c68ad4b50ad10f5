/*
 * Plays drags, wheel turns and frames against scroll views built from JSON text, then checks where
 * the content stands and which events were told. The fixtures build on each other: the base
 * gathers events as strings in one shared list, the next shows a row of snapping pages, and the
 * one for long lists reuses its snap reference and jump helper. Snap requests wait for a frame, so
 * the tests step between asking and looking, and the order of the gathered strings is part of what
 * they check.
 */
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "tests/support/engine/EngineTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ScrollTest : public EngineTest {
protected:
    // The name is captured by value because the listener runs long after this call has returned.
    void Note(Event<>& event, std::string name) {
        _owner.Listen(event, [this, name] { _told.push_back(name); });
    }
    // Empties the list as it hands it over, so that the next check sees just what was told since.
    std::vector<std::string> TakeTold() { return std::exchange(_told, {}); }

    std::vector<std::string> _told;
};

// The view and its pages are 400 by 400.
class PagesTest : public ScrollTest {
protected:
    // Listens only after the first step, so nothing told while the pages are first laid out gets
    // into the list. A second call in the same test points _snap and _scroll at the new view but
    // keeps what was told before.
    void ShowPages(int count, const std::string& snapFields = "") {
        SceneObject& pages =
            Show(R"({ "use": "Widgets/Pages", "size": [400, 400], "ScrollRectSnap": {)" + snapFields + "} }");
        _snap = pages.Get<ScrollRectSnap>();
        _scroll = pages.Get<ScrollRect>();
        for (int page = 0; page < count; ++page) AddPage("Page" + std::to_string(page));
        Step();
        Note(_snap->OnSnapBeginEvent, "begin");
        Note(_snap->OnSnapEndEvent, "end");
        // A full snap reads "target 2", "begin", "end", "at 2", "Page2": the index changes before
        // the movement begins, and the page reached is told after the end, first by index and then
        // by name.
        _owner.Listen(_snap->TargetIndexChangedEvent,
                      [this](int page) { _told.push_back("target " + std::to_string(page)); });
        _owner.Listen(_snap->OnDragEndIndexEvent, [this](int page) { _told.push_back("at " + std::to_string(page)); });
        _owner.Listen(_snap->OnDragEndEvent, [this](const Ref<SceneObject>& page) { _told.push_back(page->Name); });
    }
    SceneObject& AddPage(std::string name) {
        SceneObject& page = _scroll->Content()->AddChild(std::move(name));
        page.Placement.Size = {400, 400};
        return page;
    }
    // Even an immediate snap is carried out in a frame, hence the steps before the caller may
    // look.
    void JumpTo(int page) {
        _snap->Snap(page, true);
        StepFrames(2);
    }
    // The content moves left as the pages advance: at X = -800 this gives 2. A fraction means that
    // the view stands between two pages.
    float PageInView() const { return -_scroll->Content()->Placement.Position.X / 400; }

    Ref<ScrollRectSnap> _snap;
    Ref<ScrollRect> _scroll;
};

// From page 1, 80 units in 4 frames turn the page, but 60 in 4 frames are too short and 80 in 30
// frames too slow. A slow drag of 240 is 0.6 of a page, so page 2 is then the nearest. The last
// two cases swipe past the ends and must stay on pages 3 and 0.
TEST_F(PagesTest, ASwipeTurnsThePageAndASlowDragGoesToTheNearest) {
    ShowPages(4);
    const struct {
        int From;
        float Way;
        int Frames, Expected;
    } cases[] = {{1, -80, 4, 2},   {1, 80, 4, 0},   {1, -60, 4, 1}, {1, -80, 30, 1},
                 {1, -240, 30, 2}, {3, -160, 4, 3}, {0, 160, 4, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Way << " from " << c.From << " in " << c.Frames);
        JumpTo(c.From);
        Drag({0, 0}, {c.Way, 0}, c.Frames);
        StepSeconds(1);
        EXPECT_EQ(_snap->CurrentTarget(), c.Expected);
        EXPECT_NEAR(PageInView(), c.Expected, 1e-4);
        // A running snap switches inertia off, so it has to be back on once the page has settled.
        EXPECT_TRUE(_scroll->Inertia);
    }
    // The wheel must not move a paged view off its page.
    TurnWheel({0, 0}, {0, -1});
    EXPECT_NEAR(PageInView(), 0, 1e-4);
}

TEST_F(PagesTest, TheLastRequestRunsInTheLateUpdateAndEndsOnceAfterItsTime) {
    ShowPages(4);
    _snap->Snap(2, false);
    // Replaces the request for page 2 before any frame has run, so page 2 must never be told as a
    // target.
    _snap->Snap(3, false);
    EXPECT_THAT(_told, IsEmpty());
    // After 14 frames the snap is still running, with its end due in the very next one. A change
    // to the snap's duration or to how frames are counted shows up here.
    StepFrames(14);
    EXPECT_THAT(TakeTold(), ElementsAre("target 3", "begin"));
    EXPECT_FALSE(_scroll->Inertia);
    Step();
    EXPECT_THAT(TakeTold(), ElementsAre("end", "at 3", "Page3"));
    StepSeconds(1);
    EXPECT_THAT(_told, IsEmpty());
    EXPECT_NEAR(PageInView(), 3, 1e-4);
    EXPECT_EQ(_snap->GetCenteredObject()->Name, "Page3");
}

// With three pages, index 5 is told as 2, the last page, and the whole run of events still comes,
// yet the content stays at page 0.
TEST_F(PagesTest, AnIndexOutsideThePagesMovesNothing) {
    ShowPages(3);
    JumpTo(5);
    EXPECT_THAT(_told, ElementsAre("target 2", "begin", "end", "at 2", "Page2"));
    EXPECT_EQ(PageInView(), 0);
}

// The drag cuts the snap short, so no "end" follows the first "begin". The target falls back to 0,
// the page nearest to a 12 unit drag, and while the finger is down nothing more happens, however
// long it rests. Letting go starts a second snap, which tells no target because 0 is already set.
TEST_F(PagesTest, ADragStopsASnapAndItsEndSnapsAgain) {
    ShowPages(4);
    _snap->Snap(3, false);
    Press({0, 0});
    MovePointer({-12, 0});
    EXPECT_FALSE(_snap->IsLerping());
    StepSeconds(1);
    EXPECT_THAT(TakeTold(), ElementsAre("target 3", "begin", "target 0"));
    Release();
    StepSeconds(1);
    EXPECT_THAT(_told, ElementsAre("begin", "end", "at 0", "Page0"));
}

TEST_F(PagesTest, ASinglePageStaysInViewAndANewOneIsFoundAtOnce) {
    ShowPages(1, R"("_tryMoveSnapToViewportCenter": true)");
    Drag({0, 0}, {-150, 0}, 4);
    StepSeconds(1);
    EXPECT_NEAR(PageInView(), 0, 1e-4);
    // With one page there is no second neighbour, which is reported as -1 rather than as a valid
    // index.
    EXPECT_EQ(_snap->GetNearestScreens().Second, -1);

    // The inactive page takes up no place, so the new one stands at 1 and not at 2. It is snapped
    // to before any layout has run with it, which is why the snap has to look up the pages afresh.
    AddPage("Hidden").SetActive(false);
    _snap->Snap(&AddPage("New"), true);
    Step();
    EXPECT_EQ(_told.back(), "New");
    EXPECT_NEAR(PageInView(), 1, 1e-4);
}

// Covers both ways in which the page count differs from the number of children: a child that is
// skipped, and a count set by the caller.
TEST_F(PagesTest, PagesCanBeLeftOutOrCountedFromOutside) {
    ShowPages(2, R"("_neglectSomeChildren": true)");
    AddPage("__Shadow");
    _snap->SetScreens();
    EXPECT_EQ(_snap->GetScreensCount(), 2);

    ShowPages(2);
    // Five pages leave four steps between them, so page 3 lies at 3 / 4 = 0.75. There are just two
    // real children, so no object can be told for it and "at 3" stays the last entry.
    _snap->OverrideChildrenCount(5);
    JumpTo(3);
    EXPECT_NEAR(_scroll->NormalizedPosition().X, 0.75, 1e-4);
    EXPECT_EQ(_told.back(), "at 3");
    // 0.375 * 4 = 1.5, halfway between pages 1 and 2.
    _scroll->SetHorizontalNormalizedPosition(0.375);
    EXPECT_EQ(_snap->GetNearestScreens().First, 1);
    EXPECT_EQ(_snap->GetNearestScreens().Second, 2);
}

// Destroys the view from inside its own event. The snap has to stop there: neither an end nor a
// page may be told afterwards.
TEST_F(PagesTest, AListenerMayDestroyThePages) {
    ShowPages(2);
    _owner.Listen(_snap->OnSnapBeginEvent, [this] { _snap->Object().Destroy(); });
    JumpTo(1);
    EXPECT_THAT(_told, ElementsAre("target 1", "begin"));
}

class ListInPagesTest : public ScrollTest {
protected:
    // Two levels: the inner list hands sideways drags to the outer one, and that to the pages.
    SceneObject& _pages = Show(R"({ "name": "Pages", "use": "Widgets/Pages", "size": [400, 400], "children": [
        { "name": "PageRow", "children": [
          { "name": "Outer", "size": [400, 400],
            "ScrollRectEx": { "_content": "Inner", "_parentWithNormalScroll": "Pages", "_parentSnap": "Pages" },
            "children": [
              { "name": "Inner", "size": [400, 400], "ScrollRectEx": { "_content": "Rows", "_parentScroll": "Outer" },
                "children": [{ "name": "Rows", "size": [400, 2000] }] }] },
          { "name": "Other", "size": [400, 400] }] }] })");
    // Both references are looked up in _pages, so they must stay declared below it.
    ScrollRectEx& _inner = *_pages.Find("Inner")->Get<ScrollRectEx>();
    ScrollRect& _paged = *_pages.Get<ScrollRect>();
};

// The sideways part has to be larger than the vertical one to turn the page: 100 against 100 still
// scrolls the list, 100 against 96 does not. The list goes back to its top for each case but the
// pages do not, so the case that turns the page comes last.
TEST_F(ListInPagesTest, SidewaysDragsTurnThePageAndOthersScrollTheList) {
    const struct {
        Vector2 Way;
        bool TurnsPage;
    } cases[] = {{{-40, 100}, false}, {{-100, 100}, false}, {{-100, 96}, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Way.X << ", " << c.Way.Y);
        _inner.SetVerticalNormalizedPosition(1);
        Step();
        Drag({0, 0}, c.Way, 4);
        StepSeconds(1);
        EXPECT_NEAR(_paged.NormalizedPosition().X, c.TurnsPage ? 1 : 0, 1e-4);
        EXPECT_EQ(_inner.NormalizedPosition().Y == 1, c.TurnsPage);
    }
}

TEST_F(ListInPagesTest, ThePagesSettleWhenTheListChangesParentsAndGoesUnderTheFinger) {
    Step();
    Press({150, 0});
    MovePointer({-150, 0}, 30);
    EXPECT_TRUE(_inner.IsBeingDragged());
    // Both changes come in mid-drag. The pages must still learn that the drag is over, or they
    // would stay where the finger left them, 300 units along, instead of settling on the second
    // page.
    _inner.SetParentScroll(nullptr);
    _inner.Object().SetActive(false);
    EXPECT_FALSE(_inner.IsBeingDragged());
    StepSeconds(1);
    EXPECT_NEAR(_paged.NormalizedPosition().X, 1, 1e-4);
}

// 400 of 2,000 units are in view; the rows are 200 high.
class ScrolledListTest : public PagesTest {
protected:
    // The extra fields go in front of "ScrollRectEx", so a non-empty text must end with a comma.
    void ShowList(const std::string& more = "") {
        SceneObject& list = Show(R"({ "size": [400, 400], )" + more + R"(
            "ScrollRectEx": { "_content": "Rows", "_viewport": "View" }, "children": [
              { "name": "View", "size": [400, 400], "children": [
                { "name": "Rows", "size": [400, 0], "anchor": [0.5, 1], "pivot": [0.5, 1],
                  "LayoutGroup": { "_fitsContent": true } }] }] })");
        _list = list.Get<ScrollRectEx>();
        for (int row = 0; row < 10; ++row) _list->Content()->AddChild("Row").Placement.Size = {400, 200};
        Step();
    }
    SceneObject* Row(int index) const { return _list->Content()->Children()[index].get(); }
    float Scrolled() const { return _list->Content()->Placement.Position.Y; }

    Ref<ScrollRectEx> _list;
};

// A pull of 100 tells nothing, while one of 300 tells a start. Going back and pulling again tells
// a second start, but the end waits for the release and comes once.
TEST_F(ScrolledListTest, APullEndsOnlyWhenTheFingerLetsGo) {
    ShowList();
    Note(_list->OnPullStart, "start");
    Note(_list->OnPullEnd, "end");
    Press({0, 150});
    MovePointer({0, 50}, 5);
    StepFrames(2);
    EXPECT_THAT(_told, IsEmpty());
    MovePointer({0, -150}, 5);
    MovePointer({0, 150}, 5);
    MovePointer({0, -150}, 5);
    StepSeconds(0.5);
    EXPECT_THAT(TakeTold(), ElementsAre("start", "start"));
    Release();
    StepSeconds(1);
    EXPECT_THAT(_told, ElementsAre("end"));
}

TEST_F(ScrolledListTest, TheFastSetterKeepsTheGlideAndSkipsWhatIsNoMove) {
    ShowList();
    _list->Inertia = false;
    _owner.Listen(_list->OnValueChanged, [this] { _told.push_back("moved"); });
    _list->Velocity = {0, 500};
    // Position 0 is the bottom, so 0.25 means (1 - 0.25) * 1600 = 1200 units from the top.
    _list->SetNormalizedPositionFast({0, 0.25});
    EXPECT_FLOAT_EQ(Scrolled(), 1200);
    EXPECT_EQ(_list->Velocity.Y, 500);
    Step();
    // The difference of 0.000004 is under 0.01 units of travel, too little to count as a move, so
    // "moved" is told once in all.
    _list->SetNormalizedPositionOptimized(0.250004f, ScrollAxis::Vertical);
    Step();
    EXPECT_THAT(_told, ElementsAre("moved"));
}

TEST_F(ScrolledListTest, CentresARowAsFarAsTheEndsAllowEvenAtScaleZero) {
    ShowList();
    _list->Object().Placement.Scale = {0, 0};
    // Row 4 has its middle at 900, and 900 less half the view is 700. Asking again from there must
    // give the same answer. Row 0 would need -100 and row 9 would need 1700, so they stop at the
    // ends, 0 and 1600.
    for (const auto& [row, scrolled] : {std::pair{4, 700.0f}, {4, 700.0f}, {0, 0.0f}, {9, 1600.0f}}) {
        _list->SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(_list, Row(row)));
        EXPECT_NEAR(Scrolled(), scrolled, 0.01) << row;
    }
    Row(0)->Placement.Position.X = 50;
    EXPECT_EQ(ScrollTools::GetHorizontalCenter(_list, Row(0)), 0);
}

TEST_F(ScrollTest, BoundsAreTakenOverIntoAnotherBranch) {
    SceneObject& source = Show(R"({ "size": [40, 20], "position": [100, 0] })");
    SceneObject& target = Show(R"({ "position": [20, 10], "scale": [2, 2] })");
    // The source spans 80 to 120 by -10 to 10. Less the target's position and divided by its
    // scale, the left edge is (80 - 20) / 2 = 30 and the top (10 - 10) / 2 = 0.
    EXPECT_EQ(ScrollTools::TransformBoundsTo(&source, &target), (Rect{{30, -10}, {50, 0}}));
}

TEST_F(ScrolledListTest, VerticalPagesCountFromTheTopAndThoseNearAnEndMoveThere) {
    ShowList(R"("ScrollRectSnap": { "_snapHorizontally": false, "_tryMoveSnapToViewportCenter": true },)");
    _snap = _list->Object().Get<ScrollRectSnap>();
    Row(0)->Placement.Size.Y = 100;
    // The shorter first row makes the content 1900 high, with 1500 to travel. Row 3 starts at 100
    // + 200 + 200 = 500 and the list stops there. Row 1 starts at 100, close enough to the top to
    // go to 0, and row 9 at 1700 is past the end.
    for (const auto& [page, scrolled] : {std::pair{3, 500.0f}, {1, 0.0f}, {9, 1500.0f}}) {
        JumpTo(page);
        EXPECT_NEAR(Scrolled(), scrolled, 0.01) << page;
    }
}

// Half of the 1600 units is 800, and the wheel then adds 100 with no snap pulling the list back. A
// drag starts no snap either and leaves the target at -1, meaning none.
TEST_F(ScrolledListTest, ASnapThatLeavesDragsAloneStillMovesToAPosition) {
    ShowList(R"("ScrollRectSnap": { "_useDrag": false },)");
    _snap = _list->Object().Get<ScrollRectSnap>();
    _snap->SnapVertical(0.5, false);
    StepSeconds(0.5);
    EXPECT_NEAR(Scrolled(), 800, 0.01);
    TurnWheel({0, 0}, {0, -1});
    EXPECT_NEAR(Scrolled(), 900, 0.01);
    Drag({0, 0}, {0, 100});
    EXPECT_FALSE(_snap->IsLerping());
    EXPECT_EQ(_snap->CurrentTarget(), -1);
}

}  // namespace
}  // namespace Tessane
