#pragma once
#include "framework/core/Services.h"
#include "game/runtime/IOffer.h"
#include "services/platform/PlatformStore.h"
#include "services/store/TransactionDataStorage.h"

namespace Velmora {

// The purchase journal: notes each step of a purchase. It never stops one: a step without a record is only logged.
class TransactionDataCollector {
public:
    void SetTransaction(const IOffer& offer, const std::string& productId);
    // The platform's dialog has closed, with a transaction or with a failure.
    void UpdateTransactionDataAfterPurchase(const PlatformProduct* product, const std::string& transactionId,
                                            std::optional<PurchaseFailureReason> failure);
    void UpdateTransactionDataAfterVerification(const std::string& transactionId, const std::string& status);
    void UpdateTransactionDataSummary(bool accepted, const std::string& transactionId);

private:
    std::string NewBoughtId(int offerId) const;
    std::optional<TransactionEventData> FindPaid(const std::string& transactionId);
    void SaveStep(TransactionEventData& record, const char* eventName, std::uint8_t flag);

    const LoggerWrapper _logger = Services::Log("STORE");
    TransactionDataStorage _storage;
};

}  // namespace Velmora
