#pragma once
#include "framework/ui/lists/Slots.h"

namespace Velmora {

namespace Bridge {
class Gift;
}

// Every reason for which a battle can give something, also those that gave nothing.
class BattleSummaryDetails : public Component {
public:
    void Setup(const Bridge::Gift* gift);

private:
    Ref<Slots> _rewards = Field("_rewards", SameObject);
};

}  // namespace Velmora
