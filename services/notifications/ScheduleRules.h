// What becomes of the stored notifications when they are handed to the phone.
#pragma once
#include "services/notifications/NotificationData.h"

#include <map>
#include <vector>

namespace Tessane {

struct NotificationSwitches {
    bool AskedForNotifications = true, UseLocalNotifications = true;  // nothing is handed over unless both are true
    std::map<std::string, bool> EnabledTypes{};                       // the player's choices; only "true" counts
    std::vector<std::string> EnabledByDefault{};
};

// The earliest notification comes first in each list, and all have their badge numbers.
struct SchedulePlan {
    std::vector<NotificationData> Kept;            // all that have a type and at least 3 seconds left
    std::vector<NotificationData> Sent, Disabled;  // those of Kept that the phone gets, and those of a disabled type
};

SchedulePlan PlanSchedule(std::vector<NotificationData> stored, DateTime now, const NotificationSwitches& switches);

}  // namespace Tessane
