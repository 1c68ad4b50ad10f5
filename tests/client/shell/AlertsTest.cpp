#include "client/shell/alerts/ErrorNotifier.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/runtime/GameStates.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using Status = NetworkStatusEvent::StatusType;
using testing::Contains;
using testing::HasSubstr;

class AlertsTest : public ShellTest {
protected:
    AlertsTest() { GoHome(); }
};

TEST_F(AlertsTest, ANewAlertReplacesTheLastAndStaysItsWholeTime) {
    ErrorNotifier::ShowAlert("T_DAYS", 5);
    EXPECT_EQ(TextOf("AlertBanner"), "5 days");
    StepSeconds(1);
    GameServices::Rise(ErrorEventData{"Your guild cannot take part in this battle, because it has too few members."});
    ErrorNotifier::ShowAlertTranslated("");
    StepSeconds(1.2);
    EXPECT_THAT(TextOf("AlertBanner"), HasSubstr("too few members"));
    TakePicture("alert");
    StepSeconds(1);
    EXPECT_FALSE(IsShown("AlertBanner"));

    RiseGameState<GameStateCritical>("the server says no");
    Step();
    EXPECT_EQ(TextOf("AlertBanner"), "the server says no");
}

TEST_F(AlertsTest, WithoutABannerAnAlertIsOnlyLogged) {
    Find("Alert")->Destroy();
    Step();
    ErrorNotifier::ShowAlertTranslated("unseen");
    EXPECT_THAT(Log(), Contains("error notifier is not present, skipping alert"));
}

TEST_F(AlertsTest, TheIndicatorShowsOnlyAFailureThatLasts) {
    const auto tell = [this](Status status, double secondsAfter) {
        GameServices::Rise(NetworkStatusEvent{status});
        StepSeconds(secondsAfter);
        return IsShown("NoConnection");
    };
    EXPECT_FALSE(tell(Status::Error, 2));
    EXPECT_FALSE(tell(Status::Connected, 1.5));
    EXPECT_FALSE(tell(Status::Error, 2));
    EXPECT_TRUE(tell(Status::Error, 1.2)) << "the second failure does not put the showing off";
    TakePictures("no-connection");
    EXPECT_FALSE(tell(Status::ServerDown, 0.1));
}

TEST_F(AlertsTest, AnAnnouncedMaintenanceIsCountedDownAndThenAskedFor) {
    const auto announce = [this](int inSeconds) {
        Fill(fmt::format(R"({{"maintenance_upcomming": {}}})", GameServices::GetCurrentTimestamp() + inSeconds));
    };
    announce(-1);
    EXPECT_FALSE(IsShown("UpcomingNotice"));
    // At the start of a second, or the next one might begin before the text is read.
    ASSERT_TRUE(StepUntil(
        [second = GameServices::GetCurrentTimestamp()] { return GameServices::GetCurrentTimestamp() != second; }));
    announce(4000);
    EXPECT_EQ(TextOf("UpcomingTime"), "1:06:41");
    TakePictures("maintenance-upcoming");

    Answer("unlogged/checkmaintenance", R"({"maintenance_on": 60})");
    announce(1);
    ASSERT_TRUE(StepUntil([this] { return !IsShown("UpcomingNotice"); }, 4));
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("unlogged/checkmaintenance"));
}

TEST_F(AlertsTest, TheCoverStaysUntilThePlayerIsBackAndNoRequestIsOpen) {
    EXPECT_FALSE(IsShown("ReloadCover"));
    Control("drop");
    ASSERT_TRUE(StepUntilShown("ReloadCover"));
    ASSERT_TRUE(WaitUntil([this] { return !IsShown("ReloadCover"); }));

    RiseGameState<GameStateSoftReloadStarted>();
    RiseGameState<GameStateSoftReloadFinished>();
    StepSeconds(0.5);  // a short one needs no notice
    TakePictures("reload");
    EXPECT_TRUE(IsShown("ReloadCover/PleaseWait")) << "nobody has logged in";
    Control("silence on");
    Client().SendMessage(UnLoggedMessage("nop"));
    GameServices::Rise(PlayerLoggedInEventData{});
    StepFrames(35);
    EXPECT_TRUE(IsShown("ReloadCover")) << "a request is open";
}

TEST_F(AlertsTest, OnlyALongStayInTheBackgroundIsCovered) {
    for (const auto& [seconds, isCovered] : {std::pair{9.5, false}, {10.5, true}}) {
        Core().ApplicationController.NotifyApplicationPaused(true);
        _clock->Advance(seconds);
        Core().ApplicationController.NotifyApplicationPaused(false);
        EXPECT_EQ(StepUntilShown("ReloadCover", 0.5), isCovered) << seconds;
        Settle();
        EXPECT_TRUE(WaitUntil([this] { return !IsShown("ReloadCover"); }));
    }
}

TEST_F(AlertsTest, TheCoverGivesWayWhereNoLoginFollows) {
    for (const char* control : {"maintenance 60", "version 9.0.0"}) {
        RiseGameState<GameStateSoftReloadStarted>();
        ASSERT_TRUE(StepUntilShown("ReloadCover"));
        Control(control);
        StepFrames(2);
        EXPECT_FALSE(IsShown("ReloadCover")) << control;
    }
}

}  // namespace
}  // namespace Velmora
