/*
 * Turns the shop's calls into server requests. Buying a product or a free offer first notes what
 * the player has, so that a lost answer can be checked against the root: fewer gems or a higher
 * bought count mean that it went through. Chests report through the shared ChestResult instead,
 * where a running number tells the latest opening from earlier ones.
 */
#include "game/runtime/actions/ShopActions.h"

#include "game/model/Root.h"
#include "game/runtime/messages/PlayerMessages.h"
#include "game/runtime/messages/ServerMessages.h"
#include "game/runtime/messages/ShopMessages.h"

#include <fmt/format.h>

namespace Velmora {

void ShopActions::DownloadOffers(Callback<> onFinish) {
    Send(Messages::OfferGetOffersMessage(), Late([onFinish] { onFinish(); }));
}

void ShopActions::FakeBuyOffer(int offerId, Callback<Verdict> onFinish) {
    Send(Messages::PlayerConsoleMessage(fmt::format("buyoffer {}", offerId)), std::move(onFinish));
}

void ShopActions::VerifyPurchase(std::string_view fullProductId, std::string_view transactionId,
                                 std::string_view receipt, std::string_view signature, Callback<Verdict> onFinish) {
    Send(Messages::VerifyPurchaseMessage(fullProductId, transactionId, receipt, signature), std::move(onFinish));
}

void ShopActions::AddPendingTransaction(std::string_view productId, std::uint32_t subId, Callback<Verdict> onFinished) {
    if (productId.empty()) return _logger.Warning("null pending transaction to add");
    Send(Messages::OfferAddPendingMessage(productId, subId), std::move(onFinished), Blocking::Yes);
}

void ShopActions::BuyShopProduct(std::int64_t productId, Callback<Verdict> onFinish) {
    if (productId == 0) {
        _logger.Warning(fmt::format("cannot buy shop product with id {}", productId));
        return onFinish(false);
    }
    // The gems are copied before sending: with 500 then and 420 when the check runs, the product
    // counts as paid.
    const auto isPaid = [this, gems = Data().Player.Gems.Value] { return Data().Player.Gems.Value < gems; };
    Send(Messages::PlayerShopBuyMessage(productId), IfLost(isPaid, onFinish), Blocking::Yes);
}

void ShopActions::BuyFreeOffer(std::int64_t offerId, Callback<Verdict> onFinish) {
    if (offerId <= 0) return;
    // An offer that the root does not hold counts as bought 0 times.
    const auto taken = [this, offerId] {
        const auto offer = Data().Offers.Find(static_cast<int>(offerId));
        return offer ? offer->BoughtCount.Value : 0;
    };
    // `before` is read while the arguments are built, so before the request leaves: 1 then and 2
    // later means taken.
    Send(Messages::BuyFreeOfferMessage(offerId),
         IfLost([taken, before = taken()] { return taken() > before; }, onFinish), Blocking::Yes);
}

void ShopActions::OpenChest(std::int64_t chestId, int amount, bool usingKey) {
    // Each opening keeps its own number. If opening 1 is answered when `_openings` is already 2,
    // its result is marked as claimed, and a refusal of it is not shown.
    Send(Messages::OpenChestMessage(chestId, amount, usingKey), Late([this, opening = ++_openings](bool success) {
             // Tells the server that the finds have arrived. Until it hears from the client, each login repeats them,
             // and they would pass for the finds of a later opening that got lost.
             if (success) Send(Messages::PlayerVoidMessage());
             Bridge::ChestResult& result = Data().ChestResult;
             if (opening != _openings)
                 result.Claimed = true;  // the player has left that chest, and opens another one
             else if (!success)
                 result.IsRefused = true;
         }));
}

}  // namespace Velmora
