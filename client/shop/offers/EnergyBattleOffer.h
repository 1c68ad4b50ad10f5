#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/offers/OfferParts.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// Offers promoted energy to a player who has run out of it in a battle.
class EnergyBattleOffer : public GamePanel {
public:
    struct Config {
        SharedProduct Product = {};
    };
    PanelType Type() const override { return PanelType::EnergyBattleOffer; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Buy();

private:
    Ref<AssetImage> _icon = Field("_icon");
    Ref<TextSetter> _price = Field("_price");
    Ref<TextSetter> _energyValue = Field("_energyValue");
    Ref<TextSetter> _oldEnergyValue = Field("_oldEnergyValue");
    Ref<MultiSwitch> _oldValueSwitch = Field("_oldValueSwitch");

    SharedProduct _product;
};

}  // namespace Velmora
