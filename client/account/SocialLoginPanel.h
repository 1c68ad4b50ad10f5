#pragma once
#include "client/shell/panels/GamePanel.h"
#include "services/social/LoginHelper.h"

namespace Velmora {

// The choice of a player without a login token: an account that they have elsewhere, or a new player as a guest.
class SocialLoginPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::SocialLogin; }

    void FacebookLogin() { _loginHelper->FacebookLogin(); }
    void MobilePlatformLogin() { _loginHelper->MobilePlatformLogin(); }
    void PlayAsGuest();

private:
    void OnWake() override;
    void OnEnable() override;

    void LogInWithFacebook(const std::string& userId, const std::string& token);
    void LogInWithPlatform(const std::string& accountId);
    void OnLoginToPlatform(bool success);
    void StartGame();

    Ref<Button> _appleIdButton = Field("_appleIdButton");
    Ref<Button> _googlePlayButton = Field("_googlePlayButton");
    Ref<MultiSwitch> _guestButton = Field("_guestButton");  // 0: none; the server chooses among the looks from 1 on
    Ref<MultiSwitch> _loading = Field("_loading");
    std::optional<LoginHelper> _loginHelper;
    bool _hasStartedGame = false;
};

}  // namespace Velmora
