#pragma once
#include "game/runtime/INotificationScheduler.h"
#include "services/notifications/EngineAndroidNotificationManager.h"
#include "services/notifications/LocalNotification.h"
#include "services/notifications/TokenHandler.h"

#include <memory>
#include <vector>

namespace Velmora {

// The service that keeps each player's schedule of local notifications on the device. The phone gets the whole schedule
// a second after its last change, and at once when the game leaves the foreground. It makes itself a service, also as
// INotificationScheduler, and its TokenHandler too.
class NotificationManager final : public Owner, public INotificationScheduler {
public:
    using Definitions = std::vector<std::unique_ptr<LocalNotification>>;

    explicit NotificationManager(const NotificationsSettings& settings);
    void Initialize(Definitions definitions);

    std::string AppStartNotificationId() const override { return _appStartNotificationId; }

    // Replaces the type's former entry. For a type without a definition, or a delay below 1, it only removes that.
    void Schedule(const std::string& type, std::int64_t delaySeconds);
    void CancelScheduledNotification(const std::string& type);
    void Reschedule(const std::string& type);  // has its definition work it out anew
    bool HasScheduledNotification(const std::string& type) const;

    void RescheduleAll();                      // the phone gets the schedule a second from now
    void ForceScheduleDelayedNotifications();  // the phone gets it at once, if it is waiting for that second to end

    // Goes to the phone without being in the schedule, so the next hand-over cancels it.
    void ScheduleTestNotification(const std::string& title, const std::string& message, std::int64_t delaySeconds,
                                  int badgeNumber);
    void DisablePushNotifications(Callback<bool> onFinished) { _tokenHandler.SetEmptyToken(std::move(onFinished)); }

private:
    LocalNotification* Find(const std::string& type) const;
    void Replace(const std::string& type, const std::optional<NotificationData>& entry);
    void HandOver();
    void OnForegroundChanged(bool isLeaving);

    const LoggerWrapper _logger = Services::Log("NOTIFICATIONS");
    EngineAndroidNotificationManager _backEnd;
    TokenHandler _tokenHandler{_backEnd};
    const std::string _appStartNotificationId = _backEnd.GetAppStartedNotificationId();
    Definitions _definitions;
    Latest _pendingHandOver;
};

}  // namespace Velmora
