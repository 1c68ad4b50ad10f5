// The training battles of the tutorial that has started last. Nothing of them is saved. An unknown id is no error.
#pragma once
#include "client/tutorial/training/TrainingData.h"

namespace Velmora {

class TrainingsDataInitializer;

namespace Trainings {

void Initialize(const TrainingsDataInitializer& dataInitializer);  // replaces all

const std::vector<std::shared_ptr<TrainingData>>& Get();
std::shared_ptr<TrainingData> Find(std::int64_t id);  // or null
std::optional<BattleData::Fighter> GetFighter(std::int64_t battleId, std::int64_t opponentId);

bool AchievedGoal(std::int64_t id, bool checkDisplayed);  // `checkDisplayed`: only once the screen has shown it
int StepNo(std::int64_t id);

void FinishBattle(std::int64_t id);      // ends its skirmish now
bool IsBattleFinished(std::int64_t id);  // true also without a skirmish

}  // namespace Trainings
}  // namespace Velmora
