/*
 * Both logins take the same course: an account that is signed in already goes straight to the
 * screen's callback, and otherwise a sign-in starts, whose answer comes back through AfterSignIn.
 * A success there calls the same Use method again, so the account is read in one place on either
 * path. The loading switch goes along with it: on during the sign-in, off at its answer, and on
 * again when an account is handed over.
 */
#include "services/social/LoginHelper.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ILocalization.h"
#include "services/social/IFacebook.h"
#include "services/social/ISocialLoginManager.h"

#include <fmt/format.h>

namespace Velmora {

LoginHelper::LoginHelper(Ref<MultiSwitch> loading, OnFacebookLoggedIn onFacebookLoggedIn,
                         OnSocialLoggedIn onSocialLoggedIn)
    : _loading(std::move(loading)),
      _onFacebookLoggedIn(std::move(onFacebookLoggedIn)),
      _onSocialLoggedIn(std::move(onSocialLoggedIn)) {}

void LoginHelper::FacebookLogin() {
    const auto facebook = Services::Core()->TryGetService<IFacebook>();
    if (!facebook || UseFacebook()) return;
    _loading->SetState(true);
    facebook->LoginWithFriends(AfterSignIn(&LoginHelper::UseFacebook, "I_FACEBOOK_FAILED"));
}

void LoginHelper::MobilePlatformLogin() {
    if (UseMobilePlatform()) return;
    _loading->SetState(true);
    const Callback<bool> onFinished = AfterSignIn(&LoginHelper::UseMobilePlatform, "I_SIGN_IN_FAILED");
    // Without a manager the failure takes the same callback, which turns loading off again and
    // raises the error event.
    if (const auto manager = Services::Core()->TryGetService<ISocialLoginManager>())
        manager->Login(onFinished);
    else
        onFinished(false);
}

Callback<bool> LoginHelper::AfterSignIn(bool (LoginHelper::*use)(), const char* failure) {
    return Late([this, use, failure](bool success) {
        // Off before the account is used: the Use methods turn it on again once they have an
        // account, and the other order would undo that.
        _loading->SetState(false);
        if (success)
            (this->*use)();
        else if (const ILocalization* texts = FindLocalization())
            Services::Core()->EventsHub.Rise(ErrorEventData{texts->Translate(failure)});
    });
}

bool LoginHelper::UseFacebook() {
    const auto facebook = Services::Core()->TryGetService<IFacebook>();
    if (!facebook || !facebook->IsLoggedIn()) return false;
    const std::string userId = facebook->UserId();
    Services::Log().Info(fmt::format("FB logged in, user id: {}", userId));
    // An empty id counts as nobody signed in. The check stands ahead of the switch, so loading is
    // not left on.
    if (userId.empty()) return false;

    _loading->SetState(true);
    if (!_onFacebookLoggedIn.IsSet()) Services::Log().Warning("cannot use facebook platform, delegate is null");
    _onFacebookLoggedIn(userId, facebook->Token());
    return true;
}

bool LoginHelper::UseMobilePlatform() {
    const auto manager = Services::Core()->TryGetService<ISocialLoginManager>();
    if (!manager || !manager->IsAuthorized()) return false;

    _loading->SetState(true);
    if (!_onSocialLoggedIn.IsSet()) Services::Log().Warning("cannot use mobile platform, delegate is null");
    _onSocialLoggedIn(manager->AuthorizedUserId());
    return true;
}

}  // namespace Velmora
