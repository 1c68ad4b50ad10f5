#include "services/tracking/AppTracking.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Tessane {

void AppTracking::RequestTracking(Callback<AuthorizationStatus> onFinish) {
    _logger.Info(fmt::format("requesting info, current: {}", NameOf(_status)));
    if (_status == AuthorizationStatus::NotDetermined) {
        _status = AuthorizationStatus::Authorized;
        _logger.Info(
            fmt::format("app tracking info updated: {} (int: {})", NameOf(_status), static_cast<int>(_status)));
    } else {
        _logger.Info(fmt::format("returning right away with {}", NameOf(_status)));
    }
    onFinish(_status);
}

void AppTrackingFactory::Create() { Services::Core()->KeepService<IAppTracking>(std::make_unique<AppTracking>()); }

}  // namespace Tessane
