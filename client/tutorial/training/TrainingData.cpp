/*
 * Keeps the scores of a training and the end of its skirmish.
 */
#include "client/tutorial/training/TrainingData.h"

#include <algorithm>

namespace Velmora {

namespace {

std::int64_t ScoreOf(const BattleData::Team& team) {
    std::int64_t sum = 0;
    for (const BattleData::Fighter& fighter : team) sum += fighter.CurrentScore;
    return sum;
}

}  // namespace

// With a duration of 60, asking at 100 and 110 before the start gives 160 and 170. If the first
// call after the start comes at 120, the end stays 180.
std::int64_t TrainingSkirmish::EndTimestamp(std::int64_t now) {
    if (!IsStarted) return now + Duration;
    if (!_ends) _ends = now + Duration;
    return *_ends;
}

void TrainingSkirmish::FinishSkirmish(std::int64_t now) {
    IsStarted = true;
    // One second in the past, so HasEnded is true at once.
    _ends = now - 1;
}

BattleData::Team TrainingData::CreateFighters(const BattleData::Team& fighters) {
    BattleData::Team copies;
    for (const BattleData::Fighter& fighter : fighters)
        copies.push_back({.Id = fighter.Id,
                          .CurrentScore = fighter.CurrentScore,
                          .PreviousScore = fighter.CurrentScore,
                          .Name = fighter.Name,
                          .LineOwner = fighter.LineOwner});
    return copies;
}

std::int64_t TrainingData::CurrentScore() const { return ScoreOf(Team1); }
std::int64_t TrainingData::EnemyScore() const { return ScoreOf(Team2); }

// Replaces both teams, so references to fighters taken earlier are no longer valid. A fighter at
// 500 who gains 400 ends with 500 as the previous score and 900 as the current one.
BattleData::FullTeams TrainingData::ChangeScore(std::int64_t id, std::int64_t addScore) {
    for (BattleData::Team* team : {&Team1, &Team2}) {
        *team = CreateFighters(*team);
        const auto fighter = std::ranges::find(*team, id, &BattleData::Fighter::Id);
        if (fighter != team->end()) fighter->CurrentScore += addScore;
    }
    return {Team1, Team2};
}

}  // namespace Velmora
