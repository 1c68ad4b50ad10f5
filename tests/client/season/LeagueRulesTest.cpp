/*
 * Checks the rules by which the league and season screens choose what to show: rows of a ranking,
 * marks of places, the order of a day's battles and the rewards on a banner. The functions get all
 * they need as arguments, the time included, so no scene runs and the clock does not matter. Most
 * tests first put JSON into the game's data with Fill and then pass parts of Data() on. A later
 * Fill adds to the earlier one, which the schedule test relies on.
 */
#include "client/season/league/LeagueRules.h"

#include "game/model/Root.h"
#include "tests/support/game/GameTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using LeagueRulesTest = GameTest;

// Rows count from zero and -1 means no own row. For row 9 the leader is followed by 8, 9 and 10.
// At the end the three shift back, so row 49 of 50 gets 47 to 49. Four numbers come back even for
// shorter lists, so a row may lie beyond the count.
TEST_F(LeagueRulesTest, ThePlayerRowsAreTheLeaderAndThreeAroundTheOwnOne) {
    const struct {
        int Own, Count;
        std::array<int, 4> Rows;
    } cases[] = {{0, 50, {0, 1, 2, 3}},     {1, 50, {0, 1, 2, 3}},  {9, 50, {0, 8, 9, 10}}, {48, 50, {0, 47, 48, 49}},
                 {49, 50, {0, 47, 48, 49}}, {-1, 50, {0, 1, 2, 3}}, {-1, 0, {0, 1, 2, 3}},  {0, 1, {0, 1, 2, 3}},
                 {1, 2, {0, 1, 2, 3}},      {2, 3, {0, 1, 2, 3}},   {3, 5, {0, 2, 3, 4}},   {4, 5, {0, 2, 3, 4}}};
    for (const auto& c : cases) EXPECT_EQ(PlayerRowsAround(c.Own, c.Count), c.Rows) << c.Own << " of " << c.Count;
}

TEST_F(LeagueRulesTest, ThePlaceDecidesTheMark) {
    // In division 1 three rise and three fall: places 1 to 3 and, with sixteen places, 14 to 16.
    // Place 0 and a division without a setup have no mark.
    Fill(R"({"setup": {"div_prom": {"1": [3, 3], "2": [0, 0]}}})");
    using enum DivisionChange;
    const struct {
        int Division, Place;
        DivisionChange Mark;
    } cases[] = {{1, 0, Unknown}, {1, 3, Rises}, {1, 4, Stays},  {1, 13, Stays},
                 {1, 14, Falls},  {2, 1, Stays}, {2, 16, Stays}, {9, 1, Unknown}};
    for (const auto& c : cases)
        EXPECT_EQ(DivisionChangeOf(Data().Setup.DivisionPromotionSetup, c.Division, c.Place), c.Mark) << c.Place;
}

TEST_F(LeagueRulesTest, WhatRunsNowComesFirstInADaysSchedule) {
    constexpr std::int64_t Noon = 1'714'737'600;
    const auto start = [](int minutes) { return Noon + minutes * 60; };
    Fill(fmt::format(R"({{"player": {{"guild": 10}}, "league_preview": [
        {{"b": 1, "g1": 10, "g2": 20, "ts": {}}}, {{"b": 0, "g1": 30, "g2": 40, "ts": {}}},
        {{"b": 3, "g1": 30, "g2": 20, "ts": {}}}, {{"b": 4, "g1": 20, "g2": 10, "ts": {}}}]}})",
                     start(-60), start(5), start(-15), start(-10)));
    // All four battles start within an hour or so of noon and share one day.
    const auto day = Data().LeaguePreview.GetAllDays().front();
    const auto order = [&] {
        std::vector<std::int64_t> ids;
        for (const auto& battle : ScheduleOf(day, Data(), Noon)) ids.push_back(battle->BattleId.Value);
        return ids;
    };
    // Without a known length, battles that have begun count as over. The coming battle 0 leads,
    // and the others follow by their start.
    EXPECT_EQ(order(), (std::vector<std::int64_t>{0, 1, 3, 4})) << "nobody knows how long a battle lasts";
    // The log gives ten lines of 120 seconds, or 20 minutes. Battles 3 and 4, begun 15 and 10
    // minutes ago, now count as running, while battle 1 ended long before.
    Fill(fmt::format(
        R"({{"battle_log": {{"4": {{"guild1": 20, "guild2": 10, "livets": {}, "linesec": 120, "linescnt": 10}}}}}})",
        start(-10)));
    EXPECT_EQ(order(), (std::vector<std::int64_t>{3, 4, 0, 1}));
    // The player's guild 10 fights in battles 1 and 4, and the running one is preferred.
    EXPECT_EQ(OwnBattleOn(day, Data(), Noon)->BattleId.Value, 4);
}

TEST_F(LeagueRulesTest, TheBannersRewardsKeepTheMarkOfTheirTrack) {
    // The taken marks are bits, the lowest for tier 1. 7 marks the normal rewards of tiers 1 to 3,
    // and 4 marks the premium one of tier 3. Energy of both tracks is summed to 12 where the marks
    // agree or, as in tier 2, only one is still to be had.
    Fill(R"({"static_seasonpasses": [
        {"no": 1, "season_no": 1, "normal": {"en": 5}, "premium": {"gems": 9}},
        {"no": 2, "season_no": 1, "normal": {"en": 5}, "premium": {"en": 7}},
        {"no": 3, "season_no": 1, "normal": {"en": 5}, "premium": {"en": 7}},
        {"no": 4, "season_no": 1, "premium": {"en": 7}}],
        "player": {"spass": {"tkn_n": 7, "tkn_p": 4}}})");
    std::vector<std::string> shown;
    for (const auto& tier : Data().StaticSeasonPass.Get(1)) {
        std::string& text = shown.emplace_back();
        for (const auto& item : BannerRewardsOf(tier.get(), Data().Player.SeasonPassData)) {
            const auto* energy = item->As<EnergyItemConfig>();
            text +=
                fmt::format("{}{};", energy ? std::to_string(energy->Amount) : "gems", item->IsTaken ? " taken" : "");
        }
    }
    EXPECT_EQ(shown, (std::vector<std::string>{"5 taken;gems;", "12;", "12 taken;", ""}));
    // A way without length counts as done, which avoids dividing zero by zero. Otherwise it is the
    // share covered: 50 of 200 is 0.25.
    EXPECT_EQ(ShareOfTheWay(100, 100, 100), 1);
    EXPECT_EQ(ShareOfTheWay(150, 100, 300), 0.25f);
}

}  // namespace
}  // namespace Velmora
