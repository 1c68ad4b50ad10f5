/*
 * Signs in to the games service and reports the outcome to one listener, as the user's id or as an
 * empty text.
 */
#include "services/social/GooglePlaySocialLogin.h"

#include "engine/base/Names.h"
#include "framework/core/device/DeviceInfo.h"

#include <stdexcept>

namespace Tessane {

static constexpr std::string_view NobodysId = "1000";  // the service gives it while it has no user

GooglePlaySocialLogin::GooglePlaySocialLogin(const ILogger& logger, OnAuthorizationChanged listener)
    : _logger(logger.GetWrapper("GOOGLE_PLAY")), _listener(std::move(listener)) {
    _service.Activate(/*writesDebugLog=*/!DeviceInfo::IsProdBuild);
}

void GooglePlaySocialLogin::Login() { _service.Authenticate(Late(&GooglePlaySocialLogin::OnSignIn)); }

void GooglePlaySocialLogin::OnSignIn(SignInStatus status) {
    _logger.Info("sign in result: " + NameOf(status));
    // Returning here keeps the listener from hearing of a failure while a sign-in is still
    // running.
    if (status == SignInStatus::AlreadyInProgress) return;  // the running one reports
    _listener(status == SignInStatus::Success ? CurrentUserId() : "");
    // A status that does not survive the way to its name and back is unknown to the enum. It is
    // logged as an exception, not thrown, after the listener has been told "not signed in".
    if (!ValueNamed<SignInStatus>(NameOf(status)))
        _logger.Exception(std::make_exception_ptr(std::out_of_range("result: " + NameOf(status))));
}

std::string GooglePlaySocialLogin::CurrentUserId() const {
    // Even an authenticated service may give the id that stands for nobody; it too becomes an
    // empty text.
    return _service.IsAuthenticated() && _service.UserId() != NobodysId ? _service.UserId() : "";
}

}  // namespace Tessane
