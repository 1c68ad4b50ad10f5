// The catalogues of what the shop sells for gems and keys.
#include "game/model/catalogue/StaticChests.h"
#include "game/model/catalogue/StaticShops.h"

namespace Velmora::Bridge {

// The prices come in pairs: "pr1" and "pr10" are gems for one and for ten, "epr1" and "epr10" the
// same in chest keys. Swapping members within a pair would still compile, since their types are
// equal.
void StaticChest::List(Members& members) {
    members("id", Id)("name", Name)("a1", ShopPreviewId)("a2", BackgroundId)("a3", ChestAnimationId);
    members("a4", Background2Id)("a5", SeasonChestBackground)("a6", ChestPreviewAssetId)("a7", SeasonBannerChestId);
    members("lvl", RequiredLevel)("fea", FeaturedItems)("pr1", Price)("pr10", PriceX10)("epr1", EventPrice);
    members("epr10", EventPriceX10)("prv_en", EnergyRewards)("prv_gems", GemRewards)("prv_skins", SkinRewards);
    members("prv_xp", XpRewards)("prv_qual", Chances)("is_ev", IsEvent);
}

std::shared_ptr<const StaticChest> StaticChests::GetChest(std::int64_t id) const {
    return FindIf([&](const StaticChest& chest) { return chest.Id.Value == id; });
}

// Keys belong to their own record: the gem price is "pr" here, but "pr1" in a chest.
void StaticShopProduct::List(Members& members) {
    members("i1", AssetId)("id", Id)("n", Name)("pr", GemsPrice)("t1", Description)("is_promo", IsPromo);
    members("rewards", Rewards)("repl", ReplaceId);
}

}  // namespace Velmora::Bridge
