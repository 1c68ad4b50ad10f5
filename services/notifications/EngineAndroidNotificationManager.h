#pragma once
#include "services/notifications/NotificationData.h"
#include "services/notifications/NotificationsSettings.h"
#include "services/platform/PhoneNotifications.h"
#include "services/platform/PushMessaging.h"

namespace Tessane {

// Speaks to the phone for the notification service: one channel for all notifications, and the push token. The token
// comes by itself once the mobile back-end has started. The phone itself looks after the icon's badge.
class EngineAndroidNotificationManager final : public Owner {
public:
    explicit EngineAndroidNotificationManager(const NotificationsSettings& settings);

    const std::string& DeviceNotificationToken() const { return _token; }  // empty until it has come; a secret

    void SendNotification(const NotificationData& data);
    void CancelAll() { _phone.CancelAllScheduled(); }
    void CancelAllDeliveredNotifications() { _phone.CancelAllDisplayed(); }
    std::string GetAppStartedNotificationId() const { return _phone.OpenedBy(); }

private:
    void RegisterForToken();

    const NotificationsSettings _settings;
    PhoneNotifications _phone;
    PushMessaging _push;
    std::string _token;
};

}  // namespace Tessane
