#include "client/tutorial/training/SkirmishSimulation.h"
#include "engine/base/Chance.h"

#include <algorithm>
#include <gmock/gmock.h>

namespace Velmora {
namespace {

using namespace testing;
using Attack = SkirmishSimulation::ScheduledAttack;

constexpr std::int64_t Me = 1001, Start = 1'700'000'000, End = Start + 60;

TrainingData Skirmish(std::int64_t mateScore, std::int64_t enemyScore) {
    TrainingData data{.Skirmish = TrainingSkirmish(End - Start, -1), .Team1 = {{.Id = Me}}};
    for (std::int64_t id = -2; id >= -6; --id) data.Team1.push_back({.Id = id, .CurrentScore = mateScore});
    for (std::int64_t id = -11; id >= -16; --id) data.Team2.push_back({.Id = id, .CurrentScore = enemyScore});
    data.Skirmish->IsStarted = true;
    data.Skirmish->EndTimestamp(Start);
    return data;
}

TEST(TrainingRulesTest, TheEndMovesUntilTheStart) {
    TrainingSkirmish skirmish(60, -1);
    EXPECT_EQ(skirmish.EndTimestamp(100), 160);
    EXPECT_EQ(skirmish.EndTimestamp(130), 190);
    skirmish.IsStarted = true;
    EXPECT_EQ(skirmish.EndTimestamp(140), 200);
    EXPECT_EQ(skirmish.EndTimestamp(150), 200);
    EXPECT_FALSE(skirmish.HasEnded(199));
    EXPECT_TRUE(skirmish.HasEnded(200));
    skirmish.FinishSkirmish(170);
    EXPECT_EQ(skirmish.EndTimestamp(170), 169);
}

TEST(TrainingRulesTest, OnlyTheLastChangeIsAnAttack) {
    TrainingData data = Skirmish(10, 10);
    data.ChangeScore(-11, 7);
    data.ChangeScore(-2, 100);
    const BattleData::FullTeams teams = data.ChangeScore(-2, 30);
    EXPECT_EQ(teams.Team1[1].ScoreDiff(), 30);
    EXPECT_THAT(teams.Team2, Each(Property(&BattleData::Fighter::ScoreDiff, 0)));
    EXPECT_EQ(data.CurrentScore(), 180);
    EXPECT_EQ(data.EnemyScore(), 67);
}

TEST(TrainingRulesTest, TheOwnTeamWinsEverySkirmishWithoutThePlayer) {
    for (std::uint32_t seed = 0; seed < 1000; ++seed) {
        Chance::Seed(seed);
        TrainingData data = Skirmish(600 + seed % 400, 800 + seed * 7 % 1200);
        SkirmishSimulation simulation(data, Me);
        std::vector<Attack> pending;
        const auto take = [&](const std::vector<Attack>& attacks) {
            for (const Attack& attack : attacks) {
                EXPECT_THAT(attack.Id, AllOf(Ne(0), Ne(Me)));
                EXPECT_EQ(std::ranges::count(pending, attack.Id, &Attack::Id), 0) << seed;
                pending.push_back(attack);
            }
        };
        for (std::int64_t now = Start, refresh = Start; now <= End; ++now) {
            if (now >= refresh && now < simulation.FinalPhaseTimestamp(now)) {
                take(simulation.Refresh(now));
                refresh = now + static_cast<std::int64_t>(SkirmishSimulation::SecondsToNextRefresh());
            }
            if (now == simulation.FinalPhaseTimestamp(now)) take(simulation.FinalPhase(now));
            for (const Attack& attack : pending)
                if (attack.Timestamp == now) simulation.Land(attack, now);
            std::erase_if(pending, [now](const Attack& attack) { return attack.Timestamp == now; });
        }
        ASSERT_THAT(pending, IsEmpty()) << seed;
        ASSERT_GE(data.CurrentScore(), data.EnemyScore() + 200) << seed;
    }
}

TEST(TrainingRulesTest, TheSkirmishAtItsEdges) {
    TrainingData nobodyScored = Skirmish(0, 0);  // each side counts as one half
    SkirmishSimulation first(nobodyScored, Me);
    EXPECT_THAT(first.Refresh(Start), ElementsAre(testing::Field(&Attack::Score, AllOf(Ge(333), Lt(666))),
                                                  testing::Field(&Attack::Score, AllOf(Ge(416), Lt(833)))));
    EXPECT_FALSE(first.Land({.Id = -11, .Score = 5}, End - 14));
    EXPECT_TRUE(first.Land({.Id = -2, .Score = 5}, End + 1));

    TrainingData farAhead = Skirmish(1000, 10);
    EXPECT_THAT(SkirmishSimulation(farAhead, Me).FinalPhase(End - 15), IsEmpty());

    TrainingData behind = Skirmish(10, 1000);
    EXPECT_THAT(SkirmishSimulation(behind, Me).FinalPhase(End - 1),
                AllOf(SizeIs(5), Each(testing::Field(&Attack::Timestamp, Le(End)))));
    behind.Team1.resize(1);
    SkirmishSimulation alone(behind, Me);
    EXPECT_THAT(alone.Refresh(Start), ElementsAre(testing::Field(&Attack::Id, Le(-11))));
    EXPECT_THAT(alone.FinalPhase(End - 15), IsEmpty());
}

}  // namespace
}  // namespace Velmora
