#pragma once
#include "client/shop/daily/DailyWeek.h"
#include "engine/motion/Animator.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The card of one day. Its template is Widgets/DailyCard.
class DailyRewardDisplay : public Component {
public:
    void Setup(const DailyRewardSlot& slot);
    void OnClaim() { _animator->SetTrigger("Collect"); }  // only today's card has a clip for it

private:
    Ref<Slots> _rewardSlots = Field("_rewardSlots");
    Ref<TextSetter> _dayTextSetter = Field("_dayTextSetter");
    Ref<MultiSwitch> _stateSwitch = Field("_stateSwitch");
    Ref<SceneObject> _rewardsParent = Field("_rewardsParent");
    float _scaleAmountForMultipleRewards = Field("_scaleAmountForMultipleRewards", 1.0f);
    Ref<Animator> _animator = Field("_animator", SameObject);
};

}  // namespace Velmora
