#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Shows who has just scored, on their team's side. Widgets/Battle/ScoringUsers has the product's own.
class ScoringUsers : public Component {
public:
    void AddScoreTeam1(std::int64_t userId, std::int64_t score) { AddScore(userId, score, Team::Allies); }
    void AddScoreTeam2(std::int64_t userId, std::int64_t score) { AddScore(userId, score, Team::Enemies); }
    void RemoveElement(int id);

protected:
    enum class Team { Allies, Enemies };
    struct ScoreData {
        int Id = 0;  // from 1
        std::int64_t UserId = 0, Score = 0;
    };
    virtual void UpdateSlots(Team team, const std::vector<ScoreData>& data) = 0;

    std::vector<ScoreData> AllyScores, EnemyScores;  // the oldest first

private:
    void AddScore(std::int64_t userId, std::int64_t score, Team team);
    std::vector<ScoreData>& ScoresOf(Team team) { return team == Team::Allies ? AllyScores : EnemyScores; }

    int _id = 0;
};

}  // namespace Velmora
