#include "services/notifications/EnergyFullNotification.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/player/Player.h"
#include "game/runtime/rules/PlayerHandler.h"

namespace Velmora {

EnergyFullNotification::EnergyFullNotification(NotificationManager& scheduler) : LocalNotification(scheduler) {
    Listen<Bridge::Player>(&EnergyFullNotification::Refresh);
}

// Schedules without a Cancel first. So an update that leaves the time as it is changes nothing, and writes no file.
void EnergyFullNotification::Refresh() {
    const auto energy = Services::Core()->TryGetService<PlayerHandler>();
    const std::int64_t delay = energy ? energy->MaxEnergyTimestamp() - energy->GetCurrentTimestamp() : 0;
    delay >= 2 ? Schedule(delay) : Cancel();
}

}  // namespace Velmora
