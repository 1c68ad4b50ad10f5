#pragma once
#include "game/model/rewards/ItemConfig.h"

#include <initializer_list>

namespace Velmora {

enum class RewardKind { Xp, XpPercent, Gems, Energy, AttackPoints, Skins };

// One item for each kind that is there, in the given order; kinds that it doesn't name are left out. Skins stay one by
// one. A sum is taken when all of its parts are.
ItemConfigs SumRewards(const ItemConfigs& items, std::initializer_list<RewardKind> order);

}  // namespace Velmora
