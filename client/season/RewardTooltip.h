#pragma once
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

// What the place of a ranking's row wins, laid over the row. In a list only one is open at a time: one that opens tells
// its place, and the list passes that to CloseUnless of all. A row that is set up anew for the same place leaves it as
// it was. Its template is Widgets/Season/RewardTooltip.
class RewardTooltip : public Component {
public:
    void Setup(int place, const ItemConfigs& rewards, Callback<int> onShowed);
    void Toggle();
    void CloseUnless(int place);

protected:
    void OnDisable() override { _switch->SetState(0); }

private:
    Ref<MultiSwitch> _switch = Field("_switch", SameObject);  // 1: open
    Ref<Slots> _rewards = Field("_rewards");

    int _place = 0;
    Callback<int> _onShowed;
};

}  // namespace Velmora
