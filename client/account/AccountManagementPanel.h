#pragma once
#include "client/shell/panels/GamePanel.h"
#include "services/social/LoginHelper.h"

namespace Velmora {

// Links the player to the social network or the platform's games service, and logs them out.
class AccountManagementPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::AccountManagement; }
    void RequestRefreshedData() override { Setup(); }  // a link may have been made whose answer was lost

    using GamePanel::Setup;
    void Setup();  // shows the links, and that no answer is awaited any more
    void ConnectToFacebook() { _loginHelper->FacebookLogin(); }
    void ConnectToSocial() { _loginHelper->MobilePlatformLogin(); }
    void LogOut();

private:
    void OnWake() override;
    void OnEnable() override;
    void ShowLinks();
    void LeaveGame();
    void Link(const std::string& facebookId, const std::string& token, const std::string& accountId);

    Ref<MultiSwitch> _socialConnected = Field("_socialConnected");
    Ref<MultiSwitch> _facebookConnected = Field("_facebookConnected");
    Ref<MultiSwitch> _mobilePlatform = Field("_mobilePlatform");  // 0: Google Play, 1: Apple ID
    Ref<MultiSwitch> _logOut = Field("_logOut");
    Ref<MultiSwitch> _loading = Field("_loading");
    std::optional<LoginHelper> _loginHelper;
};

}  // namespace Velmora
