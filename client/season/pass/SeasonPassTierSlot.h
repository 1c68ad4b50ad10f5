#pragma once
#include "client/season/pass/PassRules.h"
#include "client/shell/rewards/ItemSlot.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// One row of the pass screen: a tier with its free and its premium reward, which it claims, and its piece of the bar.
class SeasonPassTierSlot : public Component {
public:
    void Setup(PassTier tier);
    void SetupProgressBar(float fill);
    const PassTier& Tier() const { return _tier; }

    void OnClaimNormal() { OnClaim(/*premium=*/false); }
    void OnClaimPremium() { OnClaim(/*premium=*/true); }

private:
    struct Track {
        std::vector<Ref<ItemSlot>> Rewards;  // gains fly only from a track with two places or more
        Ref<MultiSwitch> ClaimSwitch;
    };
    const Track& TrackOf(bool premium) const { return premium ? _premium : _normal; }
    void ShowTrack(bool premium);
    void OnClaim(bool premium);
    static void Claim(const Ref<SeasonPassTierSlot>& row, const PassTier& tier, bool premium);

    Ref<TextSetter> _required = Field("_required");
    Track _normal{Field("_normalRewards"), Field("_claimNormalSwitch")};
    Track _premium{Field("_premiumRewards"), Field("_claimPremiumSwitch")};
    Ref<MultiSwitch> _lockSwitch = Field("_lockSwitch");
    Ref<MultiSwitch> _reachedSwitch = Field("_reachedSwitch");
    Ref<MultiSwitch> _specialSwitch = Field("_specialSwitch");
    Ref<SceneObject> _progressBarBackground = Field("_progressBarBackground");
    Ref<SceneObject> _progressBarForeground = Field("_progressBarForeground");

    PassTier _tier;
};

}  // namespace Velmora
