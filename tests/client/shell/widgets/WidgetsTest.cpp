/*
 * Tests small helpers that widgets share, on scenes built from JSON or on plain objects: throttled
 * and delayed calls, countdown thresholds, touch sparks, sizes that follow the screen, and drawing
 * through a mask or a camera. The fixture's Telling makes callbacks that note a text, and Told
 * hands over the notes and empties the list, so a test reads only what was noted since it last
 * asked. Drawing is checked by the colour of single pixels.
 */
#include "client/hero/figure/RendererExtensions.h"
#include "client/shell/widgets/AnimatorEventHelper.h"
#include "client/shell/widgets/EventThrottler.h"
#include "client/shell/widgets/ExecuteOnEnable.h"
#include "client/shell/widgets/RenderTextureProvider.h"
#include "client/shell/widgets/SpriteCache.h"
#include "client/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "client/shell/widgets/TweenScreenPositioner.h"
#include "engine/canvas/Camera.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/motion/TweenAnimation.h"
#include "engine/text/Label.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr Pixel Black{0, 0, 0, 255}, Red{255, 0, 0, 255}, Blue{0, 0, 255, 255};

class SharedWidgetsTest : public FrameworkTest {
protected:
    SharedWidgetsTest() { Step(); }
    Callback<> Telling(std::string text) {
        return _owner.Late([this, text] { _told.push_back(text); });
    }
    std::vector<std::string> Told() { return std::exchange(_told, {}); }

    std::vector<std::string> _told;
};

TEST_F(SharedWidgetsTest, AThrottlerRunsTheLastRequestOfEachFrameAndTypeAndEndsWithItsOwner) {
    std::optional<EventThrottler> throttler(std::in_place);
    for (const char* name : {"a", "b", "c"}) throttler->OncePerFrame<int>(Telling(name));
    throttler->OncePerFrame<float>(Telling("other"));
    EXPECT_THAT(Told(), IsEmpty());
    Step();
    EXPECT_THAT(Told(), ElementsAre("c", "other"));
    throttler->OncePerFrame<int>(Telling("next"));
    StepFrames(2);
    EXPECT_THAT(Told(), ElementsAre("next"));

    // This request is still waiting when its throttler goes, and must go with it. The optional
    // lets the test end the throttler early.
    throttler->OncePerFrame<int>(Telling("orphan"));
    throttler.reset();
    StepFrames(2);
    EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(SharedWidgetsTest, ThresholdsAreCalledOnceAndOnlyForTheirOwnCountdown) {
    const auto timer = Show(R"({"TimerWithThresholdsBehaviour": {}})").Get<TimerWithThresholdsBehaviour>();
    std::int64_t now = 0;
    const auto clock = [&] { return now; };
    timer->SetTimer(clock, 20);
    // With 20 s left, 30 and 20 are already reached and are called at once, while 11, 10 and 5
    // wait.
    for (const int seconds : {30, 20, 11, 10, 5}) timer->AddThreshold(seconds, Telling(std::to_string(seconds)));
    EXPECT_THAT(Told(), ElementsAre("30", "20"));
    // The clock moves only when now is set, not with the frames. Now 10 s are left, which reaches
    // 11 and 10 but not 5.
    now = 10;
    StepSeconds(3);
    EXPECT_THAT(Told(), ElementsAre("10", "11"));
    // With 2 s left the former 5 would be due, but a new countdown must not call the thresholds of
    // the old one.
    timer->SetTimer(clock, now + 2);
    StepSeconds(2);
    EXPECT_THAT(Told(), IsEmpty());
    timer->StopAndHideTimer();
}

TEST_F(SharedWidgetsTest, TheCacheKeepsNoSpriteAlive) {
    SpriteCache cache;
    Sprite sprite = MakeSprite(Pixels(1, 1));
    cache.Add("a", sprite);
    cache.Add("", sprite);
    EXPECT_EQ(cache.TryGet("a"), sprite);
    EXPECT_FALSE(cache.TryGet(""));
    // This was the last owner, so the cache's entry must now count as missing.
    sprite.reset();
    EXPECT_FALSE(cache.TryGet("a"));
}

TEST_F(SharedWidgetsTest, DotsCountToThreeAndBeginAgain) {
    // At 60 frames a second thirty frames are slightly longer than 0.49 s, so each look comes just
    // after a change.
    const auto label = Show(R"({"Label": {}, "DotDotDot": {"_delaySec": 0.49}})").Get<Label>();
    for (const char* dots : {".", "..", "...", "."}) {
        EXPECT_EQ(label->Text(), dots);
        StepFrames(30);
    }
}

TEST_F(SharedWidgetsTest, SparksStayWhereTheTouchBegan) {
    SceneObject& sparks = Show(R"({"use": "Widgets/TouchEffect"})");
    Press({100, 50});
    MovePointer({0, 0}, 3);
    EXPECT_LT((sparks.WorldPosition() - Vector2{100, 50}).Length(), 0.01f);
    Release();
    Tap(Vector2{-100, 0});
    EXPECT_LT((sparks.WorldPosition() - Vector2{-100, 0}).Length(), 0.01f);
    EXPECT_EQ(sparks.Get<ParticleSystem>()->ParticleCount(), 10);
    // Game time stands still at a scale of 0, yet the sparks must still go out, so they cannot
    // depend on scaled time.
    Time::SetScale(0);  // as while the tutorial explains a roll
    StepSeconds(0.5);
    EXPECT_EQ(sparks.Get<ParticleSystem>()->ParticleCount(), 0);
}

TEST_F(SharedWidgetsTest, EachFurtherLayerMovesFaster) {
    SceneObject& screen = Show(R"({"ParallaxBehaviour": {"_root": "Rows", "_objects": ["Far", "Near"]}, "children": [
        {"name": "Rows", "position": [0, 100]}, {"name": "Far", "position": [8, 0], "ParallaxObject": {"_multiplier": 0.5}},
        {"name": "Near", "ParallaxObject": {"_multiplier": 0.5}}]})");
    // Rows stands 100 up and the layers move the other way. Near has the same multiplier as Far
    // but comes second in the list and moves twice as far, by -100 against -50.
    EXPECT_EQ(screen.Find("Far")->Placement.Position, (Vector2{8, -50}));
    EXPECT_EQ(screen.Find("Near")->Placement.Position, (Vector2{0, -100}));
}

TEST_F(SharedWidgetsTest, DelayedCallsAndRelays) {
    SceneObject& hint =
        Show(R"({"ExecuteOnEnable": {"_framesDelay": 2}, "HideWithDelay": {"_delayMilliseconds": 500}})");
    StepSeconds(0.4);
    EXPECT_TRUE(hint.IsActive());
    StepSeconds(0.2);
    EXPECT_FALSE(hint.IsActive());

    hint.Get<ExecuteOnEnable>()->Setup(Telling("former"));
    hint.SetActive(true);
    // The second Setup replaces the first before the delay of two frames is over, and the pending
    // call must survive the object being switched off.
    hint.Get<ExecuteOnEnable>()->Setup(Telling("latest"));
    hint.SetActive(false);
    StepFrames(3);
    EXPECT_THAT(Told(), ElementsAre("latest"));

    SceneObject& card =
        Show(R"({"name": "Card", "position": [8, 16], "RectTransformPositioner": {"_rectTransform": "Card"},
        "AnimatorMultiEventsHelper": {"_events": [{"Key": "out", "Event": "SetOutsideOfRightScreenBorder"},
            {"Key": "shrink", "Event": "SetScaleToZero"}, {"Key": "out", "Event": "SetOutsideOfLeftScreenBorder"}]}})");
    // The key "out" is listed twice, and the card ends where the later entry puts it, 640 to the
    // left. The entry between them has another key, so the scale stays 1.
    card.Get<AnimatorMultiEventsHelper>()->InvokeEvent("out");
    EXPECT_EQ(card.Placement.Position, (Vector2{-640, 16}));
    EXPECT_EQ(card.Placement.Scale, (Vector2{1, 1}));
}

TEST_F(SharedWidgetsTest, SizesFollowTheScreen) {
    SceneObject& page = Show(R"({"name": "Page", "size": [100, 400], "scale": [0.5, 0.5],
        "Camera": {}, "CameraScaler": {"_size": 100, "_inverse": true},
        "LayoutElement": {}, "PreferredHeightAsScreen": {"_parent": "Page", "_ratio": 0.5, "_minHeight": 240},
        "TweenAnimation": {"_motion": {"_property": "position", "_to": [0, 0], "_seconds": 0.1}},
        "TweenScreenPositioner": {"_animation": "Page"}})");
    EXPECT_EQ(page.Get<Camera>()->OrthographicSize, 150);
    // Half of Page's height of 400 is 200, less than _minHeight, so the 240 decides.
    EXPECT_EQ(page.Get<LayoutElement>()->Preferred.Y, 240);
    page.Get<TweenScreenPositioner>()->SetEndValueOnBottom();
    page.Get<TweenAnimation>()->Restart();
    StepSeconds(0.2);
    EXPECT_EQ(page.Placement.Position, (Vector2{0, -1136}));
}

TEST_F(SharedWidgetsTest, ACutoutLeavesOutItsMask) {
    Show(
        R"({"position": [50, 50], "size": [100, 100], "children": [{"size": [400, 400], "CutoutImage": {"_color": "#ff0000"}}]})");
    // The parent covers 0 to 100 on both axes and is the hole, while the image reaches from -150
    // to 250. The points at -4 and 104 lie just outside the hole.
    const Pixels picture = TakePicture("cutout");
    EXPECT_EQ(PixelAt(picture, {50, 50}), Black);
    for (const Vector2 point : {Vector2{-4, 50}, {104, 50}, {50, -4}, {50, 104}, {-100, -100}})
        EXPECT_EQ(PixelAt(picture, point), Red);
}

TEST_F(SharedWidgetsTest, WhatACameraSeesIsShownInTheImageAndNowhereElse) {
    SceneObject& stage =
        Show(R"({"RenderTextureProvider": {"_cameras": ["Eye"], "_image": "Picture", "_size": "HalfScreen"},
        "children": [
          {"name": "Picture", "position": [-160, 0], "size": [320, 568], "RawImage": {}},
          {"name": "Eye", "position": [200, 300], "Camera": {"_size": 142, "_background": "#0000ff"}, "children": [
            {"name": "Hero", "position": [0, 50], "size": [20, 20], "Image": {"_color": "#ff0000"}}]}]})");
    const Pixels picture = TakePicture("render-texture");
    // The camera sees 2 * 142 = 284 units in a picture 568 high, so Hero, 50 above the camera,
    // appears 100 above the picture's centre and 40 wide. A point 16 off its middle is red only at
    // that size.
    EXPECT_EQ(PixelAt(picture, {-160 + 16, 100 + 16}), Red);  // twice as large
    EXPECT_EQ(PixelAt(picture, {-160, 0}), Blue);
    // Hero itself stands here in the world, but only the camera's picture may show it.
    EXPECT_EQ(PixelAt(picture, {200, 350}), Black);

    const auto camera = stage.GetBelow<Camera>();
    const auto hero = stage.Find("Hero");
    EXPECT_TRUE(RendererExtensions::IsVisibleFrom(*hero->Get<Graphic>(), *camera));
    // The camera sees 80 units to either side, half of 320 / 2, and Hero now spans 90 to 110.
    hero->Placement.Position.X = 100;
    EXPECT_FALSE(RendererExtensions::IsVisibleFrom(*hero->Get<Graphic>(), *camera));

    // Held weakly, so the test does not keep the texture alive and expired() proves that the
    // provider let it go.
    const std::weak_ptr<const Picture> texture = camera->Target;
    stage.Get<RenderTextureProvider>()->SetEnabled(false);
    EXPECT_TRUE(texture.expired());
    EXPECT_FALSE(camera->IsEnabled());
}

}  // namespace
}  // namespace Velmora
