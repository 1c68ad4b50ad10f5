#pragma once
#include "client/shell/panels/HomePopup.h"
#include "client/shop/offers/OfferParts.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// One flash offer, with the price of the offer that it replaces struck out.
class FlashOfferPopup : public HomePopup {
public:
    struct Config : HomePopup::Config {
        SharedOffer Offer = {};
    };
    PanelType Type() const override { return PanelType::FlashOfferPopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Buy();

private:
    Ref<AssetImage> _background = Field("_background");
    Ref<GenericTimerBehaviour> _timer = Field("_timer", Optional);
    Ref<StorePrice> _price = Field("_price");
    Ref<StorePrice> _oldPrice = Field("_oldPrice");
    Ref<MultiSwitch> _oldPriceSwitch = Field("_oldPriceSwitch");
    Ref<Slots> _rewards = Field("_rewards");

    SharedOffer _offer;
};

}  // namespace Velmora
