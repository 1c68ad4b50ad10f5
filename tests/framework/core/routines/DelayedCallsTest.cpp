/*
 * Checks calls that are put off by frames, by game or real seconds or until a timestamp, and what
 * ends or refuses them. Call notes the frame in which it runs, counted from FirstFrame, so after
 * stepping, Calls shows when each call came. A second is 60 frames, and the tests step the frames
 * themselves, which makes the numbers exact.
 */
#include "engine/scene/Time.h"
#include "framework/core/routines/RoutineRunner.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using namespace testing;

struct DelayedCallsTest : FrameworkTest {
    RoutineRunner& Runner = *Core().GetService<RoutineRunner>();
    CallDelayer& Delayer = Core().CallDelayer;
    int FirstFrame = 0;
    std::vector<int> Calls;  // frames since FirstFrame
    Callback<> Call = _owner.Late([this] { Calls.push_back(Time::Frame() - FirstFrame); });
};

TEST_F(DelayedCallsTest, EachComesAtItsTime) {
    const auto now = [] { return Time::Frame(); };
    const struct {
        const char* Name;
        std::function<bool()> Start;
        // Half a second of game time at half speed lasts a real second, or 60 frames. The delay of
        // 250 ms is real time: 15 frames. A timestamp is looked at every 60 frames: 61 is not
        // reached at 60, so that call comes at 120.
        std::vector<int> Expected;  // game time runs at half its speed
    } cases[] = {
        {"0 frames", [&] { return Runner.ScheduleWithFrames(0, Call).IsSet(); }, {0}},
        {"3 frames", [&] { return Runner.ScheduleWithFrames(3, Call).IsSet(); }, {3}},
        {"game time", [&] { return Runner.ScheduleWithSeconds(Call, 0.5).IsSet(); }, {60}},
        {"real time", [&] { return Runner.ScheduleWithSecondsRealtime(Call, 0.5).IsSet(); }, {30}},
        {"no game time", [&] { return Runner.ScheduleWithSeconds(Call, 0).IsSet(); }, {}},
        {"no real time", [&] { return Runner.ScheduleWithSecondsRealtime(Call, 0).IsSet(); }, {}},
        {"past timestamp", [&] { return Runner.ScheduleWithTimestamp(Call, -1, now).IsSet(); }, {60}},
        {"later timestamp", [&] { return Runner.ScheduleWithTimestamp(Call, now() + 61, now).IsSet(); }, {120}},
        {"no provider", [&] { return Runner.ScheduleWithTimestamp(Call, 1 << 30, nullptr).IsSet(); }, {60}},
        {"delay", [&] { return Delayer.TryToDelayCall(250, Call); }, {15}},
        {"no delay", [&] { return Delayer.TryToDelayCall(0, Call); }, {1}},
        {"delay in frames", [&] { return Delayer.TryToDelayCallFrames(2, Call); }, {2}},
    };
    Time::SetScale(0.5);
    for (const auto& c : cases) {
        FirstFrame = Time::Frame();
        EXPECT_TRUE(c.Start()) << c.Name;
        // Goes past 120, the latest call expected, so that none slips into the next case.
        StepFrames(130);
        EXPECT_EQ(std::exchange(Calls, {}), c.Expected) << c.Name;
    }
}

TEST_F(DelayedCallsTest, RoutinesEndWithTheirOwnerTargetOrHandle) {
    SceneObject& object = Root().AddChild("Thing");
    Component& owner = object.Add<Component>();
    Runner.Run(Every(0.1, Call), &owner);
    Runner.Repeat(&object, Call, 0.15);
    Latest stopped = Runner.ScheduleWithFrames(1, Call);
    EXPECT_TRUE(Runner.Stop(stopped));
    EXPECT_FALSE(Runner.Stop(stopped));

    // Every 0.1 s means frames 6, 12 and 18, the repeat of 0.15 s frames 9 and 18. The stopped
    // call at frame 1 is missing.
    StepFrames(20);
    object.SetActive(false);
    EXPECT_FALSE(Runner.Run(AfterFrames(0, Call), &owner).IsSet());
    StepFrames(20);
    // Switching the object on again does not revive what ended when it was switched off.
    object.SetActive(true);
    StepFrames(20);
    EXPECT_THAT(Calls, ElementsAre(6, 9, 12, 18, 18));
}

TEST_F(DelayedCallsTest, FinishingARepeatEndsIt) {
    Latest repeat = Runner.Repeat(&Root(), Call, 0.1);
    repeat.Finish();
    StepSeconds(1);
    EXPECT_EQ(Calls.size(), 0u);
}

TEST_F(DelayedCallsTest, AnotherThreadsDelayBeginsAtTheNextDrain) {
    // The temporary thread is joined at the end of the statement, so the delay is registered
    // before the first step. The drain takes one frame and the delay two, hence 3.
    std::jthread([&] { EXPECT_TRUE(Delayer.TryToDelayCallFrames(2, Call)); });
    StepFrames(5);
    EXPECT_THAT(Calls, ElementsAre(3));
    Quit();
    std::jthread([&] { EXPECT_FALSE(Delayer.TryToDelayCall(1, Call)); });
}

TEST_F(DelayedCallsTest, WhatCannotRunIsRefused) {
    EXPECT_FALSE(Runner.ScheduleWithFrames(1, nullptr).IsSet());
    EXPECT_FALSE(Runner.Repeat(nullptr, Call, 1).IsSet());
    EXPECT_FALSE(Delayer.TryToDelayCall(1, nullptr));
    EXPECT_FALSE(Delayer.TryToDelayCallFrames(0, Call));
    // The runner refuses silently; the two lines come from the delayer.
    EXPECT_THAT(Problems(), ElementsAre("Action to call is null", "frames parameter need to be 1 or grater"));

    // The delayer depends on the runner and refuses as well once that is gone.
    Runner.DestroyComponent();
    EXPECT_FALSE(Runner.ScheduleWithFrames(0, Call).IsSet());
    EXPECT_FALSE(Delayer.TryToDelayCall(1, Call));
}

}  // namespace
}  // namespace Tessane
