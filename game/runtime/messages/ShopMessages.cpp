#include "game/runtime/messages/ShopMessages.h"

namespace Velmora::Messages {

PlayerShopBuyMessage::PlayerShopBuyMessage(std::int64_t productId) : LoggedMessage("player/shopbuy") {
    Add("shop_id", productId);
}

OpenChestMessage::OpenChestMessage(std::int64_t chestId, int amount, bool usingKey)
    : LoggedMessage("player/openchest") {
    Add("chest_id", chestId);
    Add("ntimes", amount);
    Add("for_key", int{usingKey});
}

OfferAddPendingMessage::OfferAddPendingMessage(std::string_view storeProductId, std::uint32_t subId)
    : LoggedMessage("offer/addpending") {
    Add("product_id", storeProductId);
    Add("sub_id", subId);
}

}  // namespace Velmora::Messages
