#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

// Counts down to the end of a maintenance, and asks now and then whether it is over. Only a restart leads on.
class ServerMaintenancePanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::ServerMaintenance; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RestartGame();  // only when the server is down: otherwise the server tells when it is over

protected:
    void OnUpdate() override;

private:
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    int _maintenanceCheckDelaySeconds = Field("_maintenanceCheckDelaySeconds", 30);
    double _checkTimer = 0;
};

}  // namespace Velmora
