#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// A chest of the shop.
class StaticChest : public Entity {
public:
    bool AreMetRequirements(int level) const { return RequiredLevel.Value == 0 || level >= RequiredLevel.Value; }
    bool IsEventChest() const { return IsEvent.Value == 1; }

    Primitive<std::int64_t> Id;
    Primitive<std::string> Name;
    Primitive<std::uint64_t> ShopPreviewId, BackgroundId, ChestAnimationId, Background2Id, SeasonChestBackground,
        ChestPreviewAssetId, SeasonBannerChestId;
    Primitive<int> RequiredLevel;
    Array<std::uint64_t> FeaturedItems;
    Primitive<int> Price, PriceX10;                                          // in gems
    Primitive<int> EventPrice, EventPriceX10;                                // in chest keys; absent means 1 and 10
    Array<std::uint64_t> EnergyRewards, GemRewards, SkinRewards, XpRewards;  // what the preview lists
    Array<float> Chances;                                                    // of common, uncommon, rare and epic
    Primitive<int> IsEvent;

protected:
    void List(Members& members) override;
};

class StaticChests : public Array<StaticChest> {
public:
    std::shared_ptr<const StaticChest> GetChest(std::int64_t id) const;  // or null
};

}  // namespace Velmora::Bridge
