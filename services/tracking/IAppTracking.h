#pragma once
#include "framework/core/Services.h"

namespace Tessane {

enum class AuthorizationStatus { NotDetermined, Restricted, Denied, Authorized };
constexpr std::string_view NamesOf(AuthorizationStatus) { return "NotDetermined Restricted Denied Authorized"; }

// Whether players let the game track them. The service is registered under this type.
class IAppTracking : public Owner {
public:
    virtual void RequestTracking(Callback<AuthorizationStatus> onFinish) = 0;  // may answer inside the call
    virtual AuthorizationStatus Status() const = 0;
};

namespace AppTrackingFactory {
void Create();  // registers the service for the rest of the run
}

}  // namespace Tessane
