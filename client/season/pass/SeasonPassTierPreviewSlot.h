/*
 * Describes the slot for one tier in the small pass preview, with a normal and a premium track
 * made of the same set of fields. Its owner calls Setup again whenever the tiers are redrawn, and
 * the slot keeps no tier of its own between calls.
 */
#pragma once
#include "client/season/pass/PassRules.h"
#include "client/shell/rewards/ItemSlot.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// One tier of a SeasonPassPreview, with the way that leads to it.
class SeasonPassTierPreviewSlot : public Component {
public:
    // The parts of one track. SingleReward serves for one reward or none, and MultipleRewards for
    // two or more.
    struct RewardsSetupConfig {
        Ref<ItemSlot> SingleReward = Field("SingleReward");
        std::vector<Ref<ItemSlot>> MultipleRewards = Field("MultipleRewards");
        Ref<MultiSwitch> MultipleRewardsSwitch = Field("MultipleRewardsSwitch");  // none, one, several
        Ref<MultiSwitch> ShadowSwitch = Field("ShadowSwitch", Optional);          // reached, and not taken
        Ref<MultiSwitch> LockSwitch = Field("LockSwitch", Optional);
    };

    // The bar starts at previousTierPoints, which is 0 when no tier comes before this one.
    void Setup(const Bridge::SeasonPassTier& tier, int previousTierPoints);

private:
    Ref<TextSetter> _required = Field("_required");
    RewardsSetupConfig _normalRewardsConfig = Field("_normalRewardsConfig");
    RewardsSetupConfig _premiumRewardsConfig = Field("_premiumRewardsConfig");
    Ref<MultiSwitch> _reachedSwitch = Field("_reachedSwitch");
    Ref<SceneObject> _progressBarBackground = Field("_progressBarBackground");
    Ref<SceneObject> _progressBarForeground = Field("_progressBarForeground");
};

}  // namespace Velmora
