#pragma once
#include "client/shell/rewards/ItemSlot.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

// Gives a list of item slots one slot for each item.
inline void ShowItems(Slots& slots, const ItemConfigs& items) {
    slots.RebuildSlots(static_cast<int>(items.size()),
                       [&](ItemSlot& slot, int index) { slot.Setup(items[index].get()); });
}

}  // namespace Velmora
