#include "client/shell/start/VelmoraAssetsLoaderGenerator.h"
#include "framework/assets/AssetImage.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using testing::Contains;

class AssetGlueTest : public ShellTest {
protected:
    VelmoraAssetsLoaderGenerator& Generator() { return *Root().GetBelow<VelmoraAssetsLoaderGenerator>(); }
};

TEST_F(AssetGlueTest, FindsFilesInTheLatestList) {
    EXPECT_TRUE(Generator().Convert("ui_shared").IsEmpty());
    GoHome();
    EXPECT_EQ(Generator().Convert("ui_shared").ID, 1001u);
    EXPECT_TRUE(Generator().Convert("UI_shared").IsEmpty());
    EXPECT_EQ(Generator().Convert(1101, true).value().Type, "png");

    Answer("unlogged/getfilesinfo", R"({"files_list": [["5", "100", "i_new_0.png", "new"]]})");
    Fill(R"({"assets_ts": 42})");
    Settle();
    EXPECT_EQ(Generator().Convert("new"), AssetInfo(5, "i_new_0.png"));
    EXPECT_FALSE(Generator().Convert(1101, true));
}

TEST_F(AssetGlueTest, AConnectionLostDuringTheListsUpdateHoldsNoLoginBack) {
    GoHome();
    Control("silence on");
    Fill(R"({"assets_ts": 42})");
    ASSERT_TRUE(Generator().GraphicFilesHelper()->IsUpdateInProgress());
    ASSERT_TRUE(WaitUntil([this] { return _server.Requests().back().Task == "unlogged/getfilesinfo"; }));
    Control("silence off");
    TakeTasks();

    Gameplay().GameActions.Restart();
    ASSERT_TRUE(WaitUntil([this] { return !Game().IsPlayerLoggedIn(); }));
    ASSERT_TRUE(WaitUntil([this] { return Game().IsPlayerLoggedIn(); }));
    EXPECT_THAT(TakeTasks(), Contains("logged/player/init").Times(1));
    EXPECT_FALSE(Generator().GraphicFilesHelper()->IsUpdateRequired());
}

TEST_F(AssetGlueTest, APauseDuringTheFirstListsUpdateStillBringsTheSharedBundle) {
    GoHome();
    StartAgain();
    ASSERT_TRUE(StepUntil([this] {
        const auto* keeper = Generator().GraphicFilesHelper();
        return keeper && keeper->IsUpdateInProgress();
    }));
    _application->SetPaused(true);
    Step();
    _application->SetPaused(false);
    ASSERT_TRUE(StepUntil([this] { return Game().IsPlayerLoggedIn(); }));
    EXPECT_TRUE(Template::Load("ui_shared/Miniature"));
}

TEST_F(AssetGlueTest, APresetPictureShowsWithoutACall) {
    GoHome();
    SceneObject& icon =
        Show(R"({ "name": "Icon", "AssetImage": {}, "AssetImageLoader": { "_id": 1101, "_image": "Icon" } })");
    EXPECT_TRUE(WaitUntil([&] { return static_cast<bool>(icon.Get<AssetImage>()->GetSprite()); }));
}

}  // namespace
}  // namespace Velmora
