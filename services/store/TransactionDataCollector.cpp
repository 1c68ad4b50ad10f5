/*
 * Follows a purchase from the click to the server's verdict in one record that grows at each step.
 * The click makes the record, found at first by product id; the platform's answer adds the
 * transaction id, and the later steps find it by that. The steps therefore have to come in this
 * order. SaveStep ends each of them by adding its flag and handing the record to the storage.
 */
#include "services/store/TransactionDataCollector.h"

#include "engine/base/Names.h"
#include "engine/platform/Device.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/time/Clocks.h"
#include "framework/core/utils/Crypto.h"

#include <fmt/format.h>

namespace Velmora {

void TransactionDataCollector::SetTransaction(const IOffer& offer, const std::string& productId) {
    // After the payment the record is looked up by product id alone and the first match wins, so
    // an earlier click with the same product and SubId has to go before this one is added.
    if (_storage.TryGetWithOfferId(productId)) {
        _logger.Info(
            fmt::format("Had to remove volatile transaction data to avoid any ambiguities. ProductId: {}, SubId: {}",
                        productId, offer.SubId()));
        _storage.RemoveVolatileData(productId, offer.SubId());
    }
    TransactionEventData record;
    record.BoughtId = NewBoughtId(offer.Id());
    record.OfferId = std::to_string(offer.Id());
    record.OfferName = offer.Name();
    record.OfferPrice = std::to_string(offer.Price());
    record.OfferType = offer.Type();
    record.OfferGraphicAssetId = offer.GraphicAssetId();
    record.SubId = offer.SubId();
    record.StoreProductId = productId;
    SaveStep(record, "product_buy", TransactionState::Clicked);
}

void TransactionDataCollector::UpdateTransactionDataAfterPurchase(const PlatformProduct* product,
                                                                  const std::string& transactionId,
                                                                  std::optional<PurchaseFailureReason> failure) {
    auto record = product ? _storage.TryGetWithOfferId(product->Id) : std::nullopt;
    if (!record)
        return _logger.Info(fmt::format("Tired to send purchase event, but {}, aborting. Status: {}, message: {}",
                                        product ? "TransactionEventData was not initialized" : "Product is null",
                                        failure ? "False" : "True", failure ? NameOf(*failure) : ""));
    record->LocalPrice = std::to_string(product->Amount);
    record->LocalCurrency = product->CurrencyCode;
    record->TransactionId = transactionId;
    if (failure) record->StoreMessage = NameOf(*failure);
    record->Status = failure ? "rejected" : "auth";
    record->OfferGraphicAssetId = 0;
    // From Clicked (2) a payment gives 2 | 8 = 10 and the record goes to the file; a failure gives
    // 2 | 4 = 6 and the record is dropped.
    SaveStep(*record, "payment", failure ? TransactionState::Canceled : TransactionState::Bought);
}

void TransactionDataCollector::UpdateTransactionDataAfterVerification(const std::string& transactionId,
                                                                      const std::string& status) {
    auto record = FindPaid(transactionId);
    if (!record) return;
    record->Status = status;
    record->StoreMessage.reset();
    // Just the exact text "ok" counts as verified; another status marks the record Rejected, and
    // it stays in the file either way.
    SaveStep(*record, "payment_verify", status == "ok" ? TransactionState::Verified : TransactionState::Rejected);
}

void TransactionDataCollector::UpdateTransactionDataSummary(bool accepted, const std::string& transactionId) {
    auto record = FindPaid(transactionId);
    if (!record) return;
    record->Status = accepted ? "accepted" : "rejected";
    // Complete takes the record out of the file, while Failed leaves it there with the new status.
    SaveStep(*record, "payment", accepted ? TransactionState::Complete : TransactionState::Failed);
}

std::string TransactionDataCollector::NewBoughtId(int offerId) const {
    std::string deviceId = Services::Core()->DeviceInfo.DeviceId;
    if (deviceId.empty()) {
        _logger.Warning("cannot get device id, generating...");
        deviceId = Device::Current().Id;
    }
    std::int64_t seconds = Services::Core()->UnixTimeProvider.GetUnixTimeSeconds();
    if (seconds == 0) {
        _logger.Warning("cannot get timestamp, generating...");
        seconds = UnixTimeProvider().GetUnixTimeSeconds();
    }
    // The three parts are joined without separators before hashing: device abc, offer 12 and
    // second 1700000000 give abc121700000000.
    return Crypto::GenerateMd5(fmt::format("{}{}{}", deviceId, offerId, seconds));
}

std::optional<TransactionEventData> TransactionDataCollector::FindPaid(const std::string& transactionId) {
    auto record = _storage.TryGetWithTransactionId(transactionId);
    if (!record)
        _logger.Info(
            "Tired to send transaction verification event, butTransactionEventData was not initialized, aborting");
    return record;
}

void TransactionDataCollector::SaveStep(TransactionEventData& record, const char* eventName, std::uint8_t flag) {
    // Taken before the flag is added, because the storage tells from it whether the record still
    // has a copy in memory.
    const std::uint8_t previousState = record.State;
    record.EventName = eventName;
    record.State |= flag;
    _storage.SaveTransactionProgress(record, previousState);
}

}  // namespace Velmora
