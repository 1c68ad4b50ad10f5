/*
 * Shows one tier as a row of the pass screen and handles claims on its normal and premium tracks.
 * Setup remembers the tier and draws the row, and OnClaim then checks that tier step by step,
 * ending in the buy screen, an alert, a question about attack points or the claim itself. Claim is
 * static and is handed both row and tier, since it may run long after the click.
 */
#include "client/season/pass/SeasonPassTierSlot.h"

#include "client/season/pass/PassParts.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/stats/FlyIn.h"
#include "client/shop/gifts/UseAttackPointsPanel.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

const Registered<SeasonPassTierSlot> registered{{"OnClaimNormal", &SeasonPassTierSlot::OnClaimNormal},
                                                {"OnClaimPremium", &SeasonPassTierSlot::OnClaimPremium}};

const Bridge::PlayerSeasonPassData& Pass() { return GameServices::Data()->Player.SeasonPassData; }
bool HasPremium() { return Pass().IsPremiumActive(GameServices::GetCurrentTimestamp()); }

bool HasActiveBattle() {
    const Bridge::Root& data = *GameServices::Data();
    return !data.BattleLog.GetActiveBattles(data.Player.GuildId.Value, GameServices::GetCurrentTimestamp()).empty();
}

}  // namespace

void SeasonPassTierSlot::Setup(PassTier tier) {
    _tier = std::move(tier);
    _required->SetText(_tier->Points.Value);
    _lockSwitch->SetState(Pass().Present() && !HasPremium());
    _reachedSwitch->SetState(LooksReached(Pass(), *_tier));
    _specialSwitch->SetState(_tier->IsSpecial());
    for (const bool premium : {false, true}) ShowTrack(premium);
}

void SeasonPassTierSlot::SetupProgressBar(float fill) {
    FillBar(*_progressBarForeground, *_progressBarBackground, fill);
}

void SeasonPassTierSlot::ShowTrack(bool premium) {
    const ItemConfigs rewards = _tier->RewardsOf(premium).Get();
    // CanRewardBeClaimed doesn't ask for the premium pass, so the button also shows to players
    // without it, and OnClaim sends them to the buy screen. The test for an empty list keeps the
    // button off a track that has nothing to give.
    TrackOf(premium).ClaimSwitch->SetState(!rewards.empty() && CanRewardBeClaimed(Pass(), *_tier, premium));
    ShowTierRewards(TrackOf(premium).Rewards, rewards, Pass().IsTaken(_tier->No.Value, premium));
}

void SeasonPassTierSlot::OnClaim(bool premium) {
    // Checked again at the click, since the pass data may have changed after the row was drawn.
    if (!_tier || !CanRewardBeClaimed(Pass(), *_tier, premium)) return;
    if (premium && !HasPremium()) return PanelsManager::Show(PanelType::SeasonPassBuyPanel);
    // Rewards without attack points are claimed at once. With them, the player's guild needs an
    // active battle, and the player is asked first.
    if (_tier->RewardsOf(premium).AttackPoints.Value == 0) return Claim(this, _tier, premium);
    if (!HasActiveBattle()) return ErrorNotifier::ShowAlert("T_THERE_MUST_BE_ACTIVE_BATTLE");

    // Captures the tier as it was at the click, so that the claim still goes to that one if the
    // row has been given another.
    const auto claim = [row = Ref<SeasonPassTierSlot>(this), tier = _tier, premium] { Claim(row, tier, premium); };
    PanelsManager::Show(PanelType::UseAttackPointsPanel, UseAttackPointsPanel::Config{WithoutOwner(claim)});
}

// After the question about attack points, the row may be gone or show another tier.
void SeasonPassTierSlot::Claim(const Ref<SeasonPassTierSlot>& row, const PassTier& tier, bool premium) {
    Callback<> onSuccess;
    // The fly-in starts from this row's place, so it is left out when the row is gone or shows
    // another tier; the claim goes ahead all the same.
    if (row && row->_tier == tier) {
        const auto& places = row->TrackOf(premium).Rewards;
        if (places.size() >= 2) onSuccess = FlyIn::OnSuccess(places.front()->Object().WorldPosition());
    }
    const int no = tier->No.Value;
    // The first number is for the normal track and the second for the premium one, with 0 for the
    // track that isn't claimed: premium tier 7 gives 0 and 7.
    GameServices::Game()->SeasonActions.ClaimSeasonPassRewards(premium ? 0 : no, premium ? no : 0, onSuccess);
    // ShowTrack reads the row's current tier, so this holds even if the row has changed to
    // another.
    if (row) row->ShowTrack(premium);
}

}  // namespace Velmora
