#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/stats/FlyIn.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

// Lists what the player has just received. The energy, experience and gems of their latest update stay out of the top
// bar until the popup closes, so open it as soon as that update has come.
class RewardsPopup : public GamePanel {
public:
    struct Config {
        ItemConfigs Rewards = {};
        std::string Label = {};  // translated already
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return PanelType::RewardsPopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;

protected:
    void OnDisable() override { _gains.Release(); }

private:
    Ref<Slots> _rewards = Field("_rewards");
    Ref<Label> _label = Field("_label");

    Callback<> _onClose;
    FlyIn _gains;
};

}  // namespace Velmora
