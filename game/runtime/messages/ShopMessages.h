// Requests about the shop, offers and chests.
#pragma once
#include "framework/net/messages/NetworkMessage.h"

namespace Velmora::Messages {

struct PlayerShopBuyMessage : LoggedMessage {
    explicit PlayerShopBuyMessage(std::int64_t productId);
};

struct OpenChestMessage : LoggedMessage {
    OpenChestMessage(std::int64_t chestId, int amount, bool usingKey);
};

struct OfferGetOffersMessage : LoggedMessage {
    OfferGetOffersMessage() : LoggedMessage("offer/getoffers") {}
};

// The counterpart of VerifyPurchaseMessage when there is nothing to pay: the offer's id is enough,
// with no receipt or transaction.
struct BuyFreeOfferMessage : LoggedMessage {
    explicit BuyFreeOfferMessage(std::int64_t offerId) : LoggedMessage("offer/freeverify") { Add("offer_id", offerId); }
};

// Names the product by the store's text id and a sub id, not by the number that
// BuyFreeOfferMessage takes.
struct OfferAddPendingMessage : LoggedMessage {
    OfferAddPendingMessage(std::string_view storeProductId, std::uint32_t subId);
};

struct VerifyPurchaseMessage : LoggedMessage {
    VerifyPurchaseMessage(std::string_view fullProductId, std::string_view transactionId, std::string_view receipt,
                          std::string_view signature);
};

}  // namespace Velmora::Messages
