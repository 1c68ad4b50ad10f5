/*
 * Derives a notification's text tags from its Type() and schedules it with the manager under that
 * same type: "energy_full" gets the title tag T_NOTIFICATION_TITLE_ENERGY_FULL.
 */
#include "services/notifications/LocalNotification.h"

#include "engine/text/Utf8.h"
#include "services/notifications/NotificationManager.h"

namespace Velmora {

std::string LocalNotification::TitleTag() const { return "T_NOTIFICATION_TITLE_" + ToUpperCase(Type()); }

std::string LocalNotification::MessageTag() const { return "T_NOTIFICATION_MESSAGE_" + ToUpperCase(Type()); }

void LocalNotification::Schedule(std::int64_t delaySeconds) { _scheduler.Schedule(Type(), delaySeconds); }

void LocalNotification::Cancel() { _scheduler.CancelScheduledNotification(Type()); }

}  // namespace Velmora
