#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "services/notifications/NotificationManager.h"
#include "services/notifications/TestNotification.h"

namespace Velmora {

namespace {

std::optional<std::string> PushToken() {
    const auto tokens = GameServices::TryGetService<TokenHandler>();
    const std::string token = tokens ? tokens->GetDeviceNotificationToken() : "";
    return token.empty() ? std::nullopt : std::optional(token);
}

void AskForToken() {
    if (const auto tokens = GameServices::TryGetService<TokenHandler>()) tokens->AskForToken();
}

void ScheduleTest(int delaySeconds) {
    TestNotification::DelaySeconds = delaySeconds;
    if (const auto manager = GameServices::TryGetService<NotificationManager>())
        manager->Reschedule(TestNotification::TYPE);
}

CommandSet NotificationCommands() {
    return {"notif.",
            {{"token", &PushToken, {}, Private}, {"ask", &AskForToken}, {"test", &ScheduleTest, {"delaySeconds"}}}};
}

const RegisteredCommands registered{&NotificationCommands};

}  // namespace
}  // namespace Velmora
