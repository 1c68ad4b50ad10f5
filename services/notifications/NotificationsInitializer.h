#pragma once
#include "engine/scene/Component.h"
#include "services/notifications/NotificationManager.h"

#include <optional>

namespace Velmora {

// Gives the scene its NotificationManager, with the game's kinds of notification.
class NotificationsInitializer : public Component {
public:
    void Setup();  // after the mobile back-end was created

private:
    std::shared_ptr<const NotificationsSettings> _settings = Field("_settings");
    std::optional<NotificationManager> _scheduler;
};

}  // namespace Velmora
