#include "engine/input/ScrollRect.h"

#include "engine/canvas/Graphic.h"
#include "engine/input/Button.h"
#include "engine/scene/Time.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

// 400 of the content's 2,400 units are in view. Nothing but the row can be seen.
class ScrollRectTest : public EngineTest {
protected:
    ScrollRectTest() {
        _owner.Listen(_scroll.OnValueChanged, [this](Vector2 position) { _told.push_back(position.Y); });
        Time::SetScale(0);
        Step();
    }
    float Scrolled() const { return _content.Placement.Position.Y; }
    void ExpectRest() {
        _told.clear();
        StepFrames(10);
        EXPECT_THAT(_told, testing::IsEmpty());
        EXPECT_EQ(_scroll.Velocity, Vector2{});
    }

    SceneObject& _list = Show(R"({
        "name": "List", "size": [400, 600], "ScrollRect": { "_content": "Content", "_viewport": "View" }, "children": [
          { "name": "View", "size": [400, 400], "children": [
            { "name": "Content", "size": [400, 2400], "anchor": [0.5, 1], "pivot": [0.5, 1], "children": [
              { "name": "Row", "size": [100, 400], "anchor": [0, 1], "pivot": [0, 1], "Graphic": {}, "Button": {} }] }] }] })");
    ScrollRect& _scroll = *_list.Get<ScrollRect>();
    SceneObject& _content = *_scroll.Content();
    std::vector<float> _told;
};

TEST_F(ScrollRectTest, FollowsTheFingerThenGlidesToRest) {
    EXPECT_THAT(_told, testing::IsEmpty());
    Press({0, -100});
    MovePointer({50, 100}, 10);
    EXPECT_EQ(_content.Placement.Position, (Vector2{0, 200}));
    EXPECT_NEAR(_scroll.Velocity.Y, 1200, 30);
    EXPECT_FLOAT_EQ(_told.back(), 0.9f);
    Release();
    StepSeconds(3);
    EXPECT_NEAR(Scrolled(), 700, 50);
    ExpectRest();
}

TEST_F(ScrollRectTest, TellsWhatIsHiddenAndWhereARowLiesEvenAtScaleZero) {
    _list.Placement.Scale = {0, 0};
    _content.Placement.Size.X = 300;
    EXPECT_EQ(_scroll.HiddenSize(), (Vector2{0, 2000}));
    EXPECT_EQ(BoundsIn(_scroll.View(), *_list.Find("Row")), (Rect{{-150, -200}, {-50, 200}}));
}

TEST_F(ScrollRectTest, DoesNotGlideWithoutInertiaAfterAHaltOrUnderAFinger) {
    Press({0, -100});
    MovePointer({0, 100}, 10);
    StepSeconds(0.2);
    Release();
    ExpectRest();

    Drag({0, -100}, {0, 100});
    Press({0, 0});
    ExpectRest();
    Release();

    _scroll.Inertia = false;
    Drag({0, -100}, {0, 100});
    ExpectRest();
}

TEST_F(ScrollRectTest, ResistsPastAnEndAndSpringsBack) {
    Press({0, 150});
    MovePointer({0, -150}, 10);
    EXPECT_THAT(-Scrolled(), testing::AllOf(testing::Gt(120), testing::Lt(200)));
    EXPECT_GT(_told.back(), 1);
    MovePointer({0, 170}, 7);
    EXPECT_NEAR(Scrolled(), 20, 0.1) << "the same spot is under the finger again";
    MovePointer({0, -150}, 10);
    Release();
    StepSeconds(1);
    EXPECT_NEAR(Scrolled(), 0, 0.01);
    ExpectRest();

    _scroll.Velocity = {0, 9000};
    StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 2000, 0.01);
    ExpectRest();
}

TEST_F(ScrollRectTest, ContentThatFitsCanBePulledAndRestsAtTheSideOfItsPivot) {
    _content.Placement.Size.Y = 300;
    for (const float way : {-150, 150}) {
        Press({0, 0});
        MovePointer({0, way}, 3);
        EXPECT_NEAR(Scrolled(), way * 0.6f, 10);
        Release();
        Step();
        EXPECT_NE(Scrolled(), 0);
        StepSeconds(1);
        EXPECT_NEAR(Scrolled(), 0, 0.01);
    }
    _scroll.SetVerticalNormalizedPosition(1);
    EXPECT_NEAR(Scrolled(), 0, 0.01);
    EXPECT_EQ(_scroll.NormalizedPosition(), Vector2{});

    _content.Placement.Pivot.Y = 0;
    Step();
    EXPECT_EQ(_content.WorldBounds().Min.Y, -200);
    ExpectRest();
}

TEST_F(ScrollRectTest, CodeSetsThePositionOfContentThatHasJustGrown) {
    SceneObject& chat = Show(R"({
        "size": [400, 400], "scale": [0, 0], "ScrollRect": { "_content": "Lines" }, "children": [
          { "name": "Lines", "size": [400, 0], "anchor": [0.5, 1], "pivot": [0.5, 1],
            "LayoutGroup": { "_direction": "Vertical", "_fitsContent": true } }] })");
    ScrollRect& scroll = *chat.Get<ScrollRect>();
    _owner.Listen(scroll.OnValueChanged, [this](Vector2 position) { _told.push_back(position.Y); });
    for (int line = 0; line < 10; ++line) scroll.Content()->AddChild("Line").Placement.Size = {400, 100};
    scroll.Velocity = {0, 500};
    scroll.SetVerticalNormalizedPosition(0.25f);
    EXPECT_EQ(scroll.Content()->Placement.Position.Y, 450);
    EXPECT_EQ(scroll.ContentBounds().Size().Y - scroll.ViewBounds().Size().Y, 600);
    StepFrames(3);
    EXPECT_THAT(_told, testing::ElementsAre(0.25f));
}

TEST_F(ScrollRectTest, TheWheelStopsAtTheEnds) {
    TurnWheel({-150, 0}, {0, -3});
    EXPECT_EQ(Scrolled(), 300);
    TurnWheel({0, 0}, {0, 5});
    EXPECT_EQ(Scrolled(), 0);

    _content.Placement.Size.X = 1000;
    _scroll.Horizontal = true;
    _scroll.Vertical = false;
    TurnWheel({0, 0}, {0, -1});
    EXPECT_EQ(_content.Placement.Position, (Vector2{-100, 0}));
}

TEST_F(ScrollRectTest, ARowIsClickedOnlyWhereItIsSeenAndWhenItIsNotDragged) {
    int clicks = 0;
    _owner.Listen(_list.GetBelow<Button>()->OnClick, [&] { ++clicks; });
    _scroll.Inertia = false;
    Drag({-150, 0}, {-150, 100});
    _scroll.SetEnabled(false);
    Tap({-150, 250});
    EXPECT_EQ(clicks, 0);
    Tap({-150, 150});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollRectTest, IsNotStuckWhenItWasSwitchedOffInAPull) {
    Press({0, 150});
    MovePointer({0, -150}, 3);
    _list.SetActive(false);
    _list.SetActive(true);
    MovePointer({0, -200}, 60);
    EXPECT_NEAR(Scrolled(), 0, 0.01);
}

}  // namespace
}  // namespace Engine
