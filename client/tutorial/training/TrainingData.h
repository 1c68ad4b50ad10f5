#pragma once
#include "game/model/battle/BattleData.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

struct TrainingGoal {
    std::shared_ptr<ItemConfig> Reward = {};
    std::int64_t Points = 0;  // of the own team
};

// The timed part of the third training, in which the made-up players attack too. Times are Unix seconds.
class TrainingSkirmish {
public:
    TrainingSkirmish(std::int64_t duration, std::int64_t guild2Id) : Duration(duration), Guild2Id(guild2Id) {}

    // Moves with the clock until the start. The first call after that fixes it.
    std::int64_t EndTimestamp(std::int64_t now);
    bool HasEnded(std::int64_t now) { return now >= EndTimestamp(now); }
    void FinishSkirmish(std::int64_t now);

    std::int64_t Duration;
    std::int64_t Guild2Id;  // the opponent
    bool IsStarted = false;

private:
    std::optional<std::int64_t> _ends;
};

// One training battle. Only the dice come from the server; teams and scores exist here alone.
struct TrainingData {
    static BattleData::Team CreateFighters(const BattleData::Team& fighters);  // copies that have not just scored

    std::int64_t CurrentScore() const;
    std::int64_t EnemyScore() const;
    // Afterwards this fighter alone has a ScoreDiff; with id 0 nobody has. Answers the new teams.
    BattleData::FullTeams ChangeScore(std::int64_t id, std::int64_t addScore);

    std::int64_t Id = 0;  // below 0
    int LineIndex = 0;
    std::int64_t DisplayedScore = 0;  // the own total that the screen has shown last
    int StepNo = 0;                   // of the roll in play, or the next one once its result is shown
    int PlayButtonStepNo = 0;         // rises when a roll is accepted; StepNo follows when its result is shown
    std::optional<int> LevelUpStepNo = {};
    bool ShowGuildMaster = false;
    std::optional<TrainingGoal> Goal = {};
    std::optional<TrainingSkirmish> Skirmish = {};
    BattleData::Team Team1 = {}, Team2 = {};  // the player's, and the other
};

}  // namespace Velmora
