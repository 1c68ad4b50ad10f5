/*
 * Drives the framework's widgets by taps, presses and frames, and its texture helpers by tables of
 * worked sizes. The widget tests show a small template, let the engine step, act on the widget and
 * read its state; clicks wired in a template are counted by a component registered here. The
 * texture tests need no screen and call plain functions on pixels and descriptions.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "engine/scene/Time.h"
#include "framework/ui/scroll/Positioning.h"
#include "framework/ui/widgets/ExecuteWhenHolding.h"
#include "framework/ui/widgets/TessaneButton.h"
#include "framework/ui/widgets/Texture2DExtensions.h"
#include "framework/ui/widgets/TextureScaler.h"
#include "tests/support/framework/FrameworkTest.h"

#include <set>

namespace Tessane {
namespace {

class WiredCounter : public Component {
public:
    void Count() { ++Calls; }
    int Calls = 0;
};
// Makes Count callable by name, which is how Button.Count and Area.Count in the templates reach
// this component.
const Registered<WiredCounter> registered{{"Count", &WiredCounter::Count}};

using WidgetsTest = FrameworkTest;

TEST_F(WidgetsTest, TheOnlyClickedActionReplacesListenersButNotTheWiring) {
    SceneObject& object = Show(R"({ "use": "Widgets/Button", "Canvas": {}, "WiredCounter": {},
                                    "TessaneButton": { "_onClick": "Button.Count" } })");
    const Ref<TessaneButton> button = object.Get<TessaneButton>();
    std::string heard;
    _owner.Listen(button->OnClick, [&] { heard += "listener "; });
    button->SetOnlyClickedAction(_owner.Late([&] { heard += "first "; }));
    // The action replaces itself while it runs. The new one waits for the next tap: had it run in
    // the same tap, third would be heard twice.
    button->SetOnlyClickedAction(_owner.Late([&] {
        heard += "second ";
        button->SetOnlyClickedAction(_owner.Late([&] { heard += "third"; }));
    }));
    Step();
    Tap(object);
    object.SetActive(false);
    object.SetActive(true);
    Step();
    Tap(object);
    EXPECT_EQ(heard, "second third");
    EXPECT_EQ(object.Get<WiredCounter>()->Calls, 2);
}

TEST_F(WidgetsTest, APressedLookEndsWhenAGroupAroundItChanges) {
    SceneObject& screen = Show(R"({ "Canvas": {}, "CanvasGroup": {}, "children": [ { "use": "Widgets/Button" } ] })");
    const Ref<TessaneButton> button = screen.GetBelow<TessaneButton>();
    Step();
    Press({});
    ASSERT_EQ(button->CurrentLook(), Button::Look::Pressed);
    // The change of alpha ends the pressed look at once, before a frame passes, and the press that
    // is still held does not bring it back.
    screen.Get<CanvasGroup>()->SetAlpha(0.5f);
    EXPECT_EQ(button->CurrentLook(), Button::Look::Normal);
    Step();
    EXPECT_NE(button->CurrentLook(), Button::Look::Pressed);
    screen.Get<CanvasGroup>()->SetInteractable(false);
    EXPECT_EQ(button->CurrentLook(), Button::Look::Disabled);
}

TEST_F(WidgetsTest, CloseWithDelayCountsOnItsClockFromEachSwitchingOn) {
    SceneObject& game = Show(R"({ "CloseWithDelay": { "_delaySeconds": 0.5 } })");
    SceneObject& real = Show(R"({ "CloseWithDelay": { "_delaySeconds": 0.5, "_useUnscaledTime": true } })");
    Time::SetScale(0);
    // A frame is a sixtieth of a second, so 0.5 seconds are 30 frames: 29 leave the object on and
    // one more closes it. The second round shows that the count begins anew.
    for (int round = 0; round < 2; ++round) {
        real.SetActive(true);
        StepFrames(29);
        EXPECT_TRUE(real.IsActive());
        Step();
        EXPECT_FALSE(real.IsActive());
    }
    EXPECT_TRUE(game.IsActive());
    Time::SetScale(1);
    StepFrames(30);
    EXPECT_FALSE(game.IsActive());
}

TEST_F(WidgetsTest, OnlyAPressThatLastsExecutes) {
    SceneObject& area = Show(R"({ "name": "Area", "size": [100, 100], "Canvas": {}, "EmptyGraphic": {},
                                  "WiredCounter": {}, "ExecuteWhenHolding": { "_onExecute": "Area.Count" } })");
    const int& calls = area.Get<WiredCounter>()->Calls;
    Step();
    Press({});
    StepSeconds(0.9);
    Release();
    StepSeconds(1);
    EXPECT_EQ(calls, 0);

    Press({});
    // Disabling the component in the middle of a press ends that hold, so two more seconds execute
    // nothing.
    area.Get<ExecuteWhenHolding>()->SetEnabled(false);
    StepSeconds(2);
    Release();
    EXPECT_EQ(calls, 0);

    area.Get<ExecuteWhenHolding>()->SetEnabled(true);
    Press({});
    StepSeconds(3);
    EXPECT_EQ(calls, 1);
}

TEST_F(WidgetsTest, RandomizedAnimationsBeginAtDifferentMoments) {
    std::set<float> rotations;
    for (int copy = 0; copy < 8; ++copy) {
        SceneObject& object = Show(R"({ "AnimatorRandomizer": { "_randomTimeSeconds": 5 }, "Animator": { "_clips": {
            "_loops": true,
            "_motions": { "_property": "rotation", "_from": 0, "_to": 100, "_seconds": 10, "_ease": "Linear" } } } })");
        // The motion turns by 10 a second, so a start at most 5 seconds in gives at most 50.
        EXPECT_LE(object.Placement.Rotation, 50);
        rotations.insert(object.Placement.Rotation);
    }
    EXPECT_GT(rotations.size(), 4u);
}

TEST_F(WidgetsTest, CentringMovesOneAxisAsFarAsTheEndsAllow) {
    SceneObject& view = Show(R"({ "size": [200, 200], "ScrollRect": { "_content": "Content", "_horizontal": true },
        "children": [ { "name": "Content", "size": [1000, 1000], "children": [
            { "name": "Target", "position": [480, -200], "size": [40, 40] } ] } ] })");
    const Ref<SceneObject> target = view.Find("Target");
    // The content is 800 larger than the view and can move 400 either way from the middle.
    // Vertically the target needs 200 and gets it; horizontally it needs 480 and gets 400, which
    // leaves it at 80.
    Positioning::ScrollToCenterTarget(view.Get<ScrollRect>(), target, ScrollAxis::Vertical);
    EXPECT_NEAR(target->WorldPosition().X, 480, 0.01);
    EXPECT_NEAR(target->WorldPosition().Y, 0, 0.01);
    Positioning::ScrollToCenterTarget(view.Get<ScrollRect>(), target, ScrollAxis::Horizontal);
    EXPECT_NEAR(target->WorldPosition().X, 80, 0.01);
    EXPECT_NEAR(target->WorldPosition().Y, 0, 0.01);
}

TEST(TextureMemoryTest, FollowsFormatSizeAndLevels) {
    using enum TextureFormat;
    // DXT1 is counted by its bits, 25 pixels of 4 bits giving 12 whole bytes, while BC7 is counted
    // by blocks, 2 by 2 of 16 bytes giving 64. The nine levels of the first case add up to 87381
    // pixels of 4 bytes. RGB24 counts as 4 bytes a pixel, and the last case needs more than 32
    // bits.
    const struct {
        TextureDescription Texture;
        std::int64_t Bytes;
    } cases[] = {{{256, 256, RGBA32, 9}, 349524},
                 {{10, 10, RGB24}, 400},
                 {{10, 10, R8}, 100},
                 {{10, 10, RGB565}, 200},
                 {{5, 5, DXT1}, 12},
                 {{5, 5, ETC2_RGBA8}, 25},
                 {{5, 5, PVRTC_RGB2, 3}, 7},
                 {{10, 10, RGFloat}, 800},
                 {{5, 4, BC4}, 16},
                 {{5, 5, BC7}, 64},
                 {{100, 100, ASTC_6x6}, 4624},
                 {{16384, 16384, RGBAFloat}, 1LL << 32}};
    for (const auto& c : cases) EXPECT_EQ(Texture2DExtensions::GetMemoryUsageBytes(c.Texture), c.Bytes);
    EXPECT_EQ(Texture2DExtensions::GetMemoryUsageBytes(MakeSprite(Pixels(3, 5))), 60);
    EXPECT_EQ(Texture2DExtensions::GetMemoryUsageBytes(Sprite{}), 0);
}

TEST(TextureScalerTest, PicksTheSamePixelsWithAndWithoutThreads) {
    using TextureScaler::EnableThreads;
    // A pixel's colour is its own place, so the result shows where it was taken from.
    Pixels source(5, 3);
    for (std::uint8_t y = 0; y < 3; ++y)
        for (std::uint8_t x = 0; x < 5; ++x) source.At(x, y) = {x, y, 0, 255};
    // Place i comes from i times the old size over the new size, rounded down: for 3 columns out
    // of 5 that is 0, 1.67 and 3.33, hence 0, 1 and 3.
    const struct {
        std::vector<std::uint8_t> Columns, Rows;
    } cases[] = {{{0, 1, 3}, {0, 1}}, {{0}, {0}}, {{0, 0, 1, 2, 2, 3, 4}, {0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2}}};

    for (const auto& c : cases) {
        std::vector<Pixel> expected;
        for (const auto y : c.Rows)
            for (const auto x : c.Columns) expected.push_back({x, y, 0, 255});
        for (const auto threads : {EnableThreads::No, EnableThreads::Yes}) {
            Pixels scaled = source;
            TextureScaler::Point(scaled, static_cast<int>(c.Columns.size()), static_cast<int>(c.Rows.size()), threads);
            EXPECT_EQ(scaled.Width, std::ssize(c.Columns));
            EXPECT_TRUE(scaled.Data == expected) << c.Columns.size() << " x " << c.Rows.size();
        }
    }
    Pixels empty;
    // An empty picture has no pixel to take and stays empty even when 4 by 4 is asked.
    TextureScaler::Point(empty, 4, 4);
    EXPECT_EQ(empty.Width, 0);
}

}  // namespace
}  // namespace Tessane
