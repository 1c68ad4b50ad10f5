#pragma once
#include "engine/scene/Owner.h"

#include <optional>

namespace Velmora {

namespace Bridge {
class Player;
class Root;
class SeasonPassTier;
}  // namespace Bridge
class LocalDataManager;

// What the player has reached and claimed of the current season's pass. When the player's points change, it sets the
// stored marks for the badge and for the popup that offers the pass to a player without energy.
//
// With `includePremium`, a tier also counts if only its premium reward fits, while the premium pass is active. Where no
// tier fits, the answer is null. A null tier cannot be claimed, and is not claimed either.
class PlayerSeasonPass final : public Owner {
public:
    using Tier = std::shared_ptr<const Bridge::SeasonPassTier>;

    PlayerSeasonPass(const Bridge::Root& data, LocalDataManager& localDataManager);

    bool CanBeClaimed(const Bridge::SeasonPassTier* tier, bool includePremium) const;
    bool IsClaimed(const Bridge::SeasonPassTier* tier, bool includePremium) const;
    bool AnyTierCanBeClaimed() const;

    Tier GetFirstToClaim(bool includePremium) const;
    Tier GetLastUnlocked(bool includePremium, bool claimed) const;
    Tier GetLastToClaim(bool includePremium) const { return GetLastUnlocked(includePremium, /*claimed=*/false); }
    Tier GetLastClaimed(bool includePremium) const { return GetLastUnlocked(includePremium, /*claimed=*/true); }
    Tier GetFirstToReach() const;  // the last one when all are reached
    Tier GetLast() const;

    // True if the player has got points since the pass was last opened, and a normal reward waits beyond the tier that
    // was shown then.
    bool ShouldShowBadge() const;

    int GetReachedPremiumTiersWithEnergyCount() const;
    bool IsPremiumTierWithEnergyUnlocked(int previousPoints, int newPoints) const;  // both ends count

private:
    bool MightBeClaimed(const Bridge::SeasonPassTier* tier, bool includePremium, bool isTaken) const;
    std::vector<Tier> CurrentTiers() const;
    int CountPremiumTiersWithEnergy(int fromPoints, int toPoints) const;
    void OnPlayer(const Bridge::Player& player);
    void OnPointsChanged(int previous, std::optional<int> points);

    const Bridge::Root& _data;
    LocalDataManager& _localDataManager;
    std::optional<int> _cachedPoints;  // at the last update
    std::int64_t _cachedPlayerId = 0;  // whose they are
};

}  // namespace Velmora
