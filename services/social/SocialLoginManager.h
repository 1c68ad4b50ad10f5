#pragma once
#include "services/social/GooglePlaySocialLogin.h"
#include "services/social/ISocialLoginManager.h"

namespace Velmora {

// Signs in to the games service, one attempt at a time. It notes the user on the device, but never trusts that note:
// every login asks the service.
class SocialLoginManager final : public Owner, public ISocialLoginManager {
public:
    std::string AuthorizedUserId() const override { return _authorizedUserId; }
    void Login(Callback<bool> onFinished) override;

private:
    void OnAuthorizationChanged(const std::string& userId);

    const LoggerWrapper _logger = Services::Log("SOCIAL_LOGIN");
    GooglePlaySocialLogin _login{_logger, Late(&SocialLoginManager::OnAuthorizationChanged)};
    std::string _authorizedUserId;
    bool _isInProgress = false;
    Callback<bool> _onFinished;
};

}  // namespace Velmora
