#pragma once
#include "framework/core/Services.h"
#include "services/platform/GamesService.h"

namespace Tessane {

// Signs in to the games service, and makes a user's id of its answer.
class GooglePlaySocialLogin final : public Owner {
public:
    using OnAuthorizationChanged = Callback<const std::string& /*userId; empty: not signed in*/>;

    GooglePlaySocialLogin(const ILogger& logger, OnAuthorizationChanged listener);

    void Login();

private:
    void OnSignIn(SignInStatus status);
    std::string CurrentUserId() const;

    const LoggerWrapper _logger;
    const OnAuthorizationChanged _listener;
    GamesService _service;
};

}  // namespace Tessane
