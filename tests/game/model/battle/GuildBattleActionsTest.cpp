#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"

#include <random>

namespace Velmora {
namespace {

using Ids = std::vector<std::int64_t>;

Ids IdsOf(const FighterList& team) {
    Ids ids;
    for (const auto& fighter : team) ids.push_back(fighter->Id.Value);
    return ids;
}

// Battle 12, of guild 10 against guild 20.
class GuildBattleActionsTest : public FrameworkTest {
protected:
    GuildBattleActionsTest() { Tell(R"("guild1": 10, "guild2": 20)"); }

    void Tell(const std::string& members, int battleId = 12) {
        _root.Update(R"({"battle_log": {")" + std::to_string(battleId) + R"(": {)" + members + "}}}");
    }
    const Bridge::Battle& Battle(int id = 12) const { return *_root.BattleLog.GetBattle(id); }
    const Bridge::GuildBattleActions& Rules(int id = 12) const {
        return *Battle(id).GetActions<Bridge::GuildBattleActions>();
    }

    Bridge::Root _root;
};

TEST_F(GuildBattleActionsTest, ThePlaceLeavesOutWhatIsHeldBack) {
    Tell(
        R"("fighters": {"0": [{"id": 2, "tm": 1, "sc": 80}, {"id": 42, "tm": 1, "sc": 90}, {"id": 1, "tm": 1, "sc": 100},
                               {"id": 7, "tm": 2, "sc": 95}]})");
    for (const auto& [held, place] : {std::pair{0, 2}, {5, 2}, {15, 3}}) {
        EXPECT_EQ(Rules().GetPlace(10, 0, 42, held), place) << held;
        EXPECT_EQ(Rules().GetPlace(20, 0, 42, held), place) << held;
    }
    EXPECT_EQ(Rules().GetPlace(10, 0, 43, 0), 0);
    EXPECT_EQ(Rules().GetPlace(10, 1, 42, 0), 0);
}

TEST_F(GuildBattleActionsTest, FightersWithGapsHaveOneOrderHoweverTheyArrive) {
    std::vector<std::string> fighters = {R"({"id": 1, "ow": 1, "sc": 9})", R"({"id": 2, "ow": 1, "sc": 4})",
                                         R"({"id": 3, "ow": 1})",          R"({"id": 4, "ow": 0, "sc": 50})",
                                         R"({"id": 5, "sc": 20})",         R"({"id": 6, "ow": 0})",
                                         R"({"id": 7, "sc": -1})"};
    std::mt19937 random(1);
    for (int round = 0; round < 30; ++round) {
        std::ranges::shuffle(fighters, random);
        std::string line;
        for (const std::string& fighter : fighters) line += (line.empty() ? "" : ",") + fighter;
        Tell(R"("fighters": {")" + std::to_string(round) + R"(": [)" + line + "]}");

        EXPECT_EQ(IdsOf(Rules().GetLineFighters(10, round).Team2), (Ids{1, 2, 3, 4, 5, 6, 7})) << line;
        const TeamsWithCounts teams = Rules().GetLineFightersWithCounts(20, round);
        EXPECT_EQ(IdsOf(teams.Team1), (Ids{5, 1, 2, 3, 7})) << line;
        EXPECT_EQ(std::pair(teams.AddTeam1, teams.AddTeam2), std::pair(2, 0));
    }
}

TEST_F(GuildBattleActionsTest, KnowsWhichLinesWereSent) {
    Tell(R"("livets": 1000, "linesec": 100)");
    EXPECT_EQ(Rules().GetEndTimestamp(), 1000);
    EXPECT_EQ(Rules().LineOwnerIndex(42), 0);

    Tell(R"("fighters": {"2": [{"id": 42, "ow": 0}, {"id": 7}], "5": [{"id": 42, "ow": 1}], "0": []})");
    EXPECT_EQ(Rules().GetLinesCount(), 3);
    EXPECT_EQ(Rules().GetLinesOrder(), (std::vector{5, 2, 0}));
    EXPECT_EQ(Rules().LineOwnerIndex(42), 5);
    EXPECT_EQ(Rules().LineOwnerIndex(7), -1);
    EXPECT_TRUE(Rules().GetTeams(10, 0));
    EXPECT_FALSE(Rules().GetTeams(10, 1));
    EXPECT_EQ(Rules().TryGetNextLineEndTimestamp(1099), 1100);
    EXPECT_EQ(Rules().TryGetNextLineEndTimestamp(1100), 1300);
    EXPECT_FALSE(Rules().TryGetNextLineEndTimestamp(1600));
}

TEST_F(GuildBattleActionsTest, TheOwnGuildComesFirst) {
    Tell(R"("r1": 3, "r2": 1)");
    const struct {
        std::optional<std::int64_t> Mine;
        bool IsMyBattle;
        std::int64_t First, Second;
        BattleResult Result;
    } cases[] = {{10, true, 10, 20, {3, 1}},
                 {20, true, 20, 10, {1, 3}},
                 {30, false, 10, 20, {3, 1}},
                 {std::nullopt, false, 10, 20, {3, 1}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Mine.value_or(0));
        EXPECT_EQ(Rules().IsMyBattle(c.Mine), c.IsMyBattle);
        EXPECT_EQ(Rules().GetGuild1(c.Mine, /*swap=*/true), c.First);
        EXPECT_EQ(Rules().GetGuild2(c.Mine, /*swap=*/true), c.Second);
        EXPECT_EQ(Rules().GetGuild2(c.Mine, /*swap=*/false), 20);
        EXPECT_EQ(Rules().GetResult(c.Mine), c.Result);
    }
}

TEST_F(GuildBattleActionsTest, LogsWhereAScoreComesFrom) {
    Tell(R"("finline": 2, "sum1": 40, "sum2": 55, "fighters": {"0": [{"id": 1, "tm": 1, "sc": 3}]})");
    TakeLog();
    Rules().GetLineScore(20, 1);
    Rules().GetLineScore(20, 0);
    EXPECT_EQ(TakeLog(), (std::vector<std::string>{"line 1 from ScoreSum - scoreTeam1: 55, scoreTeam2:40",
                                                   "line 0 - scoreTeam1: 0, scoreTeam2: 3"}));
}

TEST_F(GuildBattleActionsTest, ChampionAndTankAreSummedOverAllLinesAndFollowUpdates) {
    Tell(R"("fighters": {"3": [{"id": 9}]})");
    EXPECT_EQ(Rules().GetBestChampionScore(), BestScore{});
    EXPECT_EQ(Rules().GetBestTankScore(), BestScore{});

    const std::string lines = R"("fighters": {
        "3": [{"id": 9, "sc": 10, "shc": 2, "shc_ts": 100}, {"id": -3, "sc": 99, "shc": 9}],
        "1": [{"id": 4, "sc": 30, "shc": 5, "shc_ts": 90}, {"id": 9, "sc": 20, "shc": 3, "shc_ts": 50}]})";
    Tell(lines);
    EXPECT_EQ(Rules().GetBestChampionScore(), (BestScore{9, 30}));
    EXPECT_EQ(Rules().GetBestTankScore(), (BestScore{4, 5}));
    EXPECT_EQ(Rules().GetMyScore(9), (PlayerScore{30, 5}));
    EXPECT_EQ(Rules().GetMyScore(-3), PlayerScore{});

    Tell(R"("fighters": {"1": [{"id": 4, "sc": 31}]})");
    EXPECT_EQ(Rules().GetBestChampionScore(), (BestScore{4, 31}));

    Tell(lines, -1);
    EXPECT_EQ(Rules(-1).GetBestChampionScore(), (BestScore{-3, 99}));
}

TEST_F(GuildBattleActionsTest, AKindThatArrivesLateBringsItsRules) {
    Tell(R"("fighters": {"0": [{"id": 1, "tm": 2, "sc": 80}, {"id": 42, "tm": 1, "sc": 90}]})");
    EXPECT_EQ(Battle().Actions().GetLineScore(20, 0), (LineScore{80, 90}));

    Tell(R"("typ": "event")");
    EXPECT_FALSE(Battle().GetActions<Bridge::GuildBattleActions>());
    const auto* rules = Battle().GetActions<Bridge::BossEventActions>();
    ASSERT_TRUE(rules);
    EXPECT_EQ(rules->GetLineScore(20, 0), (LineScore{170, 0}));
    EXPECT_EQ(IdsOf(rules->GetFighters(42, 5)), (Ids{42, 1}));
    EXPECT_EQ(IdsOf(rules->GetFighters(42, 15)), (Ids{1, 42}));

    Bridge::Battle other;
    EXPECT_FALSE(other.Actions().IsMyBattle(30));
    other.SetType(Battle());
    EXPECT_TRUE(other.Actions().IsMyBattle(30));
}

TEST_F(GuildBattleActionsTest, ACopyHasRulesOfItsOwn) {
    Tell(R"("fighters": {"0": [{"id": 42, "sc": 90}]}, "critrel": [1, 2])");
    Rules().PreloadScore();
    Bridge::Battle copy = Battle();
    EXPECT_EQ(&copy.Actions().Battle, &copy);
    copy.GetActions<Bridge::GuildBattleActions>()->PreloadScore();

    Tell(R"("fighters": {"0": [{"id": 42, "sc": 95}]}, "critrel": [5, 7, 9])");
    copy = Battle();
    EXPECT_EQ(copy.GetActions<Bridge::GuildBattleActions>()->GetMyScore(42).Champion, 95);
    EXPECT_EQ(ToJson(copy.CritAttack), "[5,7]");
}

}  // namespace
}  // namespace Velmora
