#pragma once
#include "client/hero/editor/HeroLookElements.h"
#include "client/shell/panels/GamePanel.h"
#include "game/model/player/PlayerMount.h"

namespace Velmora {

// Asks before a mount that is still running is replaced. To close it is to say no.
class ConfirmMountChangePanel : public GamePanel {
public:
    struct Config {
        Callback<> ChangeMountAction{};
        Bridge::PlayerMount ChosenMount{};
    };

    PanelType Type() const override { return PanelType::ConfirmMountChangePanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Activate();

private:
    Ref<BasicHeroLookElement> _activeMount = Field("_activeMount");
    Ref<BasicHeroLookElement> _newMount = Field("_newMount");
    Callback<> _changeMountAction;
};

}  // namespace Velmora
