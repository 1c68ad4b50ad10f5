/*
 * Answers which tiers of the current season the player has reached, taken or can still take, by
 * joining the season's tiers with the player's points. Claim questions share one test, and the
 * energy questions share one count. The class also remembers the last points it was told of, and a
 * change for the same player updates the saved times and numbers behind the badge and the popup.
 */
#include "game/runtime/rules/PlayerSeasonPass.h"

#include "framework/core/Services.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <limits>

namespace Velmora {

namespace {

constexpr int CertainChance = 100;

}  // namespace

PlayerSeasonPass::PlayerSeasonPass(const Bridge::Root& data, LocalDataManager& localDataManager)
    : _data(data), _localDataManager(localDataManager) {
    Listen<Bridge::Player>(&PlayerSeasonPass::OnPlayer);
}

bool PlayerSeasonPass::CanBeClaimed(const Bridge::SeasonPassTier* tier, bool includePremium) const {
    return MightBeClaimed(tier, includePremium, /*isTaken=*/false);
}

bool PlayerSeasonPass::IsClaimed(const Bridge::SeasonPassTier* tier, bool includePremium) const {
    // This is not the opposite of CanBeClaimed. With an active premium pass, a tier whose free
    // reward is taken and whose premium one is not gives true for both when premium is included.
    return MightBeClaimed(tier, includePremium, /*isTaken=*/true);
}

bool PlayerSeasonPass::AnyTierCanBeClaimed() const { return GetFirstToClaim(/*includePremium=*/true) != nullptr; }

PlayerSeasonPass::Tier PlayerSeasonPass::GetFirstToClaim(bool includePremium) const {
    for (const Tier& tier : CurrentTiers())
        if (CanBeClaimed(tier.get(), includePremium)) return tier;
    return nullptr;
}

PlayerSeasonPass::Tier PlayerSeasonPass::GetLastUnlocked(bool includePremium, bool claimed) const {
    // Kept in a local, since both reverse iterators must come from the same vector.
    const std::vector<Tier> tiers = CurrentTiers();
    for (auto tier = tiers.rbegin(); tier != tiers.rend(); ++tier)
        if (MightBeClaimed(tier->get(), includePremium, claimed)) return *tier;
    return nullptr;
}

// Unlike in the catalogue's GetFirst, points that are not known count as 0.
PlayerSeasonPass::Tier PlayerSeasonPass::GetFirstToReach() const {
    for (const Tier& tier : CurrentTiers())
        if (tier->Points.Value > _data.Player.SeasonPassData.Points.Value) return tier;
    return GetLast();
}

PlayerSeasonPass::Tier PlayerSeasonPass::GetLast() const {
    return _data.StaticSeasonPass.GetLast(_data.Season.No.Value);
}

bool PlayerSeasonPass::ShouldShowBadge() const {
    // Opening the panel in the same second as the last change, or later, is enough to hide the
    // badge.
    if (_localDataManager.SeasonPassPanelSeenTs.Get() >= _localDataManager.SeasonPointsChangedTs.Get()) return false;
    const Tier last = GetLastToClaim(/*includePremium=*/false);
    // A tier must also lie above the saved number: with 3 saved, tier 5 shows the badge and tier 3
    // does not.
    return last && _localDataManager.SeasonPassLastReachedMilestoneNo.Get() < last->No.Value;
}

int PlayerSeasonPass::GetReachedPremiumTiersWithEnergyCount() const {
    // The lowest int as a start leaves only the upper limit, so every tier reached so far is
    // looked at.
    return CountPremiumTiersWithEnergy(std::numeric_limits<int>::min(), _data.Player.SeasonPassData.Points.Value);
}

bool PlayerSeasonPass::IsPremiumTierWithEnergyUnlocked(int previousPoints, int newPoints) const {
    return CountPremiumTiersWithEnergy(previousPoints, newPoints) > 0;
}

bool PlayerSeasonPass::MightBeClaimed(const Bridge::SeasonPassTier* tier, bool includePremium, bool isTaken) const {
    const Bridge::PlayerSeasonPassData& pass = _data.Player.SeasonPassData;
    if (!tier || !pass.Present() || pass.Points.Value < tier->Points.Value) return false;
    // The free reward is tried first and is enough by itself. The premium one matters only if
    // asked for and while the pass is active.
    if (pass.IsTaken(tier->No.Value, /*premium=*/false) == isTaken) return true;
    return includePremium && pass.IsPremiumActive(_data.ServerTimestamp.GetCurrentTimestamp()) &&
           pass.IsTaken(tier->No.Value, /*premium=*/true) == isTaken;
}

std::vector<PlayerSeasonPass::Tier> PlayerSeasonPass::CurrentTiers() const {
    return _data.StaticSeasonPass.Get(_data.Season.No.Value);
}

int PlayerSeasonPass::CountPremiumTiersWithEnergy(int fromPoints, int toPoints) const {
    int count = 0;
    for (const Tier& tier : CurrentTiers()) {
        const int points = tier->Points.Value;
        // With energy on tiers at 100, 200 and 300, going from 150 to 250 counts 1. Whether the
        // player has premium plays no part.
        if (points >= fromPoints && points <= toPoints && tier->PremiumRewards.Energy.Value != 0) ++count;
    }
    return count;
}

void PlayerSeasonPass::OnPlayer(const Bridge::Player& player) {
    const Bridge::PlayerSeasonPassData& pass = player.SeasonPassData;
    // Without pass data the remembered points stay, so the next update is compared with the last
    // known ones.
    if (!pass.Present()) return;

    const auto points = pass.Points.Present() ? std::optional(pass.Points.Value) : std::nullopt;
    // The first points, and those of another player, are only remembered. Otherwise switching
    // players would look like gained or lost points.
    if (_cachedPoints && _cachedPlayerId == player.Id.Value && points != _cachedPoints)
        OnPointsChanged(*_cachedPoints, points);
    // Stored after the comparison, which needs the old points. Unknown points are stored as none,
    // so the update after them is not a change.
    _cachedPoints = points;
    _cachedPlayerId = player.Id.Value;
}

void PlayerSeasonPass::OnPointsChanged(int previous, std::optional<int> points) {
    _localDataManager.SeasonPointsChangedTs.Set(_data.ServerTimestamp.GetCurrentTimestamp());
    if (points && *points < previous) {  // a new season
        // Tier numbers above 0 can then raise the badge again.
        _localDataManager.SeasonPassLastReachedMilestoneNo.Set(0);
    } else if (IsPremiumTierWithEnergyUnlocked(previous, points.value_or(0))) {
        Services::Log().Info("unlocked new tier with energy, clearing season pass cooldown");
        _localDataManager.SeasonPassNoEnergyPopupCooldownTs.Set(0);
        Services::Log().Info("set up force chance for season pass");
        _localDataManager.SeasonPassNoEnergyForceChance.Set(CertainChance);
    }
}

}  // namespace Velmora
