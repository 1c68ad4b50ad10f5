/*
 * Moves a purchase record between two places according to its state flags. A clicked record waits
 * in memory, where it is found by product id; the first later step takes it out, and unless that
 * step was a cancellation it goes to the file, where it is found by transaction id until it is
 * complete.
 */
#include "services/store/TransactionDataStorage.h"

#include "framework/core/ServiceLocator.h"

#include <algorithm>

namespace Velmora {

namespace {

// An unset member matches no value, not even an empty string.
std::optional<TransactionEventData> FirstWith(const std::vector<TransactionEventData>& records,
                                              TransactionEventData::Text TransactionEventData::*member,
                                              const std::string& value) {
    for (const TransactionEventData& record : records)
        if (record.*member == value) return record;
    return std::nullopt;
}

}  // namespace

TransactionDataStorage::TransactionDataStorage()
    : _file(*Services::Core(), "TessanePayments", "transactions.dat"), _saved(_file, "saved_transaction_data") {}

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithOfferId(const std::string& productId) const {
    return FirstWith(_volatile, &TransactionEventData::StoreProductId, productId);
}

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithTransactionId(const std::string& transactionId) {
    const Records saved = _saved.Get();
    _saved.Set(saved);  // the file names the journal also when it is empty
    return FirstWith(saved, &TransactionEventData::TransactionId, transactionId);
}

void TransactionDataStorage::RemoveVolatileData(const std::string& productId, std::uint32_t subId) {
    std::erase_if(_volatile, [&](const TransactionEventData& record) {
        return record.StoreProductId == productId && record.SubId == subId;
    });
}

void TransactionDataStorage::SaveTransactionProgress(const TransactionEventData& record, std::uint8_t previousState) {
    if (record.State == TransactionState::Clicked) return _volatile.push_back(record);
    // True just for the first step after the click: going from 2 to 10 clears the memory copy,
    // going from 10 to 26 leaves memory alone.
    if (previousState == TransactionState::Clicked)
        RemoveVolatileData(record.StoreProductId.value_or(""), record.SubId);
    if (record.State & TransactionState::Canceled) return;

    // A Failed record, such as 10 | 32 | 128 = 170, lacks Complete and so is kept.
    if (record.State & TransactionState::Complete)
        _saved.Remove(record.TransactionId);
    else
        _saved.Put(record);
}

}  // namespace Velmora
