/*
 * Drives the popups that tell a player at home about a boss event and its skirmish, against a
 * world filled with one made-up event. BeginEvent sets the event's remaining time and the reminder
 * switch, then toggles the popup queue so that it looks again. What was announced is kept in local
 * data between visits, so the steps of the first test build on each other and their order matters.
 */
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::ElementsAre;

class EventInfoTest : public ShellTest {
protected:
    // Event 500, of definition 7, began ten minutes ago.
    void BeginEvent(int secondsLeft, bool showsReminder) {
        const std::int64_t now = GameServices::GetCurrentTimestamp();
        Fill(fmt::format(R"({{"static_bossevents": [{{"id": 7, "p": 1201, "i": 1202}}],
                              "static_gamesettings": {{"show_event_reminder_popup": {}}},
                              "battle_log": {{"500": {{"typ": "event", "eid": 7, "livets": {}, "endts": {}}}}}}})",
                         showsReminder, now - 600, now + secondsLeft));
        ComeHomeAgain();
    }

    void ComeHomeAgain() {
        // The player never leaves home. Switching the queue's object off and on stands for a
        // return.
        const Ref<SceneObject> queue = Find("Main/Popups");
        queue->SetActive(false);
        queue->SetActive(true);
        Settle();
        StepSeconds(0.5);
    }

    bool WaitForArtwork(const std::string& popup) {
        return WaitUntil([&] { return IsShown(popup + "/Artwork/Time"); });
    }
};

TEST_F(EventInfoTest, AnnouncesAnEventOnceAndItsSkirmishOnce) {
    GoHome();
    LocalData().SeenSeasonEventPopups.Set({3});
    BeginEvent(7200, true);
    ASSERT_TRUE(WaitForArtwork("EventInfo"));
    // The stored id is the definition's 7, not the event's 500, and the 3 set before is gone.
    EXPECT_THAT(LocalData().SeenSeasonEventPopups.Get(), ElementsAre(7));
    TakePictures("event-info");
    Tap("EventInfo/Close");
    StepSeconds(1);
    EXPECT_FALSE(IsShown("EventInfo") || IsShown("EventInfoSkirmishReminder"));

    BeginEvent(600, false);
    EXPECT_FALSE(IsShown("EventInfo") || IsShown("EventInfoSkirmishReminder"));

    BeginEvent(600, true);
    ASSERT_TRUE(WaitForArtwork("EventInfoSkirmishReminder"));
    TakePictures("event-skirmish");
    Answer("logged/battle/getbattle");  // the server does not know this one
    Tap("EventInfoSkirmishReminder/Go");
    StepSeconds(1);
    EXPECT_TRUE(IsShown("Panels/BossEvent"));
    Tap("BottomMenu/Home");
    StepSeconds(0.5);
    ComeHomeAgain();
    EXPECT_FALSE(IsShown("EventInfo") || IsShown("EventInfoSkirmishReminder"));

    // With both lists empty the event counts as news again, so its own popup comes before the
    // skirmish reminder.
    for (auto* seen : {&LocalData().SeenSeasonEventPopups, &LocalData().SeenEventsSkirmishPopups}) seen->Set({});
    BeginEvent(600, true);
    ASSERT_TRUE(WaitForArtwork("EventInfo"));
    Tap("EventInfo/Close");
    StepSeconds(1);
    ComeHomeAgain();
    EXPECT_FALSE(IsShown("EventInfoSkirmishReminder")) << "the player has just heard of it";
}

TEST_F(EventInfoTest, ShowsTheEventsEndAndLetsTheQueueGoOn) {
    GoHome();
    BeginEvent(6, true);
    ASSERT_TRUE(WaitForArtwork("EventInfo"));
    EXPECT_TRUE(IsShown("EventInfo/Go"));
    ASSERT_TRUE(StepUntilShown("EventInfo/Ended", 7));
    EXPECT_FALSE(IsShown("EventInfo/Go"));
    TakePictures("event-ended");

    // Empties the record, so the version request found below can only have come after the popup
    // closed.
    TakeTasks();
    Tap("EventInfo/Close");
    StepSeconds(0.5);
    Settle();
    EXPECT_THAT(TakeTasks(), testing::Contains("unlogged/getlatestclientversion"));
}

}  // namespace
}  // namespace Velmora
