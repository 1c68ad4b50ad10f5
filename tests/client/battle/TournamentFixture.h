#pragma once
#include "client/battle/line/BattlePanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "tests/support/client/RoadTest.h"

namespace Velmora {

// In the local world the first stage of a tournament has just begun, and the player's guild 10 meets 20.
class TournamentFixture : public RoadTest {
protected:
    explicit TournamentFixture(std::string product = "velmora") : RoadTest(std::move(product), Server::WithEvents()) {}

    // Some of the world's own people have lost their pictures.
    void TearDown() override {
        EXPECT_THAT(Problems(), testing::Each(testing::HasSubstr("cannot download avatar")));
        RoadTest::TearDown();
    }

    std::int64_t OwnBattle() {
        return Data().BattleLog.GetCurrentTournamentBattle(10, GameServices::GetCurrentTimestamp());
    }
};

}  // namespace Velmora
