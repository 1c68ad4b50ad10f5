// What the parts that present a roll tell each other on the events hub.
#pragma once
#include "game/model/battle/RollSlotType.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Velmora {

namespace Bridge {
class CritResult;
}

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
    float ShowLevelUpDelay = 0;  // seconds
};

}  // namespace Velmora
