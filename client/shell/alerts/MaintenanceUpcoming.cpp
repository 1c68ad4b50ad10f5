/*
 * Shows a countdown while a maintenance lies ahead. Refresh runs on enabling and on each
 * announcement, and starts the timer whose end hides the countdown and asks the server.
 */
#include "client/shell/alerts/MaintenanceUpcoming.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <limits>

namespace Velmora {

static const Registered<MaintenanceUpcoming> registered;

void MaintenanceUpcoming::OnEnable() {
    Listen<Bridge::MaintenanceUpcoming>(&MaintenanceUpcoming::Refresh);
    Refresh();
}

void MaintenanceUpcoming::Refresh() {
    const std::int64_t start = GameServices::Data()->MaintenanceUpcoming.Value;
    // The largest value counts as no start time, and stopping here also keeps start + 1 from
    // overflowing. A start equal to the current second still gets a timer.
    if (start < GameServices::GetCurrentTimestamp() || start == std::numeric_limits<std::int64_t>::max()) return;
    _switch->SetState(true);
    // A second late, so that the maintenance has begun when the server is asked.
    _timer->SetTimer(GameServices::GetCurrentTimestamp, start + 1, Late(&MaintenanceUpcoming::OnTimerEnded));
}

void MaintenanceUpcoming::OnTimerEnded() {
    _switch->SetState(false);
    GameServices::Game()->ServerActions.CheckForMaintenance();
}

}  // namespace Velmora
