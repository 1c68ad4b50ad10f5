#include "services/tracking/IAppTracking.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

// For a platform that has no such question: the first request is authorized.
class UnaskedAppTracking final : public IAppTracking {
public:
    void RequestTracking(Callback<AuthorizationStatus> onFinish) override;
    AuthorizationStatus Status() const override { return _status; }

private:
    const LoggerWrapper _logger = Services::Log("APP_TRACKING");
    AuthorizationStatus _status = AuthorizationStatus::NotDetermined;
};

void UnaskedAppTracking::RequestTracking(Callback<AuthorizationStatus> onFinish) {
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

}  // namespace

void AppTrackingFactory::Create() {
    Services::Core()->KeepService<IAppTracking>(std::make_unique<UnaskedAppTracking>());
}

}  // namespace Tessane
