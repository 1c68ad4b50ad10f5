/*
 * Chains two steps, the tracking request and the start of analytics, and passes the caller's
 * action to the second.
 */
#include "client/shell/start/AppTracking.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "services/startup/AnalyticsInitializer.h"
#include "services/tracking/IAppTracking.h"

namespace Velmora {

static const Registered<AppTracking> registered;

void AppTracking::ExecuteAfterUserResponse(Callback<> action) {
    // The service is created on first use, and later calls find it registered.
    if (!GameServices::TryGetService<IAppTracking>()) AppTrackingFactory::Create();
    GameServices::GetService<IAppTracking>()->RequestTracking(
        Late([this, action] { _analyticsInitializer->Initialize(action); }));
}

}  // namespace Velmora
