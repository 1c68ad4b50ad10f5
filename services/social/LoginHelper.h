#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Gets a screen the player's account at the social network or the games service, and signs in first if that is needed.
// A failure shows in the alert banner. After a success `loading` stays on: the screen goes on to the game's server.
class LoginHelper final : public Owner {
public:
    using OnFacebookLoggedIn = Callback<const std::string& /*userId*/, const std::string& /*token*/>;
    using OnSocialLoggedIn = Callback<const std::string& /*userId*/>;

    LoginHelper(Ref<MultiSwitch> loading, OnFacebookLoggedIn onFacebookLoggedIn, OnSocialLoggedIn onSocialLoggedIn);

    void FacebookLogin();
    void MobilePlatformLogin();

private:
    // False when nobody is signed in there.
    bool UseFacebook();
    bool UseMobilePlatform();

    Callback<bool> AfterSignIn(bool (LoginHelper::*use)(), const char* failure);

    const Ref<MultiSwitch> _loading;
    const OnFacebookLoggedIn _onFacebookLoggedIn;
    const OnSocialLoggedIn _onSocialLoggedIn;
};

}  // namespace Velmora
