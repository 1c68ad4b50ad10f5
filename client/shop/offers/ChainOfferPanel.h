#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/offers/OfferParts.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// The next offer of a chain, which the shop shows after the rewards of a purchase.
class ChainOfferPanel : public GamePanel {
public:
    struct Config {
        SharedOffer Offer = {};
    };
    PanelType Type() const override { return PanelType::ChainOfferPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Buy();

private:
    Ref<AssetImage> _icon = Field("_icon");
    Ref<StorePrice> _price = Field("_price");
    Ref<TextSetter> _gemValue = Field("_gemValue");
    Ref<TextSetter> _oldGemValue = Field("_oldGemValue");
    Ref<MultiSwitch> _oldValueSwitch = Field("_oldValueSwitch");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<Qmark> _qmark = Field("_qmark");

    SharedOffer _offer;
};

}  // namespace Velmora
