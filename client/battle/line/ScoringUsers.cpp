#include "client/battle/line/ScoringUsers.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ScoringUsers> registered{Unnamed};

void ScoringUsers::AddScore(std::int64_t userId, std::int64_t score, Team team) {
    ScoresOf(team).push_back({++_id, userId, score});
    UpdateSlots(team, ScoresOf(team));
}

void ScoringUsers::RemoveElement(int id) {
    for (const Team team : {Team::Allies, Team::Enemies})
        if (std::erase_if(ScoresOf(team), [id](const ScoreData& entry) { return entry.Id == id; }))
            UpdateSlots(team, ScoresOf(team));
}

}  // namespace Velmora
