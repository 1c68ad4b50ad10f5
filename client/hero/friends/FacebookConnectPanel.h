#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/rewards/ItemViews.h"
#include "services/social/LoginHelper.h"

namespace Velmora {

// Offers the link to the social network, and shows the reward for it.
class FacebookConnectPanel : public GamePanel {
public:
    static void CheckConnection();  // opens the friends list if the link is in place

    PanelType Type() const override { return PanelType::FacebookConnectPanel; }
    void RequestRefreshedData() override { CheckConnection(); }  // a link may have been made whose answer was lost
    void OnClickConnect() { _loginHelper->FacebookLogin(); }

private:
    void OnWake() override;
    void OnEnable() override;
    void Link(const std::string& userId, const std::string& token);

    Ref<MultiSwitch> _loading = Field("_loading");
    Ref<SkinSlot> _skin = Field("_skin"), _skin2 = Field("_skin2");
    std::optional<LoginHelper> _loginHelper;
};

}  // namespace Velmora
