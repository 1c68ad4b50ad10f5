/*
 * Runs a whole client twice and follows its states from the static data download to the login. The
 * second start must find the player stored by the first and log in with the same id.
 */
#include "tests/support/game/ClientTest.h"

namespace Velmora {
namespace {

using namespace testing;

TEST_F(ClientTest, TheFirstStartCreatesAPlayerAndTheSecondLogsHimIn) {
    Settle();
    EXPECT_THAT(TakeStates(),
                ElementsAre("GameStateStaticDataDownloading", "GameStateCreatePlayer", "GameStateStaticDataDownloaded",
                            "GameStatePlayerCreated", "GameStatePlayerLoggedIn"));
    const std::int64_t id = Data().Player.Id.Value;
    // Drops the first run's tasks, or its createplayer would fail the check after the second
    // start.
    TakeTasks();

    StartAgain();
    Settle();
    EXPECT_THAT(TakeStates(), ElementsAre("GameStateStaticDataDownloading", "GameStateStaticDataDownloaded",
                                          "GameStatePlayerLoggedIn"));
    EXPECT_THAT(TakeTasks(), Not(Contains("unlogged/createplayer")));
    EXPECT_TRUE(Game().IsPlayerLoggedIn());
    EXPECT_EQ(Data().Player.Id.Value, id);
}

}  // namespace
}  // namespace Velmora
