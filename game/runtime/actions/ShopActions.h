#pragma once
#include "game/runtime/actions/Actions.h"

#include <cstdint>
#include <string_view>

namespace Velmora {

// Fetches offers, buys, and opens chests.
class ShopActions final : public Actions {
public:
    using Actions::Actions;

    void DownloadOffers(Callback<> onFinish = {});  // calls back, whatever the verdict is
    // Buys through the server's console, in place of the store.
    void FakeBuyOffer(int offerId, Callback<Verdict> onFinish = {});
    // Hands over a purchase that is paid. The verdict arrives as the root's PaymentStatus.
    void VerifyPurchase(std::string_view fullProductId, std::string_view transactionId, std::string_view receipt,
                        std::string_view signature, Callback<Verdict> onFinish = {});

    // ---- The player's input waits for the answers of these.

    // Announces a purchase in the store. Without a product id nothing is sent, and nobody is called back.
    void AddPendingTransaction(std::string_view productId, std::uint32_t subId, Callback<Verdict> onFinished = {});
    // For the id 0, `onFinish` hears false at once.
    void BuyShopProduct(std::int64_t productId, Callback<Verdict> onFinish = {});
    // For an id below 1 nothing is sent, and nobody is called back.
    void BuyFreeOffer(std::int64_t offerId, Callback<Verdict> onFinish = {});

    // ----

    // What the chests held arrives as the root's ChestResult, which also tells of a refusal. After a lost connection
    // the login brings it.
    void OpenChest(std::int64_t chestId, int amount, bool usingKey);

private:
    int _openings = 0;  // of chests
};

}  // namespace Velmora
