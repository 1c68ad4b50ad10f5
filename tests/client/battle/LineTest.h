#pragma once
#include "client/battle/line/BattlePanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {

// For the line screen. In the local world the player's guild fights in battle 101, of which lines 5 to 9 are open; the
// player owns line 9. The world's own people don't score, so every change is the test's.
class LineTest : public ShellTest {
protected:
    explicit LineTest(std::string product = "velmora") : ShellTest(std::move(product), QuietWorld()) {}

    // Some of the world's own people have lost their pictures.
    void TearDown() override {
        EXPECT_THAT(Problems(), testing::Each(testing::HasSubstr("cannot download avatar")));
        ShellTest::TearDown();
    }

    static Server::WorldSettings QuietWorld() {
        Server::WorldSettings world = Server::LoadWorldSettings();
        world.ScoreSeconds = 1'000'000;
        return world;
    }

    void OpenLine(int line = 9, std::int64_t battleId = 101, bool isPreview = false) {  // after GoHome
        PanelsManager::Show(PanelType::Battle,
                            BattlePanel::Config{.BattleId = battleId, .Line = line, .IsPreview = isPreview});
        ASSERT_TRUE(StepUntilShown("Battle/Battlefield"));
        StepFrames(3);
        Settle();
        StepSeconds(0.5);
    }

    Ref<BattlePanel> Screen() { return PanelsManager::GetShowedPanel<BattlePanel>(PanelType::Battle); }
};

}  // namespace Velmora
