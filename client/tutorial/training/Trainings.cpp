/*
 * Keeps the one list of trainings, whose data the screens and buttons share and change in place.
 * Initialize has to fill it first: for an unknown id, Find gives null, StepNo 0, AchievedGoal
 * false and IsBattleFinished true.
 */
#include "client/tutorial/training/Trainings.h"

#include "client/shell/GameServices.h"
#include "client/tutorial/training/TrainingsDataInitializer.h"

#include <algorithm>

namespace Velmora {

namespace {

std::vector<std::shared_ptr<TrainingData>> list;

}  // namespace

void Trainings::Initialize(const TrainingsDataInitializer& dataInitializer) {
    // Drops only the list's own references. Whoever still holds an old TrainingData keeps it
    // alive, but Find no longer returns it.
    list.clear();
    for (TrainingData& data : dataInitializer.GetData())
        list.push_back(std::make_shared<TrainingData>(std::move(data)));
}

const std::vector<std::shared_ptr<TrainingData>>& Trainings::Get() { return list; }

std::shared_ptr<TrainingData> Trainings::Find(std::int64_t id) {
    const auto found = std::ranges::find(list, id, &TrainingData::Id);
    return found != list.end() ? *found : nullptr;
}

// Searches both teams and returns a copy, so changing the result does not change the training.
std::optional<BattleData::Fighter> Trainings::GetFighter(std::int64_t battleId, std::int64_t opponentId) {
    const auto data = Find(battleId);
    if (!data) return std::nullopt;
    for (const BattleData::Team* team : {&data->Team1, &data->Team2})
        for (const BattleData::Fighter& fighter : *team)
            if (fighter.Id == opponentId) return fighter;
    return std::nullopt;
}

bool Trainings::AchievedGoal(std::int64_t id, bool checkDisplayed) {
    const auto data = Find(id);
    // The displayed score can lag behind. With a goal of 100, 110 counted and 90 displayed, the
    // answer is false with checkDisplayed and true without.
    return data && data->Goal && (checkDisplayed ? data->DisplayedScore : data->CurrentScore()) >= data->Goal->Points;
}

int Trainings::StepNo(std::int64_t id) {
    const auto data = Find(id);
    return data ? data->StepNo : 0;
}

void Trainings::FinishBattle(std::int64_t id) {
    if (const auto data = Find(id); data && data->Skirmish)
        data->Skirmish->FinishSkirmish(GameServices::GetCurrentTimestamp());
}

bool Trainings::IsBattleFinished(std::int64_t id) {
    const auto data = Find(id);
    return !data || !data->Skirmish || data->Skirmish->HasEnded(GameServices::GetCurrentTimestamp());
}

}  // namespace Velmora
