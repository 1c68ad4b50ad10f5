#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// Tells that the server no longer takes this version. Nothing on it leads on.
class GameUpdateRequiredPanel : public GamePanel {
public:
    struct Config {
        std::string MinVersion;
    };
    PanelType Type() const override { return PanelType::GameUpdateRequired; }
    void Setup(const PanelConfig& config, int tabIndex) override;

private:
    Ref<Label> _currentVersion = Field("_currentVersion");
    Ref<Label> _minVersion = Field("_minVersion");
};

}  // namespace Velmora
