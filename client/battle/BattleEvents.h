// What the parts that present a roll tell each other on the events hub. docs/battle.md tells who raises and who
// listens. Count on their order, never on frames: what is raised during a delivery still arrives in it.
#pragma once
#include "client/shell/stats/StatEvents.h"
#include "engine/scene/Event.h"
#include "game/model/battle/BattleData.h"
#include "game/model/battle/RollSlotType.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Velmora {

namespace Bridge {
class BattleMove;
class CritResult;
}  // namespace Bridge

// A roll has been sent, or has failed; or the dice have been switched off, whether they showed one or not.
struct DiceRollEventData {
    enum class ActionType { None, Start, Error, Left };

    ActionType Action = ActionType::None;
    std::optional<std::int64_t> BattleId = {};
    std::optional<int> LineNo = {};
};

// The dice have come to the point where the result is to be shown.
struct ShowRollResultEventData {
    const Bridge::BattleMove* Move = nullptr;  // the root's: the next roll replaces what it says
};

// Every animation of the dice has ended.
struct DiceAnimationFinishedEventData {
    const Bridge::BattleMove* Move = nullptr;  // the root's, or null
};

// The result of one roll, at the moment when it is shown.
struct RollResultEventData {
    std::vector<RollSlotType> Slots = {};
    RollSlotType RewardType = RollSlotType::None;
    std::int64_t Value = 0;
    const Bridge::CritResult* CritResult = nullptr;  // the root's, and only for a crit
    int UpdateNumber = 0;
    bool WasLevelUp = false;
    std::optional<std::int64_t> BattleId = {};
    std::optional<int> LineNo = {};
    float ShowLevelUpDelay = 0;     // seconds
    std::string OpponentName = {};  // of a crit against somebody whom no battle knows
};

using RollResultEvent = Event<std::optional<RollResultEventData>>;  // none clears the presenters

// The attacker's next attack hits this opponent.
struct ScheduleHeroAttackEventData {
    std::int64_t AttackerId = 0, OpponentId = 0;
};

// The attacker's next attack is not played.
struct SkipHeroAttackEventData {
    std::int64_t AttackerId = 0;
};

// Who stands on the shown line. Team 1 is the player's guild whenever it fights.
struct BattleHeroesEventData {
    std::int64_t BattleId = 0;
    BattleData::Team Team1 = {}, Team2 = {};
    bool InitialSetup = false;  // nobody attacks
    int TeamWon = 0;            // 1, 2, or 0 for neither
};

// The scene has placed these fighters.
struct BattleHeroesUpdatedEventData {
    BattleData::Team Team1 = {}, Team2 = {};
};

// The scores of the line as they are shown now.
struct ScoreUpdatedEventData {
    std::int64_t Score1 = 0, Score2 = 0;
};

// Releases the player's own move of that update, which the screen holds back. Its score flies in from the given point.
struct ScoreUpdateExecute : DataUpdateExecute {
    using DataUpdateExecute::DataUpdateExecute;
};

}  // namespace Velmora
