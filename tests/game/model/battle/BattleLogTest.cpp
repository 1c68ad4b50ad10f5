#include "framework/core/time/TimeUtils.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using Ids = std::vector<std::int64_t>;
constexpr std::nullopt_t None = std::nullopt;

Ids IdsOf(const BattleList& battles) {
    Ids ids;
    for (const auto& battle : battles) ids.push_back(battle->Id);
    return ids;
}

class BattleLogTest : public FrameworkTest {
protected:
    void Tell(const std::string& battles) { _root.Update(R"({"battle_log": {)" + battles + "}}"); }

    Bridge::Root _root;
    Bridge::BattleLog& _battles = _root.BattleLog;
};

// Guild 10 meets guild 20 in battle 12, from 10000 to 13000, and guild 30 in battle 13, from 20000 to 23000.
TEST_F(BattleLogTest, FollowsABattleFromItsAnnouncementToAnHourAfterItsEnd) {
    Tell(R"("13": {"guild1": 30, "guild2": 10, "livets": 20000, "linesec": 1000, "linescnt": 3},
            "12": {"guild1": 10, "guild2": 20, "livets": 10000, "linesec": 1000, "linescnt": 3},
            "14": {"guild1": 40, "guild2": 50, "livets": 5000, "linesec": 9000, "linescnt": 3})");
    const struct {
        std::int64_t Now;
        std::string Update;  // of battle 12
        Ids Order;
        int FinishedLines;
        bool IsSkirmish;
        LineScore FirstLine;
        std::optional<std::int64_t> FirstTab, SecondTab;
    } story[] = {
        {9999, "", {12, 13}, 0, false, {0, 0}, 20, 30},
        {10000, R"("fighters": {"0": [{"id": 42, "tm": 1, "sc": 100}]})", {12, 13}, 0, false, {100, 0}, 20, 30},
        {10001,
         R"("fighters": {"0": [{"id": 7, "tm": 2, "sc": 30}, {"id": 8, "sc": 5}]})",
         {12, 13},
         0,
         true,
         {100, 35},
         20,
         30},
        {10500,
         R"("fighters": {"0": [{"id": 42, "sc": 150}, {"id": 8, "del": 1}]})",
         {12, 13},
         0,
         true,
         {150, 30},
         20,
         30},
        {10998, R"("finline": 1, "sum1": 160)", {12, 13}, 1, true, {150, 30}, 20, 30},
        {10999, R"("sum2": 0)", {12, 13}, 1, true, {160, 0}, 20, 30},
        {11999, "", {12, 13}, 1, true, {160, 0}, 20, 30},
        {12000, "", {12, 13}, 2, true, {160, 0}, 20, 30},
        {12999, R"("finline": 2, "sum1": 1, "sum2": 2)", {12, 13}, 2, true, {150, 30}, 20, 30},
        {13000, "", {13, 12}, 3, false, {150, 30}, 20, 30},
        {16599, "", {13, 12}, 3, false, {150, 30}, 20, 30},
        {16600, "", {13, 12}, 3, false, {150, 30}, 30, None},
        {20001, "", {13, 12}, 3, true, {150, 30}, 30, None},
        {26600, "", {13}, 3, false, {150, 30}, None, None},
    };
    for (const auto& step : story) {
        SCOPED_TRACE(step.Now);
        if (!step.Update.empty()) Tell(R"("12": {)" + step.Update + "}");
        const Bridge::BattleActionsBase& rules = _battles.GetBattle(12)->Actions();
        int finished = 0;
        for (int line = 0; line < 3; ++line) {
            finished += rules.IsLineFinished(line, step.Now);
            EXPECT_EQ(rules.IsSkirmishModeActive(line, step.Now), step.Now >= 10000 && line >= step.FinishedLines);
        }
        EXPECT_EQ(finished, step.FinishedLines);
        EXPECT_EQ(_battles.GetBattlesOrder(10, step.Now), step.Order);
        EXPECT_EQ(_battles.GetCurrentBattle(10, step.Now), step.Order.front());
        EXPECT_EQ(_battles.IsSkirmishActive(10, step.Now).IsActive, step.IsSkirmish);
        EXPECT_EQ(rules.GetLineScore(10, 0), step.FirstLine);
        EXPECT_EQ(rules.GetLineScore(20, 0), (LineScore{step.FirstLine.Team2, step.FirstLine.Team1}));
        EXPECT_EQ(_battles.GetGuildIdForChatTab(10, 0, step.Now), 0);
        EXPECT_EQ(_battles.GetGuildIdForChatTab(10, 1, step.Now), step.FirstTab);
        EXPECT_EQ(_battles.GetGuildIdForChatTab(10, 2, step.Now), step.SecondTab);
    }
    EXPECT_EQ(_battles.IsSkirmishActive(10, 9999).ActiveBattle, _battles.GetBattle(12));
    EXPECT_FALSE(_battles.IsSkirmishActive(10, 26600).ActiveBattle);
    EXPECT_EQ(IdsOf(_battles.GetFinishedBattles(10, 26600, /*onlyLast=*/false)), (Ids{13, 12}));
    EXPECT_EQ(_battles.GetAnyBattleFighter(7)->Score.Value, 30);
    EXPECT_FALSE(_battles.GetAnyBattleFighter(8));

    _root.Clear();
    EXPECT_EQ(_battles.GetCurrentBattle(10, 10001), 0);
    EXPECT_FALSE(_battles.GetAnyBattleFighter(7));
}

TEST_F(BattleLogTest, KeepsTheKindsApart) {
    Tell(R"("1": {"typ": "tournament", "guild1": 70, "guild2": 10, "livets": 5000, "linesec": 1000, "linescnt": 1},
            "2": {"typ": "Event", "guild1": 10, "livets": 5000, "linesec": 1000, "linescnt": 1},
            "3": {"typ": "tournament", "guild1": 10, "guild2": 80, "livets": 4000, "linesec": 1500, "linescnt": 1},
            "4": {"typ": "event", "livets": 26000, "endts": 40000},
            "5": {"typ": "event", "livets": 20000, "endts": 25000},
            "6": {"typ": "event", "livets": 1000, "endts": 9000})");
    EXPECT_EQ(_battles.GetBattlesOrder(10, 5200), Ids{2});
    EXPECT_EQ(_battles.GetBattlesOrderToUseAttackPoints(10, 5200), (Ids{3, 2, 1}));
    EXPECT_EQ(_battles.GetBattlesOrder(0, 5200), Ids{});  // although battle 2 has no second guild
    EXPECT_EQ(_battles.GetBattlesOrderToUseAttackPoints(0, 5200), Ids{});

    EXPECT_EQ(_battles.GetTournamentBattlesOrder(10, 5600), (Ids{1, 3}));
    EXPECT_EQ(_battles.IsTournamentSkirmishActive(10, 5600).ActiveBattle, _battles.GetBattle(1));
    EXPECT_EQ(IdsOf(_battles.GetFinishedTournamentBattles(10, 7000, /*onlyLast=*/true)), Ids{1});
    EXPECT_EQ(_battles.GetCurrentTournamentBattle(10, 7000), 0);
    const std::pair<std::int64_t, std::optional<std::int64_t>> tournamentTabs[] = {
        {5499, 80}, {5500, 70}, {6000, 70}, {9599, 70}, {9600, None}};
    for (const auto& [now, guild] : tournamentTabs)
        EXPECT_EQ(_battles.GetTournamentGuildIdForChatTab(10, now), guild) << now;

    EXPECT_EQ(IdsOf(_battles.GetFutureEvents(1000)), (Ids{5, 4}));
    EXPECT_EQ(_battles.GetBossEventsOrder(9001), (Ids{5, 4}));
    EXPECT_EQ(IdsOf(_battles.GetFinishedBossEvents(26000)), (Ids{5, 6}));
    const std::pair<std::int64_t, std::int64_t> eventTabs[] = {{12599, 6}, {12600, 5}, {25999, 5}, {26000, 4}};
    for (const auto& [now, event] : eventTabs) EXPECT_EQ(_battles.GetEventIdForChatTab(now), event) << now;
    EXPECT_EQ(_battles.GetCurrentBossEvent(40000), None);
}

TEST_F(BattleLogTest, TwoBattlesAgainstOneGuildHaveOneChat) {
    Tell(R"("1": {"guild1": 10, "guild2": 20, "livets": 5000, "linesec": 1000, "linescnt": 1},
            "2": {"guild1": 20, "guild2": 10, "livets": 5100, "linesec": 1000, "linescnt": 1},
            "3": {"guild1": 10, "guild2": 30, "livets": 5200, "linesec": 1000, "linescnt": 1})");
    const std::optional<std::int64_t> guilds[] = {0, 20, 30, None};
    for (int tab = 0; tab < std::ssize(guilds); ++tab)
        EXPECT_EQ(_battles.GetGuildIdForChatTab(10, tab, 5500), guilds[tab]) << tab;
}

TEST_F(BattleLogTest, ABossEventEndsWithHalfAnHourOfSkirmish) {
    Tell(R"("6": {"typ": "event", "livets": 1000, "endts": 5000009000})");
    const Bridge::BattleActionsBase& rules = _battles.GetBattle(6)->Actions();
    const struct {
        int FromEnd;
        bool ByRules, ByLog, IsFinished;
    } cases[] = {{-1801, false, false, false},
                 {-1800, true, false, false},
                 {-1799, true, true, false},
                 {-1, true, true, false},
                 {0, false, false, true}};
    for (const auto& c : cases) {
        const std::int64_t now = 5000009000 + c.FromEnd;
        EXPECT_EQ(rules.IsSkirmishModeActive(0, now), c.ByRules) << c.FromEnd;
        EXPECT_EQ(_battles.IsBossEventSkirmishActive(now).IsActive, c.ByLog) << c.FromEnd;
        EXPECT_EQ(rules.IsLineFinished(0, now), c.IsFinished) << c.FromEnd;
    }
}

TEST_F(BattleLogTest, OnlyAKnownBattleHasAFullUpdate) {
    const std::string both = R"("fighters": {"0": [], "1": []})", one = R"("fighters": {"1": []})";
    const std::pair<std::string, bool> updates[] = {
        {R"("linescnt": 2, )" + both, false}, {one, false}, {both, true},         {one, true},
        {R"("fighters": {})", false},         {both, true}, {R"("r1": 1)", false}};
    for (const auto& [update, wasFull] : updates) {
        Tell(R"("12": {)" + update + "}");
        EXPECT_EQ(_battles.GetBattle(12)->WasFullUpdate, wasFull) << update;
    }
}

TEST_F(BattleLogTest, DirtyFightersAreReplacedOnce) {
    Tell(R"("12": {"fighters": {"0": [{"id": 1}, {"id": 2}]}})");
    _battles.MarkAllBattleFightersDirty();
    Tell(R"("12": {"fighters": {"0": [{"id": 2}]}})");
    Tell(R"("12": {"fighters": {"0": [{"id": 3}]}})");
    EXPECT_FALSE(_battles.GetAnyBattleFighter(1));
    EXPECT_TRUE(_battles.GetAnyBattleFighter(2));
}

TEST_F(BattleLogTest, ARollResetsItsFlagsAndOutlastsAClearInATutorial) {
    struct Tutorial : Owner, ITutorialState {
        std::optional<TutorialProgress> Progress() const override { return {}; }
        bool IsAnyTutorialActive() const override { return IsActive; }
        bool IsActive = true;
    } tutorial;
    Core().AddService<ITutorialState>(&tutorial);
    Bridge::BattleMove& move = _root.BattleMove;

    _root.Update(R"({"move": {"type": "crit", "crit_result": {"block": 1, "pl": 7}}})");
    move.WasLevelUp = move.ChangedGuildRankingPosition = true;
    _root.Update(R"({"move": {"slots": [2, "BIGXP", "Crit"], "crit_result": {"pl": 8}}})");
    EXPECT_FALSE(move.WasLevelUp || move.ChangedGuildRankingPosition);
    EXPECT_EQ(move.CritResult.Blocked.Value, 0);
    EXPECT_EQ(ToJson(move.Slots), "[2,5,2]");

    _root.Clear();
    EXPECT_EQ(move.Type.Value, RollSlotType::Crit);
    tutorial.IsActive = false;
    _root.Clear();
    EXPECT_FALSE(move.Present());
}

TEST_F(BattleLogTest, AnswersFromTheBracketAndTheSchedule) {
    _root.Update(R"({"tournament_list": [{"b": 1, "s": 1}, {"b": 2, "s": 2, "t": "x", "ts": 1700000000},
                                         {"b": 3, "s": 2, "t": "t", "ts": 1600000000}, {"b": 4, "s": 3, "t": "f"}],
                     "boss_events": [{"id": 1, "startts": 300}, {"id": 2, "startts": 100}]})");
    const Bridge::TournamentBattles& bracket = _root.TournamentBattles;
    EXPECT_EQ(bracket.GetByBattleId(1)->Type(), TournamentBattleType::None);
    EXPECT_EQ(bracket.GetByBattleId(2)->Type(), TournamentBattleType::Normal);
    EXPECT_EQ(bracket.GetByBattleId(3)->Type(), TournamentBattleType::For3rd);
    EXPECT_EQ(bracket.GetByBattleId(4)->Type(), TournamentBattleType::Final);
    EXPECT_FALSE(bracket.GetByBattleId(5));
    EXPECT_EQ(bracket.GetByStage(2).size(), 2u);
    EXPECT_EQ(bracket.GetStartDateByStage(2), TimeUtils::TimestampToDateTime(1700000000));
    EXPECT_FALSE(bracket.GetStartDateByStage(4));

    const auto future = _root.BossEvents.GetFutureEvents(100);
    ASSERT_EQ(future.size(), 1u);
    EXPECT_EQ(future[0]->Id.Value, 1);
}

}  // namespace
}  // namespace Velmora
