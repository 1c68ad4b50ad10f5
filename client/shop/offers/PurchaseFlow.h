#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/offers/OfferRules.h"

namespace Velmora {

// The player has closed the rewards of something that he bought for money.
struct PurchaseRewardsClaimedEventData {
    bool CanShowChainedOffer = false;
};

// How one button buys. Whatever is not named here is the same for all.
struct PurchaseRules {
    bool SendsClick = false;
    bool SellsForMoney = true;
    bool AwaitsFreeClaim = true;  // its gems fly in, and the popup closes
    bool ClosesWhenNotActive = false;
    bool ClosesOnOtherAnswer = false;
    bool RecommendsGuild = true;
};

// What a buy button does: the guards with their alerts, then the store, the claim of a free offer, or energy for gems.
// It goes on when its button is gone, as a sold-out offer's is. A cancelled payment has no answer, so nothing waits.
//
//     PurchaseFlow{.Rules = {.SendsClick = true}, .Start = _price->Object().WorldPosition()}.Buy(_offer);
struct PurchaseFlow {
    void Buy(const SharedOffer& offer) const;  // both do nothing for null
    void Buy(const SharedProduct& product) const;

    PurchaseRules Rules = {};
    Vector2 Start = {};            // from where free gems and bought energy fly
    Ref<GamePanel> Popup = {};     // the button's, which closes after a success: for money, after the rewards
    Ref<SoundEmitter> Sound = {};  // for bought energy
};

}  // namespace Velmora
