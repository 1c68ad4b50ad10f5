// What a buy button does: the guards with their alerts, then the payment, the claim or the exchange. It goes on even if
// its button is gone, like that of a sold-out offer. A cancelled payment has no answer, so nothing waits.
//
//     BuyOffer(_offer, *_price);
//
// The gains fly in from the button. The popup is the one that the button stands in, if any. It closes when the offer
// has ended.
#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/offers/OfferRules.h"

namespace Velmora {

// The player has closed the rewards of something that they bought for money.
struct PurchaseRewardsClaimedEventData {
    bool CanShowChainedOffer = false;
};

// Sells an offer for money, or gives a free one at once. After a success the popup closes; after a payment it closes
// with the rewards.
void BuyOffer(const SharedOffer& offer, const Component& button, const Ref<GamePanel>& popup = {});

// The same for the next offer of a chain, which a purchase has revealed. Its popup also closes when the payment is
// refused, but stays after a free offer; and no guild is recommended afterwards.
void BuyChainOffer(const SharedOffer& offer, const Ref<GamePanel>& popup);

// Sells energy for gems. The popup closes with any answer, and stays if the answer is lost and nothing was paid. The
// sound is for a success.
void BuyEnergy(const SharedProduct& product, const Component& button, const Ref<GamePanel>& popup,
               const Ref<SoundEmitter>& sound = {});

}  // namespace Velmora
