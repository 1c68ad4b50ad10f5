#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/server/Purchases.h"

namespace Velmora::Bridge {

// Energy that the shop sells for gems.
class StaticShopProduct : public Entity {
public:
    Primitive<std::uint64_t> AssetId;
    Primitive<std::int64_t> Id;
    Primitive<std::string> Name;
    Primitive<std::int64_t> GemsPrice;
    Primitive<std::string> Description;
    Primitive<bool> IsPromo;
    ShopRewards Rewards;
    Primitive<std::int64_t> ReplaceId;  // the product whose place it takes

protected:
    void List(Members& members) override;
};

class StaticShops : public Array<StaticShopProduct> {};

}  // namespace Velmora::Bridge
