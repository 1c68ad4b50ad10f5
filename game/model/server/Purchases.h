// What the server says about purchases and their prices.
#pragma once
#include "framework/net/mirror/Array.h"
#include "framework/net/mirror/Map.h"

namespace Velmora::Bridge {

class ConfirmedTransaction : public Entity {
public:
    Primitive<std::string> TransactionId, StoreProductId, Price;
    Primitive<std::uint32_t> SubId;

protected:
    void List(Members& members) override;
};

class ConfirmedTransactions : public Array<ConfirmedTransaction> {};

class PaymentStatus : public Entity {
public:
    Primitive<std::string> Status;  // "Unknown", "Empty", "Ok", "Error" or "FixAll", in any letter case
    Bridge::ConfirmedTransactions ConfirmedTransactions;
    Array<std::string> ErrorTransactions;  // the ids of those that were refused

protected:
    void List(Members& members) override;
};

// What the last purchase in the shop gave.
class ShopRewards : public Entity {
public:
    Plain<std::int64_t> Energy;
    Plain<std::uint64_t> SkinId;

protected:
    void List(Members& members) override;
};

// By product id, the time at which its promotion ends.
class ShopPromotions : public Map<std::int64_t, std::int64_t> {};

}  // namespace Velmora::Bridge
