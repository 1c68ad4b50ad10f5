#pragma once
#include "framework/core/Services.h"

namespace Tessane {

enum class AuthorizationStatus { NotDetermined, Restricted, Denied, Authorized };
constexpr std::string_view NamesOf(AuthorizationStatus) { return "NotDetermined Restricted Denied Authorized"; }

// Whether the player lets the game track him. The service is registered under this type.
class IAppTracking : public Owner {
public:
    virtual void RequestTracking(Callback<AuthorizationStatus> onFinish) = 0;  // may answer inside the call
    virtual AuthorizationStatus Status() const = 0;
};

// For a platform that has no such question: the first request is authorized.
class AppTracking final : public IAppTracking {
public:
    void RequestTracking(Callback<AuthorizationStatus> onFinish) override;
    AuthorizationStatus Status() const override { return _status; }

private:
    const LoggerWrapper _logger = Services::Log("APP_TRACKING");
    AuthorizationStatus _status = AuthorizationStatus::NotDetermined;
};

namespace AppTrackingFactory {
void Create();  // registers an AppTracking for the rest of the run
}

}  // namespace Tessane
