/*
 * Drives the progress bars and their easing from outside and reads the result off the scene: the
 * width of Fill and whether Full is active. The fixture builds its bars from JSON. A typical test
 * sets a start value without animation, starts an animation, steps the frames and then compares
 * the width with the value.
 */
#include "engine/scene/Time.h"
#include "framework/ui/bars/DynamicProgressBarWithThresholds.h"
#include "framework/ui/bars/TweenEasing.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

class BarsTest : public FrameworkTest {
protected:
    DynamicProgressBar& Bar() {
        return *Show(R"({ "use": "Widgets/Bar", "size": [100, 8] })").Get<DynamicProgressBar>();
    }
    DynamicProgressBarWithThresholds& Segments(bool isFullOnMax) {
        return *Show(R"({ "size": [100, 8], "children": [{ "name": "Fill", "anchor": [0, 0] }],
                          "DynamicProgressBarWithThresholds": { "_foregroundTransform": "Fill",
                                                                "_setBarToFullOnMaxValue": )" +
                     std::string(isFullOnMax ? "true" : "false") + "} }")
                    .Get<DynamicProgressBarWithThresholds>();
    }
    // Bar and Segments make bars 100 wide, so the width of Fill is also the percentage.
    static float Percent(const ProgressBar& bar) { return bar.Object().Find("Fill")->LocalRect().Size().X; }
    // Just for bars made from Widgets/Bar; those of Segments have no child but Fill.
    static bool LooksFull(const ProgressBar& bar) { return bar.Object().Find("Full")->IsActive(); }
    // The callback holds the counter by reference, so the counter must live as long as the
    // callback can still run.
    Callback<> Count(int& calls) {
        return _owner.Late([&calls] { ++calls; });
    }
};

TEST(TweenEasing, TakesItsRateOrItsCurve) {
    // The rate works as its inverse here: 0.5 to the power of 1 / 0.8 = 1.25 is 0.4204.
    EXPECT_NEAR(TweenEasing::CreateSimple(EasingType::EaseOut, 0.8f).EasedValue(0.5f), 0.4204, 1e-4);
    EXPECT_EQ(TweenEasing::CreateSimple(EasingType::AnimationCurve, 1).EasedValue(0.25f), 0.25f);
    // 3 * 0.25² - 2 * 0.25³ = 0.1875 - 0.03125 = 0.15625.
    EXPECT_EQ(TweenEasing::CreateFromCurve(Curve::EaseInOut()).EasedValue(0.25f), 0.15625f);
}

TEST_F(BarsTest, APlainBarClampsAndKeepsAValueFromBeforeWaking) {
    SceneObject& panel = Show(R"({ "children": [{ "name": "Bar", "active": false, "size": [100, 8],
        "ProgressBar": { "_foregroundTransform": "Fill", "_initialValue": 0.75 },
        "children": [{ "name": "Fill", "anchor": [0, 0], "size": [9, 9], "position": [3, 3] }] },
      { "name": "Untouched", "use": "Widgets/Bar", "DynamicProgressBar": { "_initialValue": 0.75 } }] })");
    EXPECT_EQ(panel.Find("Untouched")->Get<ProgressBar>()->Value(), 0.75f);

    ProgressBar& bar = *panel.GetBelow<ProgressBar>();
    // The bar has not woken yet. This value must outlast waking and win over _initialValue, so the
    // fill is 25 and not 75.
    bar.SetValue(0.25f);
    bar.Object().SetActive(true);
    EXPECT_EQ(Percent(bar), 25);
    for (const auto& [value, percent] : {std::pair{1.7f, 100}, {-0.5f, 0}, {0.5f, 50}, {NAN, 0}}) {
        bar.SetValue(value);
        EXPECT_EQ(Percent(bar), percent) << value;
    }

    Ref<ProgressBar>()->SetValue(1);
    panel.Find("Fill")->Destroy();
    bar.SetValue(1);
    // Exactly one problem is expected, and the value is still kept although there is no fill left
    // to show it.
    EXPECT_THAT(Problems(), testing::ElementsAre(testing::HasSubstr("_foregroundTransform is null")));
    EXPECT_EQ(bar.Value(), 1);
}

TEST_F(BarsTest, AMovingBarLooksFullFromTheMomentItPassesOne) {
    DynamicProgressBar& bar = Bar();
    int ends = 0, stepsBelow = 0, stepsAbove = 0;
    bar.SetupValue(0.8f, false);
    bar.SetupValue(1.2f, true, _owner.Late([&] { ++(bar.CurrentValue < 1 ? stepsBelow : stepsAbove); }), Count(ends),
                   0.5f);
    for (int frame = 0; frame < 40; ++frame) {
        Step();
        EXPECT_EQ(LooksFull(bar), bar.CurrentValue >= 1);
        EXPECT_FLOAT_EQ(Percent(bar), std::min(bar.CurrentValue, 1.0f) * 100);
    }
    // The way from 0.8 to 1.2 crosses 1 in its middle. Without enough steps on both sides, the
    // loop would have tested one look only.
    EXPECT_GT(std::min(stepsBelow, stepsAbove), 5);
    EXPECT_EQ(bar.CurrentValue, 1.2f);
    EXPECT_EQ(ends, 1);

    // The bar already stands at 1.2, so the end action runs at once, with no frame in between.
    bar.SetupValue(1.2f, true, {}, Count(ends));
    EXPECT_EQ(ends, 2);
    // With two values the first is the start, shown before any step: the fill is 25 at once, and
    // Full goes off.
    bar.SetupValue(0.25f, 0.5f, true);
    EXPECT_EQ(Percent(bar), 25);
    EXPECT_FALSE(LooksFull(bar));
}

TEST_F(BarsTest, ANewValueEndsTheAnimationWithoutItsEndAction) {
    // The first three cases bring a new value, 0.25, and must end there. The last one jumps to the
    // value already aimed at, 0.75.
    const struct {
        void (*Interrupt)(DynamicProgressBar&);
        float Expected;
    } cases[] = {{[](auto& bar) { bar.SetupValue(0.25f, false); }, 25},
                 {[](auto& bar) { bar.SetupValue(0.25f, true); }, 25},
                 {[](auto& bar) { bar.SetValue(0.25f); }, 25},
                 {[](auto& bar) { bar.SetupValueImmediately(); }, 75}};
    for (const auto& c : cases) {
        DynamicProgressBar& bar = Bar();
        int ends = 0;
        bar.SetupValue(0, false);
        bar.SetupValue(0.75f, true, {}, Count(ends));
        StepFrames(5);
        c.Interrupt(bar);
        // Long enough for the second case to reach 25 by its own animation, and for an old
        // animation that was still alive to show in the width or in ends.
        StepSeconds(1.1);
        EXPECT_EQ(Percent(bar), c.Expected) << &c - cases;
        EXPECT_EQ(ends, 0) << &c - cases;
    }
}

TEST_F(BarsTest, TheEndActionMayStartTheNextRoundAndRealTimeGoesOn) {
    DynamicProgressBar &real = Bar(), &game = Bar();
    real.SetupValue(0, false);
    Time::SetScale(0);
    game.SetupValue(0, 1, true);
    // The last argument lets the bar run on real time, so it moves at time scale 0 while game
    // stays empty. The end action starts a new animation on the same bar from inside its callback,
    // and the ending of the first round must not stop the second.
    real.SetupValue(1, true, {}, _owner.Late([&] {
        real.SetupValue(0, false);
        real.SetupValue(0.5f, true, {}, {}, 0.1f, true);
    }),
                    0.1f, true);
    StepFrames(20);
    EXPECT_EQ(Percent(real), 50);
    EXPECT_EQ(Percent(game), 0);
}

TEST_F(BarsTest, ThresholdsGiveTheSegmentAndItsShare) {
    // In the first two cases the value is the index plus the target's share of the largest
    // threshold: 1 + 250 / 500 = 1.5 and 2 + 50 / 200 = 2.25. A target of 900 gives 3, the second
    // argument of Setup, and IsFullOnMax decides whether that is drawn full or empty. Thresholds
    // of 0 count as reached; an empty list gives 0.
    const struct {
        std::vector<std::uint32_t> Thresholds;
        std::uint16_t Index;
        int Target;
        bool IsFullOnMax;
        float Value, Percent;
    } cases[] = {{{500, 100, 250}, 1, 250, false, 1.5f, 50},
                 {{100, 200}, 2, 50, true, 2.25f, 25},
                 {{100, 200}, 2, 900, false, 3, 0},
                 {{100, 200}, 2, 900, true, 3, 100},
                 {{0, 0}, 0, 0, true, 3, 100},
                 {{}, 1, 50, true, 0, 0}};
    for (const auto& c : cases) {
        DynamicProgressBarWithThresholds& bar = Segments(c.IsFullOnMax);
        bar.Setup(c.Index, 3, c.Target, c.Thresholds, false);
        EXPECT_EQ(bar.CurrentProgressValue(), c.Value) << &c - cases;
        EXPECT_EQ(Percent(bar), c.Percent) << &c - cases;
    }
}

TEST_F(BarsTest, SegmentsFillOneAfterTheOther) {
    DynamicProgressBarWithThresholds& bar = Segments(false);
    bar.Setup(0, 5, 50, {100}, false);
    int freshStarts = 0;
    float last = 0;
    // The value runs from 0.5 to 2.25 and the fill drops back at 1 and at 2, so a step is narrower
    // than the one before it twice. std::exchange stores the new width and returns the previous
    // one.
    bar.Setup(2, 5, 25, {100}, true,
              _owner.Late([&] { freshStarts += Percent(bar) < std::exchange(last, Percent(bar)); }));
    StepSeconds(1.1);
    EXPECT_EQ(freshStarts, 2);
    EXPECT_EQ(Percent(bar), 25);
}

}  // namespace
}  // namespace Tessane
