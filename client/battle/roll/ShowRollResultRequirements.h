#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"
#include "game/model/battle/RollSlotType.h"

#include <algorithm>

namespace Velmora {

// At which of the two reward moments of the win clip each symbol is announced. List each in exactly one.
class ShowRollResultRequirements : public Component {
public:
    bool IsMetForShowRollResult1(RollSlotType type) const { return std::ranges::count(_rollTypesForResult1, type) > 0; }
    bool IsMetForShowRollResult2(RollSlotType type) const { return std::ranges::count(_rollTypesForResult2, type) > 0; }

private:
    std::vector<RollSlotType> _rollTypesForResult1 = Field("_rollTypesForResult1");
    std::vector<RollSlotType> _rollTypesForResult2 = Field("_rollTypesForResult2");
};

}  // namespace Velmora
