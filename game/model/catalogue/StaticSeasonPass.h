#pragma once
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class PlayerSeasonPassData;

class SpecialTierReward : public Reward {
public:
    Primitive<int> IsSpecial;

protected:
    void List(Members& members) override;
};

class SeasonPassTier : public Entity {
public:
    bool IsSpecial() const { return PremiumRewards.IsSpecial.Value > 0; }  // it is highlighted
    const Reward& RewardsOf(bool premium) const { return premium ? PremiumRewards : NormalRewards; }

    Primitive<int> No;  // from 1
    Primitive<int> SeasonNo;
    Primitive<int> Points;  // needed to reach it
    Reward NormalRewards;
    SpecialTierReward PremiumRewards;
    Primitive<int> IsSpecialData;  // the server sends it, but only the premium reward's flag counts

protected:
    void List(Members& members) override;
};

// The tiers of all seasons' passes.
class StaticSeasonPass : public Array<SeasonPassTier> {
public:
    std::vector<std::shared_ptr<const SeasonPassTier>> Get(int seasonNo) const;  // in the catalogue's order
    std::shared_ptr<const SeasonPassTier> GetLast(int seasonNo) const;           // null if the season has no tiers
    // The first tier that is not reached yet. The last one if all are, or if the player's points are not known.
    std::shared_ptr<const SeasonPassTier> GetFirst(const PlayerSeasonPassData& data, int seasonNo) const;
    // Energy, experience (with the shares of the player's level), gems, attack points, then each skin with the number
    // of times that it is named.
    ItemConfigs SumPremiumRewards(const Player& player, int seasonNo, bool onlyReached) const;
};

}  // namespace Velmora::Bridge
