#pragma once
#include "services/store/PurchaseList.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Velmora {

// The steps that a purchase has passed; each adds its flag.
struct TransactionState {
    static constexpr std::uint8_t None = 0, Clicked = 2, Canceled = 4, Bought = 8, Verified = 16, Rejected = 32,
                                  Complete = 64, Failed = 128;
};

// One record of the purchase journal.
struct TransactionEventData {
    static void List(auto member) {
        member("EventName", &TransactionEventData::EventName);
        member("BoughtId", &TransactionEventData::BoughtId);
        member("OfferId", &TransactionEventData::OfferId);
        member("OfferName", &TransactionEventData::OfferName);
        member("OfferPrice", &TransactionEventData::OfferPrice);
        member("OfferType", &TransactionEventData::OfferType);
        member("OfferGraphicAssetId", &TransactionEventData::OfferGraphicAssetId);
        member("LocalPrice", &TransactionEventData::LocalPrice);
        member("LocalCurrency", &TransactionEventData::LocalCurrency);
        member("TransactionId", &TransactionEventData::TransactionId);
        member("Status", &TransactionEventData::Status);
        member("StoreMessage", &TransactionEventData::StoreMessage);
        member("SubId", &TransactionEventData::SubId);
        member("StoreProductId", &TransactionEventData::StoreProductId);
        member("State", &TransactionEventData::State);
    }

    using Text = std::optional<std::string>;
    Text EventName;  // the last step
    Text BoughtId;   // tells this attempt from others
    Text OfferId, OfferName, OfferPrice, OfferType;
    std::uint64_t OfferGraphicAssetId = 0;
    Text LocalPrice, LocalCurrency, TransactionId;  // the platform's
    Text Status, StoreMessage;
    std::uint32_t SubId = 0;
    Text StoreProductId;
    std::uint8_t State = TransactionState::None;
};

// Keeps the journal's records: in memory until they are paid, then in a file until the server has accepted them.
class TransactionDataStorage {
public:
    TransactionDataStorage();

    std::optional<TransactionEventData> TryGetWithOfferId(const std::string& productId) const;      // in memory
    std::optional<TransactionEventData> TryGetWithTransactionId(const std::string& transactionId);  // in the file
    void RemoveVolatileData(const std::string& productId, std::uint32_t subId);
    void SaveTransactionProgress(const TransactionEventData& record, std::uint8_t previousState);

private:
    using Records = std::vector<TransactionEventData>;

    Records _volatile;
    JsonFileLocalDataStorage _file;
    PurchaseList<TransactionEventData> _saved;
};

}  // namespace Velmora
