// The order of the game states on each way into the game, and back into it.
#include "framework/assets/InitialAssetsPreloader.h"
#include "tests/support/client/ClientTest.h"

namespace Velmora {
namespace {

using namespace testing;
using Names = std::vector<std::string>;

Names operator+(Names first, const Names& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

const Names Downloading{"GameStateStaticDataDownloading"}, Downloaded{"GameStateStaticDataDownloaded"};
const Names ReloadStarted{"GameStateSoftReloadStarted"}, ReloadFinished{"GameStateSoftReloadFinished"};
const Names RestoreStarted{"GameStateBackgroundRestoreStarted"}, RestoreFinished{"GameStateBackgroundRestoreFinished"};
const Names BackIn{"PlayerLoggedInEventData"}, Refresh{"RefreshDataEventData"};
const Names Maintenance{"GameStateMaintenance"};
const std::string BannersTask = "logged/battle/getleaguestats";  // the season's banner at home asks anew

const Names FirstStart =
    Downloading + Downloaded + Names{"GameStateCreatePlayer", "GameStatePlayerCreated", "GameStatePlayerLoggedIn"};
const Names LaterStart = Downloading + Downloaded + Names{"GameStatePlayerLoggedIn"};
const Names FullRestart =
    ReloadStarted + Names{"GameStateHardReloadFinished", "StopTutorialEventData", "GameStateStartup"};

Names SoftReload(const Names& download = {}) {
    return ReloadStarted + ReloadFinished + download + Downloaded + ReloadFinished + BackIn + Refresh;
}
Names BackgroundRestore(const Names& download = {}) {
    return RestoreStarted + RestoreFinished + download + RestoreFinished + BackIn + Downloaded + Refresh;
}

// Each test begins with a player who is logged in.
struct GameStatesTest : ClientTest {
    void SetUp() override {
        GoHome();
        PutOffVersionCheck();
        ASSERT_EQ(StatesUntilQuiet(), FirstStart);
        TakeTasks();
    }

    // Longer than the client ever waits between two connections.
    Names StatesUntilQuiet() {
        Names states;
        for (std::size_t before = -1; before != states.size();) {
            before = states.size();
            StepSeconds(1.5);
            states = states + TakeStates();
            EXPECT_TRUE(StepUntil([this] { return !IsAnythingUnderWay(); }));
            states = states + TakeStates();
        }
        return states;
    }

    void SetPaused(bool paused) {
        _application->SetPaused(paused);
        Step();
    }
    void PauseAndResume() {
        SetPaused(true);
        SetPaused(false);
    }
};

TEST_F(GameStatesTest, ALaterStartLogsTheStoredPlayerIn) {
    StartAgain();
    EXPECT_EQ(StatesUntilQuiet(), LaterStart);
}

TEST_F(GameStatesTest, ALostConnectionIsASoftReloadEachTime) {
    for (int loss = 0; loss < 2; ++loss) {
        Control("drop");
        EXPECT_EQ(StatesUntilQuiet(), SoftReload());
        EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/nop", "logged/player/init", BannersTask));
    }
}

TEST_F(GameStatesTest, AResumeIsABackgroundRestoreWithoutALogin) {
    SetPaused(true);
    EXPECT_THAT(StatesUntilQuiet(), IsEmpty());
    SetPaused(false);
    EXPECT_EQ(StatesUntilQuiet(), BackgroundRestore());
    EXPECT_THAT(TakeTasks(), ElementsAre("logged/player/backgroundrestore", BannersTask));
}

TEST_F(GameStatesTest, ChangedStaticDataAreDownloadedOnTheWayBack) {
    Answer("unlogged/nop", R"({"staticdata_ts": "newer"})");
    Control("drop");
    EXPECT_EQ(StatesUntilQuiet(), SoftReload(Downloading));

    Answer("logged/player/backgroundrestore", R"({"staticdata_ts": "newest"})");
    PauseAndResume();
    EXPECT_EQ(StatesUntilQuiet(), BackgroundRestore(Downloading));
}

TEST_F(GameStatesTest, RefusedStaticDataEndAReloadBeforeItsLogin) {
    Answer("unlogged/nop", R"({"staticdata_ts": "newer"})");
    Answer("unlogged/getstaticdata", R"({"ysmg": "not now"})");
    Control("drop");
    EXPECT_EQ(StatesUntilQuiet(), ReloadStarted + ReloadFinished + Downloading + Names{"GameStateStartRefused"});
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("downloading static data failed")));

    Answer("unlogged/getstaticdata", "");
    Control("drop");
    EXPECT_EQ(StatesUntilQuiet() + StatesUntilQuiet() + StatesUntilQuiet(), SoftReload(Downloading)) << "and no retry";
}

TEST_F(GameStatesTest, WithoutAPlayerWhoIsLoggedInEachWayBackIsAFullRestart) {
    LocalData().Token.Set("");
    LocalData().ShowPlayAsAGuestButton.Set(true);
    Control("drop");
    EXPECT_EQ(StatesUntilQuiet(), FullRestart);
    PlayAsGuest();
    // The first assets are there already, so the start does not wait for them.
    const Names create{"GameStateCreatePlayer"}, logIn{"GameStatePlayerCreated", "GameStatePlayerLoggedIn"};
    EXPECT_EQ(StatesUntilQuiet(), Downloading + create + Downloaded + logIn);

    Gameplay().PlayerLoggedIn = false;
    PauseAndResume();
    EXPECT_EQ(StatesUntilQuiet(), FullRestart + LaterStart);
}

TEST_F(GameStatesTest, OnlyForceInitOneRestartsTheGame) {
    Fill(R"({"forceinit": 0})");
    Fill(R"({"forceinit": 2})");
    EXPECT_THAT(StatesUntilQuiet(), IsEmpty());

    Fill(R"({"forceinit": 1})");
    EXPECT_FALSE(LocalData().ShowWelcomeInGuildAnimation);
    EXPECT_EQ(StatesUntilQuiet(), FullRestart + LaterStart);

    Fill(R"({"player": {"guild": 20}, "forceinit": 1})");
    EXPECT_TRUE(LocalData().ShowWelcomeInGuildAnimation) << "the application was accepted";
    EXPECT_EQ(StatesUntilQuiet(), FullRestart + LaterStart);
}

TEST_F(GameStatesTest, ASilentServerMeansAFullRestartAfterThirteenSeconds) {
    Control("silence on");
    Game().UpdatePlayerData();
    StepSeconds(12.9);
    EXPECT_THAT(TakeStates(), IsEmpty());

    Control("silence off");
    EXPECT_EQ(StatesUntilQuiet(), FullRestart + LaterStart);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("waiting too long for response")));
}

TEST_F(GameStatesTest, AServerThatIsDownEndsEachReloadAndOnlyAResumeTriesAgain) {
    Control("refuse 502");
    const std::size_t attempts = _server.UpgradeCount();

    Control("drop");
    EXPECT_EQ(StatesUntilQuiet(), ReloadStarted + ReloadFinished + Maintenance);
    PauseAndResume();
    EXPECT_EQ(StatesUntilQuiet(), RestoreStarted + RestoreFinished + Maintenance);
    Game().Restart();
    EXPECT_EQ(StatesUntilQuiet(), ReloadStarted + Names{"GameStateHardReloadFinished"} + Maintenance);

    Control("refuse 0");
    StepSeconds(20);
    EXPECT_EQ(_server.UpgradeCount(), attempts + 3);
    PauseAndResume();
    EXPECT_EQ(StatesUntilQuiet(), FullRestart + LaterStart) << "the restart is still due";
}

TEST_F(GameStatesTest, OfTwoReloadsThatAreConnectingOnlyTheLaterGoesOn) {
    Game().Reload();
    Game().Restart();
    EXPECT_EQ(StatesUntilQuiet(), ReloadStarted + FullRestart + LaterStart);

    Game().Reload();
    Core().ApplicationController.NotifyApplicationPaused(true);
    EXPECT_EQ(StatesUntilQuiet(), ReloadStarted);
    Core().ApplicationController.NotifyApplicationPaused(false);
    EXPECT_EQ(StatesUntilQuiet(), BackgroundRestore());
}

// The first assets take as long as the test likes.
struct StartSequenceTest : ClientTest {
    StartSequenceTest() {
        Step();  // the scene makes its own preloader
        Core().RemoveService<InitialAssetsPreloader>();
        Core().AddService<InitialAssetsPreloader>(&_preloader);
    }

    struct NoFiles : IFileIdToAssetConverter {
        std::optional<AssetInfo> Convert(std::uint64_t, bool) const override { return {}; }
        AssetInfo Convert(const std::string&) const override { return {}; }
    } _files;
    struct Preloader : InitialAssetsPreloader {
        using InitialAssetsPreloader::InitialAssetsPreloader;
        std::vector<AssetToPreload> GetAssetsToPreload() const override { return {}; }
        void PreloadAssets(Callback<> onFinish) override { Finish = onFinish; }
        Callback<> Finish;
    } _preloader{_files, Core().Logger};
};

TEST_F(StartSequenceTest, AssetsThatArriveAfterALostConnectionLogNobodyIn) {
    PlayAsGuest();
    ASSERT_TRUE(StepUntil([this] { return _preloader.Finish.IsSet(); }));
    Control("drop");
    Settle();

    _preloader.Finish();
    Settle();
    EXPECT_FALSE(WasRaised("GameStateCreatePlayer"));
}

TEST_F(StartSequenceTest, TheLoginWaitsForTheHookAndThenForTheAssets) {
    Callback<> goOn;
    Gameplay().ServerActions.SetBeforeUserLogs(Late([&](Callback<> continuation) { goOn = continuation; }));
    Answer("unlogged/nop", R"({"ysmg": "no"})");  // which holds nobody up

    PlayAsGuest();
    Settle();
    EXPECT_THAT(TakeStates(), ElementsAre("GameStateStaticDataDownloading", "GameStateStaticDataDownloaded"));
    EXPECT_FALSE(_preloader.Finish.IsSet());

    goOn();
    Settle();
    EXPECT_THAT(TakeStates(), IsEmpty());

    _preloader.Finish();
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    EXPECT_THAT(TakeStates(),
                ElementsAre("GameStateCreatePlayer", "GameStatePlayerCreated", "GameStatePlayerLoggedIn"));

    _preloader.Finish = goOn = {};
    Control("drop");  // a player who was in the game already waits for no assets
    ASSERT_TRUE(StepUntil([&] { return goOn.IsSet(); }));
    goOn();
    ASSERT_TRUE(StepUntil([this] { return WasRaised("PlayerLoggedInEventData"); }));
    EXPECT_FALSE(_preloader.Finish.IsSet());
}

}  // namespace
}  // namespace Velmora
