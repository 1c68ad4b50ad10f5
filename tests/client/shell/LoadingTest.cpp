// From the first frame to the start of the game, in the real scene.
#include "client/account/SocialLoginPanel.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/runtime/GameSettings.h"
#include "game/runtime/GameStates.h"
#include "services/social/IFacebook.h"
#include "services/social/ISocialLoginManager.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct LoadingTest : ShellTest {
    using ShellTest::ShellTest;

    // Accepts the privacy policy through the stored setting and not by a tap. The requests made so
    // far are taken away at the end, so the test that follows sees only its own. A failed ASSERT
    // leaves only this helper, not the test.
    void GoToLoginChoice() {
        LocalData().PrivacyPolicyAccepted.Set(true);
        ASSERT_TRUE(StepUntilShown("SocialLogin"));
        EXPECT_FALSE(LocalData().FirstGameLoadingPanel) << "the time that a player takes to choose is no loading time";
        EXPECT_FALSE(LocalData().FirstGameStartEver.Get());
        StepSeconds(0.3);
        TakeTasks();
    }
};

// The parameter names the product and is passed on to ShellTest. The base constructor may read it,
// because GoogleTest sets it before it creates the fixture.
struct FirstStartTest : LoadingTest, WithParamInterface<const char*> {
    FirstStartTest() : LoadingTest(GetParam()) {}
};

// Walks through a first start: the back key leads past neither the privacy policy nor the login
// choice, and the configuration is the only request before the player has chosen. The second start
// must reach the home screen with the same player and without a tap.
TEST_P(FirstStartTest, AsksTwiceAndTheSecondStartNotAtAll) {
    ASSERT_TRUE(StepUntilShown("PrivacyPolicy"));
    EXPECT_FALSE(LocalData().FirstGameLoadingPanel);
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_THAT(TakeTasks(), IsEmpty()) << "nothing is sent before the player has accepted";

    Tap("Accept");
    ASSERT_TRUE(StepUntilShown("SocialLogin"));
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/getpreconfig"));

    // Taken once, so that the second tap lands on the same spot even if the first has already
    // removed the button. Both together may create only one player.
    const Vector2 button = Find("PlayAsGuest")->WorldPosition();
    Tap(button);
    Tap(button);
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    EXPECT_FALSE(IsShown("Panels/Loading"));
    EXPECT_THAT(TakeTasks(), Contains("unlogged/createplayer").Times(1));
    const std::int64_t player = Data().Player.Id.Value;

    StartAgain();
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    EXPECT_EQ(Data().Player.Id.Value, player);
}

INSTANTIATE_TEST_SUITE_P(Products, FirstStartTest, Values("velmora", "kestrow"));

// The first restart begins the sequence and the second breaks into it at the chosen step. The game
// must then start once: a second "starting the game" would mean that the interrupted sequence had
// gone on beside the new one.
TEST_F(LoadingTest, ARestartAtAnyStepOfTheSequenceStartsTheGameOnce) {
    GoHome();
    for (const std::string step :
         {"[PANELS] showing panel Loading", "getting startup game config", "installing assets"}) {
        // Empties the log, so that neither the wait for the step nor the count at the end sees
        // lines of an earlier round.
        TakeLog();
        Game().Restart();
        ASSERT_TRUE(StepUntil([&] { return testing::Value(Log(), Contains(step)); })) << step;
        Game().Restart();
        ASSERT_TRUE(StepUntilShown("Panels/Main")) << step;
        Settle();
        EXPECT_THAT(Log(), Contains("starting the game").Times(1)) << step;
    }
}

TEST_F(LoadingTest, ARestartThatIsSlowToConnectHoldsTheStartBack) {
    LocalData().PrivacyPolicyAccepted.Set(true);
    ASSERT_TRUE(StepUntil([&] { return testing::Value(Log(), Contains("installing assets")); }));
    // Raised by hand without a restart, so the client believes in a reload whose connection does
    // not come. The start has to wait until the real restart below.
    RiseGameState<GameStateSoftReloadStarted>();
    StepSeconds(1);
    EXPECT_TRUE(IsShown("ReloadCover") && !IsShown("PleaseWait")) << "the screen tells by itself that it loads";
    EXPECT_THAT(Log(), Not(Contains("starting the game")));

    Game().Restart();
    EXPECT_TRUE(StepUntilShown("SocialLogin"));
}

TEST_F(LoadingTest, ADeveloperChoosesTheServerFirst) {
    LocalData().ChangeServer.Set(true);
    StartAgain();
    TakePictures("server-chooser");
    // The chooser belongs to builds that are not for production. In a production build its absence
    // is all there is to check.
    ASSERT_EQ(IsShown("ServerChooser"), !DeviceInfo::IsProdBuild);
    if (DeviceInfo::IsProdBuild) return;
    EXPECT_FALSE(IsShown("PrivacyPolicy"));

    Tap("TimeShift");
    EXPECT_TRUE(StepUntilShown("PrivacyPolicy"));
    EXPECT_FALSE(IsShown("ServerChooser"));
    // The choice is stored and the request for the chooser is cleared, so it is not asked for
    // again.
    EXPECT_EQ(LocalData().ServerType.Get(), "timeshift");
    EXPECT_FALSE(LocalData().ChangeServer.Get());
}

TEST_F(LoadingTest, AMaintenanceThatIsKnownBeforeTheStartKeepsTheGameFromStarting) {
    LocalData().PrivacyPolicyAccepted.Set(true);
    // The maintenance arrives with the first configuration, before there is a login, and so it
    // must also keep the login choice away.
    Answer("unlogged/getpreconfig", R"({"maintenance_on": 600})");
    ASSERT_TRUE(StepUntilShown("ServerMaintenance"));
    StepSeconds(1);
    EXPECT_FALSE(IsShown("SocialLogin"));
}

TEST_F(LoadingTest, ARefusedNewPlayerGetsTheLoginChoiceAgain) {
    GoToLoginChoice();
    Answer("unlogged/createplayer", R"({"error": "No room for more heroes"})");
    Tap("PlayAsGuest");
    // The screen has to go first. Without this wait the next one would be content with the login
    // choice that was still there from before the tap.
    ASSERT_TRUE(StepUntil([this] { return !IsShown("SocialLogin"); }));
    ASSERT_TRUE(StepUntilShown("SocialLogin"));
    EXPECT_THAT(Problems(), Contains(HasSubstr("No room for more heroes")));
    EXPECT_EQ(TextOf("Alert"), "No room for more heroes");

    // An empty answer lifts the refusal, so the same button leads home this time.
    Answer("unlogged/createplayer", "");
    TakePictures("login-refused");
    Tap("PlayAsGuest");
    EXPECT_TRUE(StepUntilShown("Panels/Main"));
}

// The three requests fail at different points of the start. In each case the server's text stays
// for at least eight seconds over the loading screen, and the client then tries again without a
// tap.
TEST_F(LoadingTest, ARefusedStartIsMadeAgainAfterAWhile) {
    GoHome();
    for (const std::string task : {"logged/player/init", "unlogged/getstaticdata", "unlogged/getfilesinfo"}) {
        SCOPED_TRACE(task);
        Answer(task, R"({"error": "Not now"})");
        StartAgain();
        ASSERT_TRUE(StepUntil([this] { return IsShown("AlertText") && TextOf("AlertText") == "Not now"; }));
        EXPECT_FALSE(StepUntil([this] { return !IsShown("AlertText"); }, 8)) << "the player still reads";
        if (task == "logged/player/init") TakePictures("start-refused");
        EXPECT_TRUE(IsShown("Panels/Loading"));
        // Lifted only after the text has been checked, since the next try could otherwise succeed
        // while the test still expects the refusal.
        Answer(task, "");
        EXPECT_TRUE(StepUntilShown("Panels/Main"));
        EXPECT_FALSE(IsShown("AlertText"));
        EXPECT_THAT(Problems(), Contains(HasSubstr("Not now")));
    }
}

// Here the refusal comes after the choice of a guest, and the way leads back to the login choice.
// The text may still stand there at first but has to leave within ten seconds.
TEST_F(LoadingTest, TheTextOfARefusalLeavesTheLoginChoiceThatFollows) {
    GoToLoginChoice();
    Answer("unlogged/getstaticdata", R"({"error": "Not now"})");
    Tap("PlayAsGuest");
    ASSERT_TRUE(StepUntilShown("AlertText"));
    Answer("unlogged/getstaticdata", "");
    ASSERT_TRUE(StepUntilShown("SocialLogin"));
    EXPECT_TRUE(StepUntil([this] { return !IsShown("AlertText"); }, 10));
    // Reading the problems also takes them away; the refusal was expected.
    Problems();
}

// An unreadable disk must not look like an empty one, or the client would create a new player and
// the old progress would be out of reach. It therefore sends nothing and stays on the loading
// screen with a text until the disk can be read. The player and the language are then the ones
// from before.
TEST_F(LoadingTest, NobodyBecomesANewPlayerWhileTheirLoginCannotBeRead) {
    GoHome();
    SetLanguage("de");
    const std::int64_t player = Data().Player.Id.Value;
    _disk->IsUnreadable = true;
    StartAgain();
    TakeTasks();
    ASSERT_TRUE(StepUntilShown("AlertText"));
    EXPECT_FALSE(StepUntil([this] { return !IsShown("AlertText") || !IsShown("Panels/Loading"); }, 8));
    TakePictures("progress-unreadable");
    EXPECT_THAT(TakeTasks(), IsEmpty());

    _disk->IsUnreadable = false;
    EXPECT_TRUE(StepUntilShown("Panels/Main"));
    EXPECT_EQ(Data().Player.Id.Value, player);
    EXPECT_EQ(LocalData().PreferredLanguage.Get(), "de");
    EXPECT_FALSE(IsShown("AlertText"));
    Problems();
}

// The value 1 asks for the plain button and 2 for the quiet one, while 0 or no value gives
// neither. The device has a say as well: with its stored flag off, even 1 shows no button.
TEST_F(LoadingTest, TheServerAndTheDeviceDecideOnTheGuestButton) {
    const struct {
        const char* Settings;
        bool HasNeverBeenHome, Plain, Quiet;
    } cases[] = {
        {R"({"show_guest_login_button": 1})", true, true, false},
        {R"({"show_guest_login_button": 2})", true, false, true},
        {R"({"show_guest_login_button": 0})", true, false, false},
        {R"({"show_guest_login_button": 1})", false, false, false},
        {"{}", true, false, false},
    };
    for (const auto& c : cases) {
        StartAgain();
        Answer("unlogged/getpreconfig", fmt::format(R"({{"static_gamesettings": {}}})", c.Settings));
        // This and the answer above have to be in place before GoToLoginChoice() lets the login
        // screen come up.
        LocalData().ShowPlayAsAGuestButton.Set(c.HasNeverBeenHome);
        GoToLoginChoice();
        EXPECT_EQ(IsShown("PlayAsGuest"), c.Plain) << c.Settings;
        EXPECT_EQ(IsShown("PlayAsGuestQuiet"), c.Quiet) << c.Settings;
        if (c.Quiet) TakePicture("login-quiet-guest");
    }
}

// Each case ends with the alert, without the sign-in cover and with exactly the given number of
// reported problems. Only the Facebook case reports one.
TEST_F(LoadingTest, WithoutAUserTheSignInIsRefused) {
    const struct {
        const char *Platform, *Button, *Alert;
        std::size_t Warnings;
    } cases[] = {{R"({"GamesServiceUser": ""})", "GooglePlay", "cannot connect", 0},
                 {R"({"GamesServiceUser": "1000"})", "GooglePlay", "cannot connect", 0},
                 {R"({"SocialUser": ""})", "Facebook", "cannot connect with Facebook", 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Platform);
        SetPlatform(c.Platform);
        StartAgain();
        // An id from an earlier login must not take the place of a sign-in that fails now.
        LocalData().SocialLoginUserId.Set("a stored id");
        GoToLoginChoice();
        Tap(c.Button);
        StepFrames(3);
        EXPECT_EQ(TextOf("Alert"), c.Alert);
        EXPECT_FALSE(IsShown("SigningIn"));
        EXPECT_THAT(Problems(), SizeIs(c.Warnings));
    }
}

TEST_F(LoadingTest, ASignedInPlayerLogsInByTheirAccountAndMayTryAgain) {
    SetPlatform(R"({"GamesServiceUser": "g-17"})");
    GoToLoginChoice();
    Answer("unlogged/loginbyplatformid", R"({"ysmg": 1})");
    // Asks before the screen does. The screen's own question then replaces this one, so no verdict
    // arrives here and only one request goes to the server.
    GameServices::GetService<ISocialLoginManager>()->Login(Verdict());
    Find("SocialLogin")->Get<SocialLoginPanel>()->MobilePlatformLogin();
    EXPECT_TRUE(IsShown("SigningIn"));
    Step();
    // The sign-in takes longer than a frame, and the cover has to stay over the screen until it is
    // done.
    EXPECT_TRUE(IsShown("SigningIn"));
    Settle();
    EXPECT_THAT(_verdicts, IsEmpty()) << "the screen has asked last";
    EXPECT_THAT(TakeRequests(), ElementsAre(AllOf(HasSubstr("loginbyplatformid"), HasSubstr("g-17"))));
    EXPECT_FALSE(IsShown("SigningIn"));

    // Takes the prepared answer back. The second try then gets through and the start goes on to
    // the static data.
    Answer("unlogged/loginbyplatformid");
    Tap("GooglePlay");
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("unlogged/getstaticdata"));
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("g-17"))));
}

TEST_F(LoadingTest, TheSocialNetworksTokenGoesToTheServerAndNotIntoTheLog) {
    SetPlatform(R"({"SocialUser": "f-4"})");
    GoToLoginChoice();
    Answer("unlogged/loginbyplatformid", R"({"ysmg": 1})");
    Tap("Facebook");
    EXPECT_TRUE(IsShown("SigningIn"));
    Step();
    Settle();
    const std::string token = GameServices::GetService<IFacebook>()->Token();
    // The request must carry the token, while the log must not show it in any line.
    EXPECT_THAT(TakeRequests(), ElementsAre(AllOf(HasSubstr("f-4"), HasSubstr(token))));
    EXPECT_THAT(Log(), Not(Contains(HasSubstr(token))));
}

TEST_F(LoadingTest, ABlockingRequestKeepsTapsFromTheScreens) {
    GoToLoginChoice();
    // Two blocks and a single release: the blocks are not counted, so one release is enough,
    // whatever its reason says.
    GameServices::Rise(MessageEventData{true, "first"});
    GameServices::Rise(MessageEventData{true, "second"});
    Step();
    Tap("PlayAsGuest");
    Settle();
    EXPECT_THAT(TakeTasks(), IsEmpty());
    EXPECT_THAT(Log(), Contains("[MESSAGE_BLOCKER] user input blocked, reason: second"));

    GameServices::Rise(MessageEventData{false, "error"});
    StepSeconds(0.5);
    Tap("PlayAsGuest");
    EXPECT_TRUE(StepUntilShown("Panels/Main"));
}

TEST_F(LoadingTest, TheServicesFollowTheServersClockAndAreMissingAfterTheEnd) {
    EXPECT_TRUE(GameServices::GetService<GameSettings>());
    EXPECT_EQ(GameServices::GetCurrentTimestamp(), _clock->GetUnixTimeSeconds());
    // From here the time is the server's: 1000 at this moment, and 1005 after the clock has moved
    // on by 5 seconds.
    Data().ServerTimestamp.Set(1000);
    _clock->Advance(5);
    EXPECT_EQ(GameServices::GetCurrentTimestamp(), 1005);

    // Held over the end of the application to show that the reference turns empty and does not
    // point to data that is gone.
    const auto data = GameServices::Data();
    _application.reset();
    EXPECT_FALSE(data);
    EXPECT_FALSE(GameServices::Data() || GameServices::Game() || GameServices::LocalData() ||
                 GameServices::Localization() || GameServices::CoroutineRunner());
    // Using a missing service throws, so a late caller gets an exception instead of reading freed
    // memory.
    EXPECT_THROW(GameServices::Game()->GameActions.Restart(), std::logic_error);
    // Without data there is no server time left, yet the call still answers with a later time.
    EXPECT_GT(GameServices::GetCurrentTimestamp(), 1005);
}

// The comparison is exact: small letters or a space at the end make it a different name, and such
// a name counts as Velmora.
TEST(GameCodeNameTest, OnlyTheExactNamesAreKestrow) {
    for (const char* name : {"Kestrow", "Kestrow DEV"}) EXPECT_EQ(GameCodeNameOf(name), GameCodeName::Kestrow);
    for (const char* name : {"Velmora", "kestrow", "Kestrow "}) EXPECT_EQ(GameCodeNameOf(name), GameCodeName::Velmora);
}

}  // namespace
}  // namespace Velmora
