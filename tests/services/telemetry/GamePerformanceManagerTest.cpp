/*
 * Checks the launch time reported to analytics and the groups and recordings that loading screens
 * write to the telemetry log. The first test leaves the tuner off and moves the clock by hand; the
 * second turns it on and calls the methods out of order, to see that one group at most stays open.
 */
#include "services/telemetry/GamePerformanceManager.h"

#include "framework/net/messages/AnalyticsParameters.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {
namespace {

using namespace testing;
using GamePerformanceManagerTest = GameTest;

TEST_F(GamePerformanceManagerTest, OnlyTheFirstLoadingScreenGivesALaunchTime) {
    GamePerformanceManager performance;
    auto& launchTime = Core().GetService<AnalyticsParameters>()->StartDuration;
    for (const std::optional<std::int64_t> expected : {std::optional<std::int64_t>(2500), {}}) {
        performance.BeginGameLoading();
        // 2.5005 s are reported as 2500: the part of a millisecond is dropped.
        _clock->Advance(2.5005);
        // Cleared before the loading ends, and the first round still gives a time, so the flag
        // counts when loading begins. In the second round it is already false by then, and no time
        // is reported.
        LocalData().FirstGameLoadingPanel = false;
        performance.EndGameLoading();
        EXPECT_EQ(launchTime.TryGetAndReset(), expected);
    }
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("LOADING_TELEMETRY"))));
}

TEST_F(GamePerformanceManagerTest, SwitchedOnItKeepsOneGroupOpen) {
    GamePerformanceManager performance;
    performance.UseAndroidPerformanceTuner = true;
    TakeLog();
    performance.BeginBattleLoading(/*panelInCache=*/false);
    performance.BeginBattleLoading(/*panelInCache=*/true);
    // Asks to end a Loading group while Battle is open. It is refused, and the Battle group stays
    // open for the next call.
    performance.EndGameLoading();
    performance.EndBattleLoading();
    EXPECT_THAT(Problems(), ElementsAre(EndsWith("not finished Battle group, restarting..."),
                                        EndsWith("asset Battle already recorded, restarting"),
                                        EndsWith("cannot stop Loading group, current Battle")));
    auto told = TakeLog();
    std::erase_if(told, [](const std::string& line) { return !line.starts_with("[LOADING_TELEMETRY]"); });
    // Groups and recordings draw their numbers from one counter: group 1, recording 2, group 3,
    // recording 4. A panel that is not in the cache makes a ColdStart, a cached one a HotStart.
    // The old recording 2 is stopped only after group 3 has begun.
    EXPECT_THAT(told,
                ElementsAre(EndsWith("group 1: ColdStart, Unknown, scene AssetsScenesMain, stage None, panel Battle"),
                            EndsWith("stage Instantiate, panel Battle"), EndsWith("stop group 1"),
                            HasSubstr("start group 3: HotStart"), EndsWith("stop recording 2"),
                            HasSubstr("start recording 4"), EndsWith("stop recording 4"), EndsWith("stop group 3")));
}

}  // namespace
}  // namespace Velmora
