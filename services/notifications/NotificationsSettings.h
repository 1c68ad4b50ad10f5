/*
 * Describes the Android notification channel, its icons and the foreground display on iOS, each
 * value read from the field of the same name. The second argument is the default, so a
 * default-constructed object is usable, as NotificationsInitializer needs when it has no settings.
 */
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

#include <string>

namespace Tessane {

// content/Tessane/NotificationsSettings.json
struct NotificationsSettings {
    std::string AndroidChannelId = Field("AndroidChannelId", "default");
    std::string AndroidChannelName = Field("AndroidChannelName", "Default Channel");
    int AndroidChannelImportance = Field("AndroidChannelImportance", 4);  // high
    std::string AndroidChannelDescription = Field("AndroidChannelDescription", "Generic notifications");
    bool AndroidChannelCanShowBadge = Field("AndroidChannelCanShowBadge", true);
    std::string AndroidSmallIcon = Field("AndroidSmallIcon");
    std::string AndroidLargeIcon = Field("AndroidLargeIcon");
    bool IOSShowInForeground = Field("IOSShowInForeground", true);
};

}  // namespace Tessane
