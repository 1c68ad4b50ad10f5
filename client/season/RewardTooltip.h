#pragma once
#include "engine/scene/Component.h"
#include "game/model/rewards/ItemConfig.h"

namespace Tessane {
class MultiSwitch;
class Slots;
}  // namespace Tessane

namespace Velmora {

// What the place of a ranking's row wins, laid over the row. Of a list's rows only one is open: one that opens tells
// its place, and the list passes that to CloseUnless of all. Its template is Widgets/Season/RewardTooltip.
class RewardTooltip : public Component {
public:
    void Setup(int place, const ItemConfigs& rewards, bool isOpen, Callback<int> onShowed);
    void Toggle();
    void CloseUnless(int place);

private:
    Ref<MultiSwitch> _switch = Field("_switch", SameObject);  // 1: open
    Ref<Slots> _rewards = Field("_rewards");

    int _place = 0;
    Callback<int> _onShowed;
};

}  // namespace Velmora
