/*
 * Checks the home screen's lists of battles, results and seasons, and that its icons, rows and
 * notices don't cover one another. Most tests start from an emptied battle log, push small JSON
 * updates into the client's data, step a few frames and read the scene back. Scores double as ids,
 * which is how the tests tell the rows apart. Countdown tests empty the task record first, then
 * let time pass and count the requests for the battle list.
 */
#include "client/battle/home/BattleHeroPreviews.h"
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
        // Guild 900 is the opponent in AddBattle. Its name holds a tag so that a test can see it
        // shown as plain text.
        Fill(R"({"guilds": {"900": {"n": "<b>Rivals"}}})");
        StepFrames(2);
    }

    // The player's guild is the second one, and has 7 points against `id`. The times count from now.
    void AddBattle(int id, int start, int end) {
        // The id is also the score of guild 900, the first guild, so the opponent's score label
        // names the battle. A call with 11, -100 and 900 makes a battle with a single line of 1000
        // seconds that began 100 seconds ago.
        Fill(fmt::format(R"({{"battle_log": {{"{0}": {{"guild1": 900, "guild2": {1}, "r1": {0}, "r2": 7, "sday": 2,
                              "livets": {2}, "linescnt": 1, "linesec": {3}}}}}}})",
                         id, Data().Player.GuildId.Value, GameServices::GetCurrentTimestamp() + start, end - start));
        StepFrames(2);
    }

    // Reads the opponent's score, which equals the id, from the active slots in their order on
    // screen. Slots that are switched off are skipped, since they may still hold old text.
    std::vector<std::string> IdsIn(std::string_view list) {
        std::vector<std::string> ids;
        for (const auto& slot : Find(list)->Children())
            if (const auto score = slot->Find("Score2"); score && slot->IsActive())
                ids.push_back(score->Get<Label>()->Text());
        return ids;
    }
};

TEST_F(HomeScreenTest, ListsTheOwnGuildsBattlesWithItOnTheLeft) {
    GoToEmptyHome();
    EXPECT_FALSE(LocalData().ShowPlayAsAGuestButton.Get());
    EXPECT_TRUE(IsShown("Main/NoBattles"));
    TakePictures("home-no-battles");

    // One battle for each state: 11 is running, 12 begins in 300 seconds, and 13 ended a minute
    // ago and so belongs to the other list.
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

    // With sorting on, the two change places: 12 begins later than 11 but ends sooner, after 600
    // seconds instead of 900.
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

    // Five seconds lie between the start at 3 and the end at 8. The start alone must not cause a
    // request.
    StepSeconds(5);
    EXPECT_TRUE(IsShown("Battles/Running"));
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getbattlesinfo")));

    // Now 11 seconds have gone by, past the end at 8. Exactly one request is allowed, however many
    // frames see the ended battle.
    StepSeconds(6);
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/getbattlesinfo").Times(1));
}

TEST_F(HomeScreenTest, AReusedSlotDropsTheFormerGuildsFlag) {
    GoHome();
    const Ref<Image> flag = Find("Battles/Guild2/Flag")->Get<Image>();
    // The slot must have shown a flag before it is reused, or the last check would prove nothing.
    ASSERT_TRUE(StepUntil([&] { return flag->IsEnabled(); }));

    AddBattle(11, -9000, 900);  // began first, against a guild of no country
    EXPECT_EQ(IdsIn("Main/Battles").front(), "11");
    EXPECT_FALSE(flag->IsEnabled());
}

TEST_F(HomeScreenTest, TheLowestRowCanBeScrolledClearOfTheNotices) {
    GoHome();
    Fill(fmt::format(R"({{"maintenance_upcomming": {}}})", GameServices::GetCurrentTimestamp() + 600));
    GameServices::Rise(NetworkStatusEvent{NetworkStatusEvent::StatusType::Error});
    // Several pulls, so that the list surely reaches its end before the rows are measured.
    for (int pull = 0; pull < 3; ++pull) Drag({0, -200}, {0, 300});
    ASSERT_TRUE(StepUntilShown("NoConnection"));
    TakePicture("home-notices");

    // Y grows upwards, so a row is clear when its lower edge is not below the upper edge of the
    // notice at the bottom.
    for (const char* list : {"Main/Battles", "Main/FinishedBattles"})
        for (const auto& row : Find(list)->Children())
            EXPECT_GE(row->WorldBounds().Min.Y, Find("NoConnection")->WorldBounds().Max.Y) << list;
    EXPECT_GE(Find("UpcomingNotice")->WorldBounds().Min.Y, Find("Main/List")->WorldBounds().Max.Y) << "above all rows";
}

TEST_F(HomeScreenTest, ShowsTheWorldsBattlesAndATapAsksForThePreview) {
    GoHome();
    EXPECT_EQ(IdsIn("Main/Battles").size(), 3u);
    TakePictures("home-battles");

    Tap("Battles/Fight");
    EXPECT_TRUE(StepUntilShown("BattlePreview"));
}

TEST_F(HomeScreenTest, AnEndedBattleShowsAsItsRewardUntilThatIsClaimed) {
    GoToEmptyHome();
    AddBattle(13, -900, -60);
    // As in AddBattle, the id is also the opponent's score, so IdsIn can read the results too.
    const auto addResult = [this](int id, int layout, int opponent) {
        Fill(fmt::format(R"({{"gifts": {{"{0}": {{"layout": {1}, "ts": 1, "expts": {2}, "g1": {3}, "g2": {4},
                                                  "r1": {0}, "r2": 7}}}}}})",
                         id, layout, GameServices::GetCurrentTimestamp() + 600, opponent, Data().Player.GuildId.Value));
        StepFrames(2);
    };
    addResult(51, 2, 20);    // against another guild
    addResult(52, 16, 900);  // in a tournament
    // Neither result replaces battle 13: the first names guild 20 instead of 900, and the second
    // names 900 but has the tournament's layout. Only 53 below matches in both.
    EXPECT_THAT(IdsIn("Main/FinishedBattles"), ElementsAre("13"));
    EXPECT_TRUE(StepUntil([this] { return TextOf("Results/Kind") == "Tournament"; }));

    addResult(53, 2, 900);
    EXPECT_THAT(IdsIn("Main/Results"), ElementsAre("53", "52", "51"));
    EXPECT_THAT(IdsIn("Main/FinishedBattles"), ElementsAre());
    TakePictures("home-rewards");

    // Deleting the result stands for claiming it, and the finished battle takes its place in the
    // list again.
    Fill(R"({"gifts": {"53": {"del": 1}}})");
    StepFrames(2);
    EXPECT_THAT(IdsIn("Main/FinishedBattles"), ElementsAre("13"));
}

TEST_F(HomeScreenTest, WithoutBattlesItCountsDownToTheNewSeasonWhichResetsWhatWasSeen) {
    GoToEmptyHome();
    LocalData().SeenSeasonPlayerRankingRewards.Set(true);
    LocalData().SeasonPassNoEnergyForceChance.Set(3);
    Fill(fmt::format(R"({{"season": {{"no": 1, "s_end": {}}}, "guilds": {{"900": {{"n": "R"}}}}}})",
                     GameServices::GetCurrentTimestamp() + 3));
    EXPECT_TRUE(IsShown("Main/NewSeason"));
    // A season that is about to end resets nothing yet. That waits for the new number further
    // down.
    EXPECT_TRUE(LocalData().SeenSeasonPlayerRankingRewards.Get());
    TakeTasks();
    // Five seconds carry the countdown past its end at 3, which must ask for the list once and not
    // in every frame.
    StepSeconds(5);
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/getbattlesinfo").Times(1));

    // The change from season 1 to 2 is what clears the seen flag and the counter and saves the new
    // number.
    Fill(R"({"season": {"no": 2}})");
    EXPECT_EQ(LocalData().SavedSeasonNo.Get(), 2);
    EXPECT_FALSE(LocalData().SeenSeasonPlayerRankingRewards.Get());
    EXPECT_EQ(LocalData().SeasonPassNoEnergyForceChance.Get(), 0);
    AddBattle(11, 300, 900);
    EXPECT_FALSE(IsShown("Main/NewSeason"));
}

TEST_F(HomeScreenTest, ARowOfHeroesHidesThePortraitsThatAreLeftOver) {
    GoHome();
    SceneObject& row =
        Show(R"({"name": "Heroes", "BattleHeroPreviews": {"_heroImages": ["A", null, "B", "C"]}, "children": [
        {"name": "A", "use": "Widgets/HeroImage"}, {"name": "B", "use": "Widgets/HeroImage"},
        {"name": "C", "use": "Widgets/HeroImage"}]})");
    // The empty entry in the image list takes no hero: id 0 goes to A and hides it, 102 goes to B,
    // and C is left over. If the gap counted, 102 would be lost on it and B would be hidden.
    row.Get<BattleHeroPreviews>()->Setup(std::vector<std::int64_t>{0, 102});
    EXPECT_THAT((std::vector{IsShown("Heroes/A"), IsShown("Heroes/B"), IsShown("Heroes/C")}),
                ElementsAre(false, true, false));
}

TEST_F(HomeScreenTest, EmptyPlacesLeaveNoGap) {
    GoHome();
    Fill(
        R"({"offers": {"923": {"exp": 1}, "924": {"exp": 1}, "925": {"exp": 1}, "926": {"exp": 1}, "927": {"exp": 1}}})");
    StepFrames(2);
    // The icons sit directly above the battles with the usual space of 12. An empty place between
    // them would widen it.
    EXPECT_NEAR(Find("Main/Icons")->WorldBounds().Min.Y - Find("Main/Battles")->WorldBounds().Max.Y, 12, 0.1);
}

// Runs the same checks for both products, on a server whose world has events.
struct FullHomeScreenTest : ShellTest, testing::WithParamInterface<const char*> {
    FullHomeScreenTest() : ShellTest(GetParam(), Server::WithEvents()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, FullHomeScreenTest, testing::Values("velmora", "kestrow"));

TEST_P(FullHomeScreenTest, WithEverythingOnTheIconsFitAndTheListScrollsClearOfTheBubble) {
    GoHome();
    Fill(R"({"player": {"en_skir": 1, "en_tour": 1}})");
    Find("Main/Bubbles")->Find("Speakers")->SetActive(true);
    StepSeconds(0.2);
    Settle();
    StepSeconds(0.5);
    TakePicture(_product + "-fullhome-offer");
    // The names only say what is claimed. Both rounds tap the same button, which offers the next
    // gift once the first is taken.
    for ([[maybe_unused]] const char* offer : {"battle", "tournament"}) {
        Tap("Bubbles/ClaimGift");
        Settle();
        StepSeconds(0.7);
    }
    StepSeconds(2);  // the server knows of no such energy, and its words would cover the list
    TakePictures(_product + "-fullhome");
    EXPECT_LT(Find("Main/LeftIcons")->WorldBounds().Max.X, Find("Main/RightIcons")->WorldBounds().Min.X);
    EXPECT_LT(Find("TournamentSlot/TournamentName")->WorldBounds().Max.Y, Find("Main/Icons")->WorldBounds().Min.Y);
    // The banner may reach up to 16 units into the bubble's stage before the list is scrolled.
    // After scrolling, the last row must clear it fully.
    EXPECT_GT(Find("Main/SeasonBanner")->WorldBounds().Min.Y, Find("Bubbles/Stage")->WorldBounds().Max.Y - 16);

    for (int pull = 0; pull < 4; ++pull) Drag({0, -100}, {0, 350});
    StepSeconds(1);
    TakePicture(_product + "-fullhome-end");
    EXPECT_GE(Find("Main/FutureTournaments")->WorldBounds().Min.Y, Find("Bubbles/Stage")->WorldBounds().Max.Y);
}

}  // namespace
}  // namespace Velmora
