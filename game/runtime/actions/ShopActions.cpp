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

void ShopActions::FakeBuyOffer(int offerId, Callback<bool> onFinish) {
    Send(Messages::PlayerConsoleMessage(fmt::format("buyoffer {}", offerId)), std::move(onFinish));
}

void ShopActions::VerifyPurchase(std::string_view fullProductId, std::string_view transactionId,
                                 std::string_view receipt, std::string_view signature, Callback<bool> onFinish) {
    Send(Messages::VerifyPurchaseMessage(fullProductId, transactionId, receipt, signature), std::move(onFinish));
}

void ShopActions::AddPendingTransaction(std::string_view productId, std::uint32_t subId, Callback<bool> onFinished) {
    if (productId.empty()) return _logger.Warning("null pending transaction to add");
    Send(Messages::OfferAddPendingMessage(productId, subId), std::move(onFinished), Blocking::Yes);
}

void ShopActions::BuyShopProduct(std::int64_t productId, Callback<bool> onFinish) {
    if (productId == 0) {
        _logger.Warning(fmt::format("cannot buy shop product with id {}", productId));
        return onFinish(false);
    }
    Send(Messages::PlayerShopBuyMessage(productId), std::move(onFinish), Blocking::Yes);
}

void ShopActions::BuyFreeOffer(std::int64_t offerId, Callback<bool> onFinish) {
    if (offerId > 0) Send(Messages::BuyFreeOfferMessage(offerId), std::move(onFinish), Blocking::Yes);
}

void ShopActions::OpenChest(std::int64_t chestId, int amount, bool usingKey) {
    Send(Messages::OpenChestMessage(chestId, amount, usingKey), Late([this, opening = ++_openings](bool success) {
             // Tells the server that the finds have come. Until another question each login repeats them, also when it
             // was the next opening that got lost.
             if (success) Send(Messages::PlayerVoidMessage());
             Bridge::ChestResult& result = Data().ChestResult;
             if (opening != _openings)
                 result.Claimed = true;  // he has left that chest, and opens another one
             else if (!success)
                 result.IsRefused = true;
         }));
}

}  // namespace Velmora
