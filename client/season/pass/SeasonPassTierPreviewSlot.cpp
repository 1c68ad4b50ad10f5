/*
 * Fills one tier of the preview: the points it needs, the bar that leads to it and its two reward
 * tracks. Setup reads the player's pass data on each call and runs the same steps for both tracks,
 * each with its own set of switches and places.
 */
#include "client/season/pass/SeasonPassTierPreviewSlot.h"

#include "client/season/pass/PassParts.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<SeasonPassTierPreviewSlot> registered;

void SeasonPassTierPreviewSlot::Setup(const Bridge::SeasonPassTier& tier, int previousTierPoints) {
    const Bridge::PlayerSeasonPassData& pass = GameServices::Data()->Player.SeasonPassData;
    const bool isReached = LooksReached(pass, tier);
    _required->SetText(tier.Points.Value);
    _reachedSwitch->SetState(isReached);
    // Unlike a segment on the pass screen, this bar runs from the tier before to this one: between
    // 100 and 200, 150 points fill half.
    FillBar(*_progressBarForeground, *_progressBarBackground,
            FillBetween(previousTierPoints, tier.Points.Value, pass.Points.Value));

    for (const bool premium : {false, true}) {
        const RewardsSetupConfig& track = premium ? _premiumRewardsConfig : _normalRewardsConfig;
        const ItemConfigs rewards = tier.RewardsOf(premium).Get();
        const bool isTaken = pass.IsTaken(tier.No.Value, premium);
        track.ShadowSwitch->SetState(isReached && !isTaken);
        track.LockSwitch->SetState(!pass.IsPremiumActive(GameServices::GetCurrentTimestamp()));
        // Capped at 2, so four rewards select the same state as two.
        track.MultipleRewardsSwitch->SetState(std::min<std::size_t>(rewards.size(), 2));
        // An empty list goes to the single place, which ShowTierRewards then hides.
        ShowTierRewards(rewards.size() > 1 ? track.MultipleRewards : std::vector{track.SingleReward}, rewards, isTaken);
    }
}

}  // namespace Velmora
