#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

struct ShopProduct;

// Offers promoted energy to a player who has run out of it in a battle.
class EnergyBattleOffer : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const ShopProduct> Product = {};
    };
    PanelType Type() const override { return PanelType::EnergyBattleOffer; }
};

}  // namespace Velmora
