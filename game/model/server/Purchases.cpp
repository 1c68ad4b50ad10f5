#include "game/model/server/Purchases.h"

namespace Velmora::Bridge {

void ConfirmedTransaction::List(Members& members) {
    members("trans_id", TransactionId)("prod_id", StoreProductId)("sub_id", SubId)("price", Price);
}

void PaymentStatus::List(Members& members) {
    members("status", Status)("confirmed_transactions", ConfirmedTransactions)("error_transactions", ErrorTransactions);
}

void ShopRewards::List(Members& members) { members("en", Energy)("skin", SkinId); }

}  // namespace Velmora::Bridge
