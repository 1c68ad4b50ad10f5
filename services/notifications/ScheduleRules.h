// What becomes of the stored notifications when they are handed to the phone.
#pragma once
#include "services/notifications/NotificationData.h"

#include <map>
#include <vector>

namespace Tessane {

struct NotificationSwitches {
    bool AskedForNotifications = true, UseLocalNotifications = true;  // without both, nothing is handed over
    std::map<std::string, bool> EnabledTypes{};                       // the player's; only a true one counts
    std::vector<std::string> EnabledByDefault{};
};

// Each earliest first, and with its badge number.
struct SchedulePlan {
    std::vector<NotificationData> Kept;            // all that have a type and at least 3 seconds left
    std::vector<NotificationData> Sent, Disabled;  // of those
};

SchedulePlan PlanSchedule(std::vector<NotificationData> stored, DateTime now, const NotificationSwitches& switches);

}  // namespace Tessane
