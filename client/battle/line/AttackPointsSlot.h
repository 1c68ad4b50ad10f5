#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class Gift;
class SeasonPassTier;
}  // namespace Bridge
class GiftRewardSlot;
class TutorialTag;

// Attack points that a tap spends: a gift's, or a reward of the season pass.
class AttackPointsSlot : public Component {
public:
    void Setup(const Bridge::Gift& gift);
    void Setup(std::shared_ptr<const Bridge::SeasonPassTier> tier, bool premium);  // never null
    void OnClickUse() { _onUse(); }

private:
    Ref<GiftRewardSlot> _reward = Field("_reward");
    Ref<MultiSwitch> _seasonPassRewardSwitch = Field("_seasonPassRewardSwitch");
    Ref<MultiSwitch> _isLocked = Field("_isLocked");
    Ref<TutorialTag> _tutorialTag = Field("_tutorialTag", Optional);  // gets the gift's id

    Callback<> _onUse;
};

}  // namespace Velmora
