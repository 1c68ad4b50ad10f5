#pragma once
#include "services/notifications/LocalNotification.h"

namespace Velmora {

// Tells players that their energy is full. It follows every update of the player.
class EnergyFullNotification final : public LocalNotification {
public:
    explicit EnergyFullNotification(NotificationManager& scheduler);

    std::string Type() const override { return "energy_full"; }
    bool InitiallyEnabled() const override { return true; }
    bool BadgeNumberIncrease() const override { return true; }
    void Refresh() override;
};

}  // namespace Velmora
