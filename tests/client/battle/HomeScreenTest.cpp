#include "engine/canvas/Image.h"
#include "engine/text/Label.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class HomeScreenTest : public ShellTest {
protected:
    // Without the world's battles, and with a server that sends none when it is asked.
    void GoToEmptyHome() {
        GoHome();
        Answer("logged/battle/getbattlesinfo");
        Data().BattleLog.Clear();
        Fill(R"({"battle_log": {}})");
        Fill(R"({"guilds": {"900": {"n": "<b>Rivals"}}})");
        StepFrames(2);
    }

    // The player's guild is the second one, and has 7 points against `id`. The times count from now.
    void AddBattle(int id, int start, int end) {
        Fill(fmt::format(R"({{"battle_log": {{"{0}": {{"guild1": 900, "guild2": {1}, "r1": {0}, "r2": 7, "sday": 2,
                              "livets": {2}, "linescnt": 1, "linesec": {3}}}}}}})",
                         id, Data().Player.GuildId.Value, GameServices::GetCurrentTimestamp() + start, end - start));
        StepFrames(2);
    }

    std::vector<std::string> IdsIn(std::string_view list) {
        std::vector<std::string> ids;
        for (const auto& slot : Find(list)->Children())
            if (slot->IsActive()) ids.push_back(slot->Find("Score2")->Get<Label>()->Text());
        return ids;
    }
};

TEST_F(HomeScreenTest, ListsTheOwnGuildsBattlesWithItOnTheLeft) {
    GoToEmptyHome();
    EXPECT_FALSE(LocalData().ShowPlayAsAGuestButton.Get());
    EXPECT_TRUE(IsShown("Main/NoBattles"));
    TakePictures("home-no-battles");

    AddBattle(11, -100, 900);
    AddBattle(12, 300, 600);
    AddBattle(13, -900, -60);
    EXPECT_FALSE(IsShown("Main/NoBattles"));
    EXPECT_THAT(IdsIn("Main/Battles"), ElementsAre("11", "12"));
    EXPECT_THAT(IdsIn("Main/FinishedBattles"), ElementsAre("13"));
    EXPECT_EQ(TextOf("Battles/Score1"), "7");
    EXPECT_EQ(TextOf("Battles/Guild2/Name"), "<b>Rivals");
    EXPECT_TRUE(IsShown("FinishedBattles/Ended"));
    Drag({0, -200}, {0, 200});
    TakePictures("home-three-states");
    EXPECT_GT(Find("Main/Clouds")->Placement.Position.Y, 0);

    Fill(R"({"static_gamesettings": {"battles_sorting_enabled": true}})");
    GameServices::Rise(TutorialStoppedEventData());
    StepFrames(2);
    EXPECT_THAT(IdsIn("Main/Battles"), ElementsAre("12", "11"));
}

TEST_F(HomeScreenTest, ABattleBeginsByItselfAndItsEndAsksForTheListOnce) {
    GoToEmptyHome();
    AddBattle(11, 3, 8);
    EXPECT_TRUE(IsShown("Battles/Upcoming"));
    TakeTasks();

    StepSeconds(5);
    EXPECT_TRUE(IsShown("Battles/Running"));
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getbattlesinfo")));

    StepSeconds(6);
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/getbattlesinfo").Times(1));
}

TEST_F(HomeScreenTest, AReusedSlotDropsTheFormerGuildsFlag) {
    GoHome();
    const Ref<Image> flag = Find("Battles/Guild2/Flag")->Get<Image>();
    ASSERT_TRUE(StepUntil([&] { return flag->IsEnabled(); }));

    AddBattle(11, -9000, 900);  // began first, against a guild of no country
    EXPECT_EQ(IdsIn("Main/Battles").front(), "11");
    EXPECT_FALSE(flag->IsEnabled());
}

TEST_F(HomeScreenTest, TheLowestRowCanBeScrolledClearOfTheNotices) {
    GoHome();
    Fill(fmt::format(R"({{"maintenance_upcomming": {}}})", GameServices::GetCurrentTimestamp() + 600));
    GameServices::Rise(NetworkStatusEvent{NetworkStatusEvent::StatusType::Error});
    for (int pull = 0; pull < 3; ++pull) Drag({0, -200}, {0, 300});
    ASSERT_TRUE(StepUntilShown("NoConnection"));
    TakePicture("home-notices");

    for (const char* list : {"Main/Battles", "Main/FinishedBattles"})
        for (const auto& row : Find(list)->Children())
            for (const char* notice : {"NoConnection", "UpcomingNotice"})
                EXPECT_GE(row->WorldBounds().Min.Y, Find(notice)->WorldBounds().Max.Y) << list << ", " << notice;
}

TEST_F(HomeScreenTest, ShowsTheWorldsBattlesAndATapAsksForThePreview) {
    GoHome();
    EXPECT_EQ(IdsIn("Main/Battles").size(), 3u);
    TakePictures("home-battles");

    Tap("Battles/Fight");
    StepFrames(3);
    EXPECT_THAT(Problems(), Contains(testing::HasSubstr("BattlePreview")));
}

}  // namespace
}  // namespace Velmora
