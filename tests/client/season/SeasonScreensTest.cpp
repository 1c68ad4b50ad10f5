#include "client/season/league/SeasonPanelBossEventSlot.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Template.h"
#include "tests/support/client/ShellTest.h"
#include "tests/support/framework/EnvironmentVariable.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

struct SeasonScreensTest : ShellTest {
    using ShellTest::ShellTest;

    void Open(const char* button, const char* screen) {
        StepSeconds(0.4);
        Tap(button);
        ASSERT_TRUE(StepUntilShown(screen));
        Settle();
        StepSeconds(0.4);
    }
    void OpenSeason() { Open("SeasonBanner", "Panels/SeasonPanel"); }
    void OpenLeague() {
        ScrollTo("Division/Schedule");
        Open("Division/Schedule", "Panels/SeasonBattles");
    }

    std::vector<Engine::Ref<SceneObject>> Rows(std::string_view list) {
        std::vector<Engine::Ref<SceneObject>> rows;
        for (const auto& row : Find(list)->Children())
            if (row->IsActive()) rows.push_back(Engine::Ref<SceneObject>(&*row));
        return rows;
    }
    std::int64_t Now() { return GameServices::GetCurrentTimestamp(); }
    std::string OwnPlace() { return std::to_string(Data().LeagueRanking.GetGuildPlace(10)); }
};

struct ProductSeasonScreensTest : SeasonScreensTest, WithParamInterface<const char*> {
    ProductSeasonScreensTest() : SeasonScreensTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductSeasonScreensTest, Values("velmora", "kestrow"));

TEST_P(ProductSeasonScreensTest, TheBannerLeadsToTheLeagueAndItsSchedule) {
    GoHome();
    Settle();
    EXPECT_EQ(TextOf("SeasonBanner/SeasonNumber"), "Season 1");
    EXPECT_TRUE(IsShown("SeasonBanner/Badge/Dot"));
    EXPECT_EQ(TextOf("Battles/Day"), "Day 3 of 7");
    const std::string place = TextOf("SeasonBanner/GuildPlace");
    TakePictures(_product + "-season-banner");

    OpenSeason();
    EXPECT_EQ(place, "#" + OwnPlace());
    EXPECT_EQ(TextOf("SeasonPanel/Header/SeasonName"), _product == "kestrow" ? "Heatwave" : "Season of Embers");
    EXPECT_TRUE(IsShown("Guilds/Guild5") && IsShown("Guilds/IsOwn/Outline") && IsShown("Players/Player4"));
    TakePictures(_product + "-season");
    ScrollTo("SeasonPanel/Players");
    TakePictures(_product + "-season-players");
    ASSERT_TRUE(StepUntilShown("FirstChest/ChestBanner"));
    ScrollTo("SeasonPanel/Chests");
    TakePictures(_product + "-season-chests");
    Open("FirstChest/ChestBanner", "Panels/ChestPreview");
    PanelsManager::GetShowedPanel(PanelType::ChestPreviewPanel)->Close();
    ASSERT_TRUE(StepUntilShown("Panels/SeasonPanel"));

    OpenLeague();
    const auto guilds = Rows("Ranking/Rows");
    ASSERT_THAT(guilds, SizeIs(16));
    for (const int row : {0, 2}) Tap(*guilds[row]->Find("Rewards"));
    PanelsManager::GetShowedPanel(PanelType::SeasonBattles)->RequestRefreshedData();
    Settle();
    EXPECT_FALSE(guilds[0]->Find("Bubble")->IsActive());
    EXPECT_TRUE(guilds[2]->Find("Bubble")->IsActive());
    EXPECT_TRUE(guilds[9]->Find("Rewards")->IsActive());
    EXPECT_FALSE(guilds[10]->Find("Rewards")->IsActive());
    TakePictures(_product + "-league");

    Open("SeasonBattles/ToSchedule", "ScheduleTab");
    const auto days = Rows("DayRow");
    const auto today = std::ranges::find_if(days, [](const auto& day) { return day->Find("Today")->IsActive(); });
    ASSERT_TRUE(today > days.begin() && today < days.end() - 1);
    EXPECT_TRUE((*today)->Find("Outline")->IsActive());
    EXPECT_NEAR((*today)->WorldPosition().X, Find("Days")->WorldPosition().X, 1);
    TakePictures(_product + "-schedule");
    ScrollTo(*Rows("ScheduleTab/Battles/Rows")[5]);
    TakePictures(_product + "-schedule-later");
    Tap(*today[-1]);
    EXPECT_FALSE((*today)->Find("Outline")->IsActive());
    TakePictures(_product + "-schedule-yesterday");
}

TEST_F(SeasonScreensTest, AnOpenScreenShowsTheNextSeasonFromItsBeginningOn) {
    GoHome();
    Gameplay().BattleActions.BattleRollDices(
        {.BattleId = 103, .Line = 9, .Multiplier = 20, .ForEnergyOffer = true, .ForcedMove = RollSlotType::Attack});
    OpenSeason();
    EXPECT_NE(TextOf("Guild1/Done"), "0");
    EXPECT_EQ(TextOf("OwnPoints/Amount"), "20");
    TakeTasks();
    Control("endseason");
    EXPECT_TRUE(StepUntil([&] { return TextOf("Guild1/Done") == "0"; }));
    Settle();
    EXPECT_THAT(TakeTasks(), testing::Contains("logged/player/getindividualseasonranking"));
    EXPECT_EQ(TextOf("OwnPoints/Amount"), "0");
    EXPECT_EQ(Data().LeaguePreview.CountOfDays(Data().Season.StartTimestamp.Value), 7u)
        << "it began in the middle of one";

    OpenLeague();
    const std::int64_t firstDay = Data().LeaguePreview.GetAllDays().front().time_since_epoch().count();
    _clock->Advance(86400);
    Control("endseason");
    EXPECT_TRUE(StepUntil(
        [&] { return Data().LeaguePreview.GetAllDays().front().time_since_epoch().count() == firstDay + 1; }));
    EXPECT_EQ(TextOf("Ranking/Rows/Done"), "0");
}

TEST_F(SeasonScreensTest, DaysAreThoseOfTheDevicesCalendar) {
    GoHome();
    const std::int64_t midnight = Now() - Now() % 86400 + 3 * 86400;
    Answer("logged/battle/getleague",
           fmt::format(R"({{"league_preview": [{{"g1": 10, "g2": 20, "ts": {}}}, {{"g1": 30, "g2": 40, "ts": {}}},
                                               {{"g1": 10, "g2": 77, "ts": {}}}]}})",
                       midnight + 3600, midnight + 11 * 3600, midnight + 23 * 3600 + 1800));
    OpenSeason();
    const struct {
        const char *Zone, *FirstHour;
        std::size_t Days, BattlesOfFirstDay;
    } cases[] = {{"UTC0", "01:00", 1, 3}, {"EAST-12", "13:00", 2, 2}, {"WEST11", "14:00", 2, 1}};
    for (const auto& c : cases) {
        const EnvironmentVariable zone("TZ", c.Zone);
        tzset();
        OpenLeague();
        Open("SeasonBattles/ToSchedule", "ScheduleTab");
        EXPECT_THAT(Rows("DayRow"), SizeIs(c.Days)) << c.Zone;
        EXPECT_THAT(Rows("ScheduleTab/Battles/Rows"), SizeIs(c.BattlesOfFirstDay)) << c.Zone;
        EXPECT_EQ(TextOf("DayRow/Hour"), c.FirstHour);
        EXPECT_EQ(Data().LeaguePreview.CountOfDays(midnight), 1u)
            << c.Zone << ": a season's day is no day of a calendar";
        Open("SeasonBattles/Back", "Panels/SeasonPanel");
    }
    tzset();
}

TEST_F(SeasonScreensTest, TwoCalmTapsOnTheBackArrowLeadHome) {
    GoHome();
    OpenSeason();
    OpenLeague();
    Tap("SeasonBattles/Back");
    StepSeconds(0.3);
    Tap("SeasonPanel/Back");
    EXPECT_TRUE(StepUntilShown("Panels/Main"));
}

TEST_F(SeasonScreensTest, TheScreenFollowsItsChestsAndBearsWhatIsMissing) {
    GoHome();
    Data().Season.Chests.Clear();
    Fill(fmt::format(R"({{"static_chests": [{{"id": 4, "lvl": 9}}],
        "season": {{"chests": [{{"id": 1, "e": {}}}, {{"id": 2}}, {{"id": 3}}, {{"id": 4}}, {{"id": 5, "s": {}}}]}}}})",
                     Now() + 8, Now() + 999));
    OpenSeason();
    EXPECT_THAT(Rows("SeasonPanel/Chests"), SizeIs(3));
    EXPECT_TRUE(StepUntil([&] { return Rows("SeasonPanel/Chests").size() == 2; }, 12));

    // These are asked for with another season.
    for (const char* task : {"battle/getleague", "battle/getleagueranking", "player/getindividualseasonranking"})
        Answer(fmt::format("logged/{}", task));
    Fill(R"({"season": {"no": 99}, "league_ranking": [[77, 1, 1, 1], [10, 0, 0, 1]], "league_preview": []})");
    EXPECT_EQ(TextOf("SeasonPanel/Header/Number"), "Season 1");
    EXPECT_EQ(TextOf("Guild1/Place") + TextOf("Guild1/Name"), "1");
    EXPECT_EQ(TextOf("Guild2/Name"), "Ember Wardens");
    EXPECT_FALSE(IsShown("Guild3"));
    Fill(R"({"league_ranking": [[20, 1, 1, 1]], "league_preview": []})");
    EXPECT_FALSE(IsShown("Guild1"));
    Fill(R"({"players_season_ranking": []})");
    EXPECT_TRUE(IsShown("NoRanking") && !IsShown("PlayerRows"));
    EXPECT_THAT(Problems(), Each(HasSubstr("will not load bundle with id: 0")));  // these have no banner
}

TEST_F(SeasonScreensTest, TheBannerAsksForPlacesWhenPointsChangeAndMayOpenTheOldScreen) {
    GoHome();
    for (const auto& [points, asks] : {std::pair(30, false), {30, false}, {45, true}}) {
        Settle();
        TakeTasks();
        Fill(fmt::format(R"({{"player": {{"spass": {{"pts": {}, "tkn_n": 3}}}}}})", points));
        Settle();
        EXPECT_THAT(TakeTasks(), Contains("logged/battle/getleaguestats").Times(asks)) << points;
        EXPECT_EQ(TextOf("SeasonBanner/Points"), fmt::format("{}/100", points));
    }
    Fill(R"({"player": {"spass": {"pts": 50, "tkn_n": 0}}})");  // the first tier needs no points
    EXPECT_TRUE(IsShown("SeasonBanner/TierWaits") && !IsShown("SeasonBanner/Points"));
    EXPECT_THAT(TextOf("SeasonBanner/TierWaits"), HasSubstr("With premium")) << "150 of 180 energy";
    TakePictures("season-banner-tier-waits");
    Fill(R"({"player": {"spass": {"pts": 100}}})");  // the third tier's premium reward has no room
    EXPECT_EQ(TextOf("SeasonBanner/TierWaits"), "A reward is waiting!");
    Fill(fmt::format(R"({{"player": {{"spass": {{"pts": 50, "ex": {}}}}}}})",
                     GameServices::GetCurrentTimestamp() + 900));
    EXPECT_EQ(TextOf("SeasonBanner/TierWaits"), "A reward is waiting!") << "premium is bought";
    Fill(R"({"static_gamesettings": {"use_old_season_panel_v3": true, "season_rank_by_towers": true}})");
    Open("SeasonBanner", "Panels/SeasonPanelOld");
    EXPECT_FALSE(IsShown("Guild1/Won") || IsShown("PlayerRows") || IsShown("ChestBanner"));
    TakePictures("season-old");
}

TEST_F(SeasonScreensTest, ABossEventsRowCountsDownToItsStartAndThenToItsEnd) {
    GoHome();
    const auto row = Instantiate(Template::Load("Widgets/Season/BossEventSlot"), *Find("Main/Season"));
    const auto slot = row->Get<SeasonPanelBossEventSlot>();
    const auto event = Data().BattleLog.GetBattle(105);
    ASSERT_TRUE(event);
    slot->Setup(event.get(), Late([&] { slot->Setup(event.get(), {}); }));
    row->SetActive(true);
    EXPECT_EQ(TextOf("BossEventSlot/State"), "Boss event begins");
    TakePictures("season-boss-row");
    Settle();
    _clock->Advance(static_cast<double>(event->Actions().GetStartTimestamp() - Now()));
    EXPECT_TRUE(StepUntil([&] { return TextOf("BossEventSlot/State") == "Boss event ends"; }));
}

}  // namespace
}  // namespace Velmora
