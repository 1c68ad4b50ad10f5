// What the tiers of the pass screen and of its preview show alike.
#pragma once
#include "client/shell/rewards/ItemSlot.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

// The foreground takes that share of the background's height.
void FillBar(SceneObject& foreground, const SceneObject& background, float fill);

// The rewards in reverse, one for each place. A place that gets none is hidden.
void ShowTierRewards(const std::vector<Ref<ItemSlot>>& places, const ItemConfigs& rewards, bool isTaken);

}  // namespace Velmora
