/*
 * Turns the server's payment status message into plain values for the store code.
 */
#include "services/store/PaymentStatusProvider.h"

#include "engine/base/Names.h"
#include "game/model/server/Purchases.h"

namespace Velmora {

PaymentStatusProvider PaymentStatusProvider::From(const Bridge::PaymentStatus& status) {
    PaymentStatusProvider provider;
    // The status comes as a name such as "Ok" or "FixAll"; one that matches no value of the enum
    // leaves the result at Unknown.
    provider.Result = ValueNamed<PaymentTransactionResult>(status.Status.Value).value_or(provider.Result);
    for (const auto& one : status.ConfirmedTransactions)
        provider.ConfirmedTransactions.push_back(
            {one.TransactionId.Value, one.StoreProductId.Value, one.SubId.Value, one.Price.Value});
    provider.ErrorTransactions.assign(status.ErrorTransactions.begin(), status.ErrorTransactions.end());
    return provider;
}

}  // namespace Velmora
