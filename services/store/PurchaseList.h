#pragma once
#include "engine/scene/Routine.h"
#include "framework/net/storage/JsonFileLocalDataStorage.h"

#include <algorithm>

namespace Tessane {

// The purchases of a storage, each with its TransactionId, as one list under a tag. While the storage's file cannot be
// read, new ones are kept in memory. They join those in the file as soon as it can be read again.
template <class Purchase>
class PurchaseList final : public Owner {
public:
    PurchaseList(JsonFileLocalDataStorage& storage, std::string_view tag) : _storage(storage), _tag(tag) {
        if (_storage.HasMissedFile()) Run(JoinWhenReadable());
    }
    ~PurchaseList() override { TryToJoin(); }

    std::vector<Purchase> Get() const {
        return _storage.Load(_tag, std::optional<std::vector<Purchase>>()).value_or(std::vector<Purchase>());
    }
    void Set(const std::vector<Purchase>& purchases) { _storage.Save(_tag, purchases); }
    void Put(const Purchase& purchase) {  // in place of the one with its TransactionId
        std::vector<Purchase> purchases = Without(purchase.TransactionId);
        purchases.push_back(purchase);
        Set(purchases);
    }
    void Remove(const auto& transactionId) { Set(Without(transactionId)); }

private:
    std::vector<Purchase> Without(const auto& transactionId) const {
        std::vector<Purchase> purchases = Get();
        std::erase_if(purchases, [&](const Purchase& other) { return other.TransactionId == transactionId; });
        return purchases;
    }

    Routine JoinWhenReadable() {
        while (_storage.HasMissedFile()) {
            co_await RealSeconds(1);
            TryToJoin();
        }
    }

    void TryToJoin() {
        if (!_storage.HasMissedFile()) return;
        const std::vector<Purchase> newer = Get();
        _storage.ReadMissedFile();
        if (_storage.HasMissedFile()) return;
        for (const Purchase& purchase : newer) Put(purchase);
    }

    JsonFileLocalDataStorage& _storage;
    const std::string _tag;
};

}  // namespace Tessane
