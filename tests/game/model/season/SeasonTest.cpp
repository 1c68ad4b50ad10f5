/*
 * Checks the season side of the model: chests, the league calendar, rankings, reward tables,
 * tournaments and streaks. A test fills a fresh Root with JSON and then asks it questions.
 * Questions about time get the moment as an argument, so no clock has to be set up, but the
 * calendar depends on the time zone of the process. Lookups that find nothing give null, zero or
 * an empty list, and most tests end on such a case.
 */
#include "game/model/Root.h"
#include "tests/support/framework/EnvironmentVariable.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

using namespace std::chrono;
using Bridge::LeaguePreview;
using testing::ElementsAre;
using testing::IsEmpty;

class SeasonTest : public testing::Test {
protected:
    Bridge::Root _root;
};

TEST_F(SeasonTest, AChestIsOnOfferFromItsStartToItsEnd) {
    // Zero for both start and end means no bounds. Otherwise the start belongs to the period and
    // the end does not: 100 is inside, 200 is outside.
    _root.Update(R"({"season": {"chests": [{"id": 1, "s": 0, "e": 0}, {"id": 2, "s": 100, "e": 200, "op_fr": 0}]}})");
    const auto always = _root.Season.Chests.Find(1), limited = _root.Season.Chests.Find(2);
    for (const auto& [now, isOnOffer] : {std::pair{99, false}, {100, true}, {199, true}, {200, false}}) {
        EXPECT_TRUE(always->AreMetRequirements(now)) << now;
        EXPECT_EQ(limited->AreMetRequirements(now), isOnOffer) << now;
    }

    EXPECT_FALSE(limited->CanBeOpenedForKeys());
    // This record names just the id and op_fr, and it reaches the chest object that the test
    // already holds.
    _root.Update(R"({"season": {"chests": [{"id": 2, "op_fr": 1}]}})");
    EXPECT_TRUE(limited->CanBeOpenedForKeys());
}

// The clocks go forward on 31 March 2024, which has 23 hours.
TEST_F(SeasonTest, LeagueDaysAreThoseOfTheDevicesCalendar) {
    // Has to be set before the first conversion to local time, because the days below are those of
    // this zone and not of UTC.
    const EnvironmentVariable zone("TZ", "CET-1CEST,M3.5.0,M10.5.0/3");
    const local_days saturday = local_days(2024y / 3 / 30), sunday = saturday + days(1), monday = saturday + days(2);
    const LeaguePreview& preview = _root.LeaguePreview;
    // 1711839600 is the first second of Sunday and 1711922400 the first of Monday, 82800 seconds
    // or 23 hours later. The records one second earlier belong to the day before. They are listed
    // out of order, so the order expected below comes from the model.
    _root.Update(R"({"league_preview": [
        {"b": 4, "g1": 10, "g2": 40, "ts": 1711922400},
        {"b": 3, "g1": 30, "g2": 40, "ts": 1711922399},
        {"b": 2, "g1": 20, "g2": 10, "ts": 1711839600},
        {"b": 1, "g1": 10, "g2": 30, "ts": 1711839599},
        {"b": 5, "g1": 20, "g2": 30, "ts": 1712300000}]})");

    // Days without a battle are left out, so Friday follows Monday directly. GetLeagueDay counts
    // along this list from 1, which makes Friday day 4, and gives 0 for an unknown battle.
    EXPECT_TRUE(preview.GetAllDays() == (std::vector{saturday, sunday, monday, monday + days(4)}));
    for (const auto& [battle, day] : {std::pair{1, 1}, {2, 2}, {3, 2}, {4, 3}, {5, 4}, {6, 0}})
        EXPECT_EQ(preview.GetLeagueDay(battle), day) << battle;
    EXPECT_THAT(preview.GetBattles(sunday), ElementsAre(preview.GetBattle(2), preview.GetBattle(3)));
    EXPECT_THAT(preview.GetBattles(monday + days(1)), IsEmpty());
    // A guild is found on either side: 10 is g2 of battle 2, while 30 is g1 of battle 3.
    EXPECT_EQ(preview.GetMyBattle(sunday, 10), preview.GetBattle(2));
    EXPECT_EQ(preview.GetMyBattle(sunday, 30), preview.GetBattle(3));
    EXPECT_FALSE(preview.GetMyBattle(monday, 20));

    const auto start = [&](int battle) { return preview.GetBattle(battle)->GetStartDate(); };
    // Midnights are counted, not spans of 24 hours: 23 hours give 1 here, and a single second
    // before Sunday gives -1.
    EXPECT_EQ(LeaguePreview::GetDaysDifference(start(4), start(2)), 1);
    EXPECT_EQ(LeaguePreview::GetDaysDifference(start(1), start(2)), -1);
    EXPECT_TRUE(LeaguePreview::IsSameDay(start(3), sunday));
    EXPECT_FALSE(LeaguePreview::IsSameDay(start(3), start(4)));
    // A date that is not there equals just another one that is not there.
    EXPECT_FALSE(LeaguePreview::IsSameDay(sunday, std::nullopt));
    EXPECT_TRUE(LeaguePreview::IsSameDay(std::nullopt, std::nullopt));

    // A new preview replaces the old list, so battle 4 on its new day is the sole one left.
    _root.Update(R"({"league_preview": [{"b": 4, "ts": 1711839600}]})");
    EXPECT_TRUE(preview.GetAllDays() == std::vector{sunday});
    _root.Clear();
    EXPECT_FALSE(preview.GetBattle(4));
    EXPECT_TRUE(preview.GetAllDays().empty());
}

TEST_F(SeasonTest, TheRowsAroundAGuildMoveAsLittleAsNeeded) {
    // The window has 2 * Offset + 1 rows and is pushed inward at either end: place 10 of 10 with
    // offset 2 shows 6 to 10. A short list cuts it, a negative offset counts as 0, INT_MAX must
    // not overflow when added to a place, and a guild outside the list gets no rows.
    const struct {
        int Rows, Place, Offset;
        std::vector<int> Places;
    } cases[] = {
        {10, 1, 2, {1, 2, 3, 4, 5}},
        {10, 4, 2, {2, 3, 4, 5, 6}},
        {10, 7, 2, {5, 6, 7, 8, 9}},
        {10, 10, 2, {6, 7, 8, 9, 10}},
        {3, 3, 2, {1, 2, 3}},
        {3, 2, 0, {2}},
        {3, 2, -1, {2}},
        {3, 2, INT_MAX, {1, 2, 3}},
        {3, 4, 2, {}},
        {0, 1, 2, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Place << " of " << c.Rows << ", offset " << c.Offset);
        std::string rows;
        // Place p belongs to guild 100 - p, so a mix-up of places and ids would show.
        for (int place = 1; place <= c.Rows; ++place)
            rows += (place > 1 ? ",[" : "[") + std::to_string(100 - place) + ",0,0,0]";
        _root.Update(R"({"league_ranking": [)" + rows + "]}");

        std::vector<int> places;
        for (const auto& row : _root.LeagueRanking.GetAroundGuild(100 - c.Place, c.Offset)) places.push_back(row.Place);
        EXPECT_EQ(places, c.Places);
    }
}

TEST_F(SeasonTest, PlacesFollowTheLastUpdateAndAreZeroForStrangers) {
    _root.Update(R"({"league_ranking": [[10, 1, 2, 3], [20, 4, 5, 6]]})");
    EXPECT_EQ(_root.LeagueRanking.GetGuildPlace(10), 1);
    // The second ranking swaps the guilds, so places must come from the new order. The extra fifth
    // number in a row is ignored.
    _root.Update(R"({"league_ranking": [[20, 7, 8, 9, 99], [10, 1, 2, 3]], "league_stats": {"10": {"position": 4}},
                     "season_rank_pos": {"42": {"position": 7}}, "static_divisionlevel": [{"div_no": 2, "max_lvl": 30}]})");
    const Bridge::LeagueRankingPosition first = _root.LeagueRanking.Positions().at(0);
    EXPECT_EQ(std::tie(first.Place, first.GuildId, first.LinesWon, first.BattlesWon, first.BattlesDone),
              std::tuple(1, 20, 7, 8, 9));

    EXPECT_EQ(_root.LeagueRanking.GetGuildPlace(10), 2);
    EXPECT_EQ(_root.LeagueRanking.GetGuildPlace(30), 0);
    EXPECT_EQ(_root.LeagueStats.GetGuildPlace(10), 4);
    EXPECT_EQ(_root.LeagueStats.GetGuildPlace(30), 0);
    EXPECT_EQ(_root.SeasonRankingPosition.Get(42), 7);
    EXPECT_EQ(_root.SeasonRankingPosition.Get(43), 0);
    EXPECT_EQ(_root.DivisionLevels.GetCap(2), 30);
    EXPECT_EQ(_root.DivisionLevels.GetCap(3), 0);
}

TEST_F(SeasonTest, RewardsAndTrophiesAreFoundByWhatEarnsThem) {
    // Division 1 with number 11 and division 11 with number 1 would clash if a key ran the digits
    // together. Both "No" and "no" are read as the number, and tournament names are told apart by
    // case.
    _root.Update(R"({
        "static_leaguerewards": [{"div": 1, "no": 11, "reward": {"gems": 1}}, {"div": 11, "no": 1, "reward": {"gems": 2}}],
        "static_playerrankingrewards": [{"No": 1, "reward": {"gems": 3}}, {"no": 2, "reward": {"gems": 4}}],
        "static_bosseventrewards": [{"no": 1, "reward": {"gems": 5}}],
        "static_chestrusherwards": [{"No": 1, "reward": {"gems": 6}}],
        "static_tournamentrewards": [{"m": "Cup", "no": 2}, {"m": "cup", "no": 1}, {"m": "Cup", "no": 1, "reward": {"gems": 7, "trophy": 2}}],
        "static_trophies": [{"id": 1, "div_no": 2, "i": 100}, {"id": 2, "div_no": 2, "i": 200}]})");
    const auto gems = [](const auto& entry) { return entry ? entry->Reward.Gems.Value : 0; };
    EXPECT_EQ(gems(_root.StaticLeagueRewards.GetReward(1, 11)), 1u);
    EXPECT_EQ(gems(_root.StaticLeagueRewards.GetReward(11, 1)), 2u);
    EXPECT_FALSE(_root.StaticLeagueRewards.GetReward(1, 1));
    EXPECT_EQ(gems(_root.PlayerRankingRewards.Get(1)), 3u);
    EXPECT_EQ(gems(_root.PlayerRankingRewards.Get(2)), 4u);
    EXPECT_EQ(gems(_root.GoldRushRewards.Get(1)), 5u);
    EXPECT_EQ(gems(_root.ChestRushRewards.Get(1)), 6u);
    EXPECT_FALSE(_root.ChestRushRewards.Get(2));

    const auto won = _root.StaticTournamentRewards.Get("Cup", 1);
    ASSERT_EQ(gems(won), 7u);
    // The reward names its trophy by id, which leads to asset 200. The search by division takes
    // the first of the two that match.
    EXPECT_EQ(_root.StaticTrophies.Get(won->Reward.StaticTrophyId.Value)->AssetId.Value, 200u);
    EXPECT_EQ(_root.StaticTrophies.GetByDivision(2)->AssetId.Value, 100u);
}

TEST_F(SeasonTest, ATournamentIsActiveUntilItsPreviewEndsAndMovesThroughThreeLocations) {
    // Tournament 5 ends at 200 but stays active until its preview ends at 300, exclusive. Future
    // ones are those that have not started, so the count drops at 100 and again at 400.
    _root.Update(R"({"static_tournaments": [{"id": 5, "i": 1, "i2": 2, "i3": 3}], "tournaments": [
        {"id": 6, "startts": 400, "endts": 500, "endtsprev": 600}, {"id": 5, "startts": 100, "endts": 200, "endtsprev": 300}]})");
    const struct {
        int Now, Active;
        std::size_t Future;
    } times[] = {{99, 0, 2}, {100, 5, 1}, {299, 5, 1}, {300, 0, 1}, {400, 6, 0}};
    for (const auto& time : times) {
        const auto active = _root.Tournaments.GetActive(time.Now);
        EXPECT_EQ(active ? active->StaticId.Value : 0, time.Active) << time.Now;
        EXPECT_EQ(_root.Tournaments.GetFutureTournaments(time.Now).size(), time.Future) << time.Now;
    }

    for (const auto& [line, location] : {std::pair{-1, 1u}, {0, 3}, {4, 3}, {5, 2}, {7, 2}, {8, 1}, {12, 1}})
        EXPECT_EQ(_root.StaticTournaments.Get(5)->GetLocationAssetId(line), location) << line;
}

TEST_F(SeasonTest, OnlyAStreakWithoutAnEndLastsForever) {
    // An absent end means that the streak lasts, whereas an end of 0 is a moment long past.
    _root.Update(R"({"boss_event_streak": {"1": {"expts": 100}, "2": {"multiplier": 1.5}, "3": {"expts": 0}}})");
    const Bridge::BossEventStreaks& streaks = _root.BossEventStreaks;
    EXPECT_TRUE(streaks.GetBossEventStreak(1, 99));
    EXPECT_FALSE(streaks.GetBossEventStreak(1, 100));
    EXPECT_TRUE(streaks.GetBossEventStreak(2, 100));
    EXPECT_FALSE(streaks.GetBossEventStreak(3, 100));
    EXPECT_FALSE(streaks.GetBossEventStreak(4, 100));
}

}  // namespace
}  // namespace Velmora
