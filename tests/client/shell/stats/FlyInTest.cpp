/*
 * Checks how many icons an amount earns, the curve they follow, a swarm of icons in flight and a
 * score led by an animation clip. The first two are tested as plain values. The other two are
 * built from JSON scenes and advanced by steps of game time, so each expectation depends on the
 * steps before it. Both report back through a callback, whose calls the tests collect in local
 * variables.
 */
#include "client/shell/stats/CurrencyAnimator.h"
#include "client/shell/stats/CurvedPath.h"
#include "client/shell/stats/StatsAnimator.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using testing::AllOf, testing::ElementsAre, testing::FloatEq, testing::Gt, testing::HasSubstr, testing::IsEmpty,
    testing::Lt;

TEST(IconsForTest, OneForEachUnitAndThenByRange) {
    const std::vector<CurrencyAnimationSettings::Range> ranges{{10, 3}, {100, 15}, {1000, 20}};
    // Up to the first bound of 10 an amount gets one icon per unit, so 10 gives 10 and not that
    // range's 3. A bound belongs to its own range: 100 gives 15, 101 gives 20.
    const std::pair<int, int> cases[] = {{-4, 0}, {0, 0}, {7, 7}, {10, 10}, {11, 15}, {100, 15}, {101, 20}, {5000, 20}};
    for (const auto& [amount, icons] : cases) EXPECT_EQ(IconsFor(ranges, amount), icons) << amount;
    EXPECT_EQ(IconsFor({}, 5000), 1);
}

TEST(CurvedPathTest, PassesItsPointsAtAnEvenSpeedWithoutACorner) {
    const Vector2 start{0, 0}, middle{100, 100}, end{500, 0};
    const CurvedPath path({start, middle, end});
    EXPECT_EQ(path.At(-1), start);
    EXPECT_EQ(path.At(1), end);

    float nearest = 1000;
    Vector2 formerStep = path.At(0.01f) - start;
    for (float share = 0.02f; share < 1; share += 0.01f) {
        const Vector2 step = path.At(share) - path.At(share - 0.01f);
        // The curve is about 570 long, hence 5.7 for a hundredth. Straight lines through the
        // points would change the step by about 5.4 at the middle, far over the 1.5 allowed.
        EXPECT_NEAR(step.Length(), 5.7, 0.5) << share;
        EXPECT_LT((step - formerStep).Length(), 1.5) << share;
        nearest = std::min(nearest, (path.At(share) - middle).Length());
        formerStep = step;
    }
    EXPECT_LT(nearest, 3);
    // Three equal points make a path without length, which must still give a position.
    EXPECT_EQ(CurvedPath({end, end, end}).At(0.5f), end);
}

using FlyInTest = FrameworkTest;

TEST_F(FlyInTest, IconsSpreadThenArriveAndTheFirstTellsHowLongTheRestTakes) {
    SceneObject& counter = Show(R"({ "position": [200, 500], "children": [
        { "name": "FlyIn", "CurrencyAnimator": { "_settings": "FlyIns/Gems" } } ] })");
    const Ref<CurrencyAnimator> animator = counter.GetBelow<CurrencyAnimator>();
    const auto& icons = animator->Object().Children();
    const Vector2 start{-100, -200};
    std::vector<float> notices;
    const auto note = _owner.Late([&](float seconds) { notices.push_back(seconds); });

    EXPECT_FALSE(animator->Animate(start, note, 0));
    animator->Animate(start, note, 50);
    StepSeconds(0.8);
    EXPECT_TRUE(animator->Animate(start, note, 6));  // the former icons go, and their notice with them
    ASSERT_EQ(icons.size(), 6u);
    const Ref<SceneObject> first = icons.front().get();
    EXPECT_EQ(first->WorldPosition(), start);
    EXPECT_FALSE(icons.back()->IsActive());

    StepSeconds(0.4);
    EXPECT_THAT((first->WorldPosition() - start).Length(), AllOf(Gt(47), Lt(129)));
    Vector2 lastSeen;
    // Step runs after the body and before first is tested, so the loop ends once the first icon is
    // gone, and the notice may come no earlier than in that same step.
    for (int frame = 0; frame < 60 && first; ++frame, Step()) {
        EXPECT_THAT(notices, IsEmpty());
        lastSeen = first->WorldPosition();
    }
    EXPECT_LT((lastSeen - counter.WorldPosition()).Length(), 80);
    EXPECT_EQ(icons.size(), 5u);
    StepSeconds(0.3);
    EXPECT_THAT(icons, IsEmpty());
    EXPECT_THAT(notices, ElementsAre(FloatEq(5 / 25.0f)));
}

TEST_F(FlyInTest, AClipLeadsAScoreToItsPlace) {
    SceneObject& board = Show(R"({ "position": [0, 100], "children": [
        { "name": "Sum", "position": [200, 300] },
        { "name": "Score", "StatsAnimator": { "_destination": "Sum" }, "PositionAnimationHelper": {},
          "Animator": { "_clips": { "_when": "show", "_moments": { "_at": 1, "_call": "OnFinished" },
            "_motions": { "_property": "SetLerp", "_from": 0, "_to": 1, "_seconds": 1, "_ease": "Linear" } } } } ] })");
    const Ref<StatsAnimator> score = board.GetBelow<StatsAnimator>();
    int finished = 0;
    const auto count = _owner.Late([&] { ++finished; });

    score->Animate({}, count);
    StepSeconds(0.5);
    // The score starts from the origin passed to Animate, not from its own place at (0, 100): half
    // way to Sum at (200, 400) is (100, 200).
    EXPECT_LT((score->Object().WorldPosition() - Vector2{100, 200}).Length(), 10);
    EXPECT_EQ(finished, 0);
    StepSeconds(0.6);
    EXPECT_EQ(score->Object().WorldPosition(), (Vector2{200, 400}));
    score->OnFinished();
    EXPECT_EQ(finished, 1);

    board.Find("Sum")->Destroy();
    score->Animate({}, count);
    StepSeconds(1.1);
    EXPECT_EQ(finished, 1);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot get rect transforms data")));
}

}  // namespace
}  // namespace Velmora
