/*
 * Connects the notification service to Android. Construction sets up the channel and asks for the
 * push token once Firebase is ready; after that, notifications go straight to the phone's
 * scheduler, under the channel from the settings.
 */
#include "services/notifications/EngineAndroidNotificationManager.h"

#include "framework/core/ServiceLocator.h"
#include "services/startup/FirebaseCore.h"

namespace Tessane {

EngineAndroidNotificationManager::EngineAndroidNotificationManager(const NotificationsSettings& settings)
    : _settings(settings) {
    try {
        Services::Core()->TryGetService<FirebaseCore>()->ExecuteWhenInitialized(
            Late(&EngineAndroidNotificationManager::RegisterForToken));
    } catch (const std::exception&) {  // local notifications work without it
        Services::Log().Exception(std::current_exception(),
                                  {"EngineAndroidNotificationManager initialization exception"});
    }
    // Outside the try block, so the channel is registered even if Firebase fails. Recent Android
    // versions drop notifications whose channel does not exist.
    _phone.RegisterChannel({settings.AndroidChannelId, settings.AndroidChannelName, settings.AndroidChannelImportance,
                            settings.AndroidChannelDescription, settings.AndroidChannelCanShowBadge});
}

void EngineAndroidNotificationManager::RegisterForToken() {
    // Listens before it enables registration, so that a token that comes at once is not missed.
    // The log leaves out its value.
    Listen(_push.TokenReceived, [this](const std::string& token) {
        _token = token;
        Services::Log().Info("received notification token");
    });
    _push.EnableTokenRegistration();
}

void EngineAndroidNotificationManager::SendNotification(const NotificationData& data) {
    // Number is fixed at 1; the entry's BadgeNumber and IncreaseBadge are not passed on.
    _phone.Schedule({.ChannelId = _settings.AndroidChannelId,
                     .Title = data.Title,
                     .Text = data.Message,
                     .SmallIcon = _settings.AndroidSmallIcon,
                     .LargeIcon = _settings.AndroidLargeIcon,
                     .FireTime = data.FireDate,
                     .Number = 1,
                     .CancelsOnTap = true});
}

}  // namespace Tessane
