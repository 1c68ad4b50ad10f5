/*
 * Plays through what can stop or interrupt the home screen: an announced maintenance, a server
 * that is down, a required update and an optional one. Prepared answers and control commands make
 * the server behave as needed, while the test's clock is moved ahead to skip the long waits.
 * LateVersionAnswerTest looks at the gap between the question for the latest version and the
 * offer, in which a maintenance, a popup or a lost connection may come.
 */
#include "client/shell/panels/UpdateAvailablePanel.h"
#include "engine/scene/Time.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameSettings.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using testing::Contains;
using testing::Not;

using MaintenanceAndUpdateTest = ShellTest;

TEST_F(MaintenanceAndUpdateTest, AnAnnouncedMaintenanceEndsWithTheFirstCheckAfterIt) {
    GoHome();
    Control("maintenance 50");
    ASSERT_TRUE(StepUntilShown("ServerMaintenance"));
    EXPECT_THAT(TextOf("ServerMaintenance/Time"), testing::AnyOf("00:50", "00:49"));
    TakePictures("maintenance");

    // The countdown and the check after it must not depend on the game's scaled time. In 54
    // seconds the announced 50 run out, and the client asks the server once. The screen leaves
    // after the scale is back at 1.
    Time::SetScale(0);
    TakeTasks();
    StepSeconds(54);
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("unlogged/checkmaintenance").Times(1));
    EXPECT_TRUE(IsShown("ServerMaintenance"));

    Time::SetScale(1);
    ASSERT_TRUE(StepUntilShown("Main", 15));
    EXPECT_FALSE(IsShown("ServerMaintenance"));
}

// The parameter is the number of seconds by which the server's clock differs from the device's.
class ServerDownTest : public ShellTest, public testing::WithParamInterface<int> {};

TEST_P(ServerDownTest, CountsFifteenMinutesOnAWrongClockAndStartsAgain) {
    GoHome();
    // 1200 seconds are more than the 900 of the wait. A countdown that mixed the two clocks would
    // be over at once or last far too long.
    Data().ServerTimestamp.Set(_clock->GetUnixTimeSeconds() + GetParam());
    Control("refuse 502");
    Control("drop");
    ASSERT_TRUE(StepUntilShown("ServerMaintenance"));
    EXPECT_THAT(TextOf("ServerMaintenance/Time"), testing::AnyOf("15:00", "14:59"));

    Control("refuse 0");
    // With the 2 seconds below, 892 of the 900 have passed and the screen has to stay. The
    // remaining 8 fit well into the 20 seconds of the last wait.
    _clock->Advance(890);
    StepSeconds(2);
    EXPECT_TRUE(IsShown("ServerMaintenance"));
    EXPECT_TRUE(StepUntilShown("Main", 20));
    Problems();  // the connection's own
}
INSTANTIATE_TEST_SUITE_P(Seconds, ServerDownTest, testing::Values(-1200, 1200));

TEST_F(MaintenanceAndUpdateTest, ARequiredUpdateShowsBothVersionsAndStays) {
    GoHome();
    Control("version 1.0.2");
    ASSERT_TRUE(StepUntilShown("GameUpdateRequired"));
    EXPECT_EQ(TextOf("CurrentVersion"), "1.0.1.180");
    EXPECT_EQ(TextOf("MinVersion"), "1.0.2");
    TakePictures("update-required");
    EXPECT_FALSE(IsShown("Main"));
}

TEST_F(MaintenanceAndUpdateTest, ANewerVersionIsOfferedOnceADay) {
    Answer("unlogged/getlatestclientversion", R"({"version_latest": "1.0.2"})");
    GoHome();
    ASSERT_TRUE(StepUntilShown("UpdateAvailable"));
    TakePictures("update-available");
    Tap("UpdateAvailable/Later");
    StepSeconds(1);
    EXPECT_FALSE(IsShown("UpdateAvailable"));

    TakeTasks();
    StartAgain();
    GoHome();
    EXPECT_FALSE(IsShown("UpdateAvailable"));
    // On the same day the client does not even ask, so the missing offer is not just a hidden one.
    EXPECT_THAT(TakeTasks(), Not(Contains("unlogged/getlatestclientversion")));

    // A full day on the test's clock makes the next offer due.
    _clock->Advance(UpdateChecker::DAY_IN_SECONDS);
    StartAgain();
    GoHome();
    ASSERT_TRUE(StepUntilShown("UpdateAvailable"));
    std::vector<std::string> opened;
    // The comma stores the address and then reports success, so no browser is needed.
    Application::Current().OpenUrl = [&](const std::string& address) { return opened.push_back(address), true; };
    const_cast<GameSettings&>(*GameSettings::Get()).AndroidStoreURL = "https://store.example/game";
    Tap("UpdateAvailable/Update");
    StepSeconds(1);
    EXPECT_THAT(opened, testing::ElementsAre("https://store.example/game"));
    EXPECT_FALSE(IsShown("UpdateAvailable"));
}

// What may happen between the question for the latest version and the offer.
class LateVersionAnswerTest : public ShellTest {
protected:
    // Waits until the home screen has done its own work and takes away its requests, so that the
    // next question for the version is the one a test has caused.
    LateVersionAnswerTest() {
        GoHome();
        StepSeconds(0.2);
        Settle();
        StepFrames(2);
        TakeTasks();
    }

    // The event sets the queue of the home screen going again. Waiting for the question takes the
    // tasks away, so a test cannot look for it afterwards.
    void LetTheQueueAsk() {
        GameServices::Rise(TutorialStoppedEventData());
        ASSERT_TRUE(WaitUntil([this] { return std::ranges::count(TakeTasks(), Task) > 0; }));
    }

    static constexpr const char* Task = "unlogged/getlatestclientversion";
};

TEST_F(LateVersionAnswerTest, NothingIsOfferedOnceTheHomeScreenIsGone) {
    // One answer brings both the newer version and the maintenance, so the home screen goes away
    // just when the offer could be made.
    Answer(Task, R"({"version_latest": "1.0.2", "maintenance_on": 60})");
    LetTheQueueAsk();
    ASSERT_TRUE(StepUntilShown("ServerMaintenance"));
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("UpdateAvailable"));
    EXPECT_EQ(LocalData().NextUpdateReminderTs.Get(), 0) << "the day's offer is not used up";
}

// The gift in the answer opens its popup first. The offer must not cover it and comes only once
// the gift is collected.
TEST_F(LateVersionAnswerTest, TheOfferWaitsForAScreenThatTheAnswerBrings) {
    Answer(Task, R"({"version_latest": "1.0.2", "deep_energy": 25})");
    LetTheQueueAsk();
    ASSERT_TRUE(StepUntilShown("RewardsPopup", 2));
    StepSeconds(1);
    EXPECT_FALSE(IsShown("UpdateAvailable"));
    Tap("RewardsPopup/Collect");
    EXPECT_TRUE(StepUntilShown("UpdateAvailable", 2));
}

TEST_F(LateVersionAnswerTest, TheQueueGoesOnWhenTheAnswerIsLostWithTheConnection) {
    // The newer version is already in the data, so an offer is possible although the answer itself
    // does not arrive.
    Fill(R"({"version_latest": "1.0.2"})");
    Control("silence on");
    LetTheQueueAsk();
    Control("silence off");
    Control("drop");
    EXPECT_TRUE(StepUntilShown("UpdateAvailable"));
    Problems();  // the connection's own
}

TEST(VersionOfferTest, OnlyAHigherVersionIsNewer) {
    for (const char* version : {"1.0.2", "1.0.1.181", "1.0.10", "2.0"})
        EXPECT_TRUE(IsNewerThanClient(version)) << version;
    for (const char* version : {"", "soon", "1.0.1", "1.0.1.180", "1.0.1.99", "0.9.9.999"})
        EXPECT_FALSE(IsNewerThanClient(version)) << version;
}

}  // namespace
}  // namespace Velmora
