#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// Sells the premium season pass. PanelType::SeasonPassBuyEnergyPanel takes the same Config.
class SeasonPassBuyPanel : public GamePanel {
public:
    struct Config {
        Callback<> OnClose = {};  // without a purchase
        Callback<> OnBought = {};
    };
    PanelType Type() const override { return PanelType::SeasonPassBuyPanel; }
};

}  // namespace Velmora
