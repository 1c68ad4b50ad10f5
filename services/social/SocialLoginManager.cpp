/*
 * Keeps one sign-in running at a time and passes its outcome to the device's data and the waiting
 * caller.
 */
#include "services/social/SocialLoginManager.h"

#include "framework/core/ServiceLocator.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

void SocialLoginManager::Login(Callback<bool> onFinished) {
    _onFinished = std::move(onFinished);
    if (std::exchange(_isInProgress, true)) return _logger.Info("logging in progress, skipping");
    _logger.Info("calling login");
    _login.Login();
}

void SocialLoginManager::OnAuthorizationChanged(const std::string& userId) {
    _isInProgress = false;
    _logger.Info(fmt::format("authorization changed to: {}", userId.empty() ? "nobody" : "a user"));
    _authorizedUserId = userId;
    if (const auto localData = Services::Core()->TryGetService<LocalDataManager>())
        localData->SocialLoginUserId.Set(userId);
    // The callback leaves the field before it runs, and the attempt is already marked as over, so
    // it may call Login again.
    std::exchange(_onFinished, {})(IsAuthorized());
}

}  // namespace Velmora
