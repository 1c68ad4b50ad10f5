#pragma once
#include "client/shell/panels/HomePopup.h"
#include "client/shop/offers/OfferParts.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// A picture that announces an offer, and the way to its section of the shop.
class OfferInfoPopup : public HomePopup {
public:
    struct Config : HomePopup::Config {
        SharedOffer Offer = {};
    };
    PanelType Type() const override { return PanelType::OfferInfoPopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void GoToShop();

private:
    Ref<AssetImage> _background = Field("_background");
    Ref<GenericTimerBehaviour> _timer = Field("_timer", Optional);

    SharedOffer _offer;
};

}  // namespace Velmora
