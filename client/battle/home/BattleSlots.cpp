#include "client/battle/home/BattleSlots.h"

#include "client/battle/home/BattleSlot.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattleSlots> registered;

void BattleSlots::Setup(const BattleList& battles) {
    RebuildSlots(
        static_cast<int>(battles.size()), [&](BattleSlot& slot, int index) { slot.Setup(battles[index]); },
        [this](int) { return _battleSlot; });
}

}  // namespace Velmora
