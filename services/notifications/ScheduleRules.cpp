/*
 * Turns the stored notifications into a plan by dropping those without a type or enough time,
 * sorting by date, numbering badges and splitting by enabled type.
 */
#include "services/notifications/ScheduleRules.h"

#include <algorithm>

namespace Tessane {

namespace {

constexpr std::chrono::seconds ShortestWait{3};

bool IsEnabled(const std::string& type, const NotificationSwitches& switches) {
    const auto own = switches.EnabledTypes.find(type);
    // A stored false equals no entry here: a type listed in EnabledByDefault stays enabled.
    return (own != switches.EnabledTypes.end() && own->second) ||
           std::ranges::count(switches.EnabledByDefault, type) > 0;
}

}  // namespace

SchedulePlan PlanSchedule(std::vector<NotificationData> stored, DateTime now, const NotificationSwitches& switches) {
    std::erase_if(stored,
                  [&](const NotificationData& one) { return one.Type.empty() || one.FireDate < now + ShortestWait; });
    std::ranges::stable_sort(stored, {}, &NotificationData::FireDate);
    int badge = 0;
    // Needs the sorted order, as the badge is a running sum: increases of 1, 0, 1 give 1, 1, 2.
    for (NotificationData& one : stored) one.BadgeNumber = badge += one.IncreaseBadge;

    SchedulePlan plan{std::move(stored), {}, {}};
    if (!switches.AskedForNotifications || !switches.UseLocalNotifications) return plan;
    for (const NotificationData& one : plan.Kept)
        (IsEnabled(one.Type, switches) ? plan.Sent : plan.Disabled).push_back(one);
    return plan;
}

}  // namespace Tessane
