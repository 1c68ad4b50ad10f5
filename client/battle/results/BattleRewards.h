#pragma once
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class GiftDetailsReward;
}

// One amount in a row of BattleRewards.
class BattleReward : public Component {
public:
    enum class Kind { Experience, Energy, SeasonPoints };
    void Setup(std::int64_t amount, Kind type);

private:
    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<TextSetter> _amount = Field("_amount");
};

// What a battle gave for one reason. Its template is Widgets/Results/Rewards.
class BattleRewards : public Component {
public:
    void Setup(const Bridge::GiftDetailsReward& reward);

private:
    Ref<TextSetter> _name = Field("_name"), _description = Field("_description");
    Ref<Slots> _rewards = Field("_rewards");
    Ref<MultiSwitch> _hasRewardsSwitch = Field("_hasRewardsSwitch", SameObject);
};

}  // namespace Velmora
