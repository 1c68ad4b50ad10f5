// How the world's own people answer a player who rolls without a pause.
#include "localserver/subjects/battle/League.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

constexpr int SecondsPerRoll = 3;

struct RivalsTest : WorldTest, WithParamInterface<std::int64_t> {
    RivalsTest() : WorldTest(WithEvents()) {}

    // The player's next battle of that kind, from its first second.
    Battle& NextBattle(BattleKind kind) {
        const auto isNext = [&](const auto& entry) {
            const Battle& battle = entry.second;
            return battle.Kind == kind && battle.TeamOf(Me.Guild()) && battle.Start() >= Now;
        };
        Battle& battle = std::ranges::find_if(Game.State<League>().Battles, isNext)->second;
        Game.Advance(Now = battle.Start());
        return battle;
    }

    void PlayFirstLine(const Battle& battle) {
        for (; Now < battle.EndOf(0); Now += SecondsPerRoll) {
            Me.Wire["en"] = 1000;
            Ask("logged/battle/move", {{"battle_id", battle.Id}, {"line", 0}, {"multiplier", GetParam()}});
        }
        Game.Advance(Now = battle.EndOf(0));
    }
};
INSTANTIATE_TEST_SUITE_P(Stakes, RivalsTest, Values(1, 10));

TEST_P(RivalsTest, LinesAreCloseAndMostlyWonByWhoRollsToTheirEnd) {
    constexpr int lines = 40;
    int won = 0, close = 0;
    std::int64_t mine = 0, ofMySide = 0;
    for (int count = 0; count < lines; ++count) {
        Battle& battle = NextBattle(BattleKind::League);
        PlayFirstLine(battle);
        const std::int64_t team = battle.TeamOf(Me.Guild());
        const std::int64_t own = NumberIn(battle.Wire, team == 1 ? "sum1" : "sum2"),
                           others = NumberIn(battle.Wire, team == 1 ? "sum2" : "sum1");
        won += own > others;
        close += 2 * std::min(own, others) > std::max(own, others);
        mine += NumberIn(FighterOf(battle, 0, Me), "sc");
        ofMySide += own;
    }
    EXPECT_THAT(won, AllOf(Gt(lines * 6 / 10), Lt(lines)));
    EXPECT_GT(close, lines * 8 / 10);
    EXPECT_LT(mine, ofMySide * 9 / 10) << "guild mates help";
}

TEST_F(WorldTest, ALargeLeadIsRegainedByNoSingleRoll) {
    Roll("Attack");
    const Battle& battle = Game.State<League>().Battles.at(Older);
    FighterOf(Game.State<League>().Battles.at(Older), PlayersLine, Me)["sc"] = 500'000;
    std::map<PlayerId, std::int64_t> scores;
    std::int64_t largest = 0;
    for (int second = 0; second < 60; ++second) {
        Game.Advance(++Now);
        for (const value& fighter : battle.Wire.at("fighters").at(Key(PlayersLine)).as_array()) {
            std::int64_t& known = scores[At(fighter, "/id")];
            if (second > 0) largest = std::max(largest, At(fighter, "/sc") - known);
            known = At(fighter, "/sc");
        }
    }
    EXPECT_THAT(largest, AllOf(Gt(2 * AttackAt(14)), Le(20 * CritAt(1) + 2 * AttackAt(14))));
}

TEST_P(RivalsTest, ThreeFollowThePlayerAtABoss) {
    Battle& battle = NextBattle(BattleKind::BossEvent);
    PlayFirstLine(battle);
    array& fighters = battle.Fighters(0);
    std::ranges::sort(fighters, std::greater(), [](const value& fighter) { return At(fighter, "/sc"); });
    EXPECT_GT(At(fighters[3], "/sc") * 10, At(fighters[0], "/sc") * 8);
    EXPECT_LT(std::ranges::find(fighters, value(Me.Id()), [](const value& one) { return one.at("id"); }),
              fighters.begin() + 4);
}

}  // namespace
}  // namespace Server
