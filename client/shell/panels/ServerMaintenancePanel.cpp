/*
 * Hands the end of the maintenance to the timer and keeps asking the server while the panel is
 * open. When the timer runs out, RestartGame clears the maintenance record and restarts the game,
 * provided that the record says the server is down.
 */
#include "client/shell/panels/ServerMaintenancePanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<ServerMaintenancePanel> registered;

void ServerMaintenancePanel::Setup(const PanelConfig&, int) {
    const Model::MaintenanceOn& maintenance = GameServices::Data()->MaintenanceOn;
    const std::int64_t end = maintenance.Present() ? maintenance.EndTimestamp() : 0;
    // No record and an end of zero are treated alike: the countdown is hidden, but OnUpdate goes
    // on asking.
    if (end == 0) return _timer->StopAndHideTimer();
    // The end is a time of the device's clock, which may differ from the server's.
    _timer->SetTimer(Model::ServerTimestamp::GetLocalTimestamp, end, Late(&ServerMaintenancePanel::RestartGame));
}

void ServerMaintenancePanel::OnUpdate() {
    _checkTimer += Time::RealDelta();
    if (_checkTimer < _maintenanceCheckDelaySeconds) return;
    // The excess is dropped, so two checks lie at least the delay apart: with 30, a frame at 30.2
    // asks and counts again from 0.
    _checkTimer = 0;
    if (const auto game = GameServices::Game()) game->ServerActions.CheckForMaintenance();
}

void ServerMaintenancePanel::RestartGame() {
    Model::MaintenanceOn& maintenance = GameServices::Data()->MaintenanceOn;
    if (!maintenance.IsServerDown) return;
    maintenance.Clear();
    GameServices::Game()->GameActions.Restart();
}

}  // namespace Velmora
