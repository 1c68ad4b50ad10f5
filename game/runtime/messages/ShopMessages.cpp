/*
 * Fills in the shop's requests: each constructor names its route and copies its arguments under
 * the server's keys, with no checks of its own.
 */
#include "game/runtime/messages/ShopMessages.h"

namespace Velmora::Messages {

PlayerShopBuyMessage::PlayerShopBuyMessage(std::int64_t productId) : LoggedMessage("player/shopbuy") {
    Add("shop_id", productId);
}

OpenChestMessage::OpenChestMessage(std::int64_t chestId, int amount, bool usingKey)
    : LoggedMessage("player/openchest") {
    IsAskedAnew = true;
    Add("chest_id", chestId);
    Add("ntimes", amount);
    // The braces turn the bool into an int without narrowing, so the value goes in as 1 or 0.
    Add("for_key", int{usingKey});
}

OfferAddPendingMessage::OfferAddPendingMessage(std::string_view storeProductId, std::uint32_t subId)
    : LoggedMessage("offer/addpending") {
    Add("product_id", storeProductId);
    Add("sub_id", subId);
}

VerifyPurchaseMessage::VerifyPurchaseMessage(std::string_view fullProductId, std::string_view transactionId,
                                             std::string_view receipt, std::string_view signature)
    : LoggedMessage("offer/verify") {
    IsAskedAnew = true;
    // The same key as in the pending request, but filled from the full product id.
    Add("product_id", fullProductId);
    Add("trans_id", transactionId);
    Add("receipt", receipt);
    Add("signature", signature);
}

}  // namespace Velmora::Messages
