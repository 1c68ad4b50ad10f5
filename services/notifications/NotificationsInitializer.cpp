/*
 * Builds the scene's NotificationManager in place from the given settings, or from default ones if
 * there are none. The manager comes first because each kind of notification takes it in its
 * constructor; the finished list is then moved into Initialize. The test kind joins only outside
 * production builds.
 */
#include "services/notifications/NotificationsInitializer.h"

#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "framework/core/device/DeviceInfo.h"
#include "services/notifications/EnergyFullNotification.h"
#include "services/notifications/TestNotification.h"

namespace Velmora {

static const Registered<NotificationsInitializer> registered;
static const RegisteredSettings<NotificationsSettings> registeredSettings{"Tessane/NotificationsSettings"};

void NotificationsInitializer::Setup() {
    NotificationManager& scheduler = _scheduler.emplace(_settings ? *_settings : NotificationsSettings());
    NotificationManager::Definitions definitions;
    definitions.push_back(std::make_unique<EnergyFullNotification>(scheduler));
    if (!DeviceInfo::IsProdBuild) definitions.push_back(std::make_unique<TestNotification>(scheduler));
    scheduler.Initialize(std::move(definitions));
}

}  // namespace Velmora
