#include "client/hero/friends/FacebookConnectPanel.h"

#include "client/shell/SocialNetwork.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<FacebookConnectPanel> registered{{"OnClickConnect", &FacebookConnectPanel::OnClickConnect}};

void FacebookConnectPanel::CheckConnection() {
    if (SocialNetwork::IsLinkedAndLoggedIn()) PanelsManager::Show(PanelType::FriendsPanel);
}

void FacebookConnectPanel::OnWake() {
    _loginHelper.emplace(_loading, Late(&FacebookConnectPanel::Link), LoginHelper::OnSocialLoggedIn());
}

void FacebookConnectPanel::OnEnable() {
    const auto reward = GameServices::Data()->FacebookFriendsRewards.GetRewardForFacebookConnect();
    const SkinItemConfig first(reward ? reward->SkinId1.Value : 0, 1), second(reward ? reward->SkinId2.Value : 0, 1);
    _skin->Setup(&first);
    _skin2->Setup(&second);
    _loading->SetState(false);
}

void FacebookConnectPanel::Link(const std::string& userId, const std::string& token) {
    const auto finished = [this] {
        _loading->SetState(false);
        CheckConnection();
    };
    const auto needConfirm = [this](Callback<bool> onConfirmed) {
        _loading->SetState(false);
        ConfirmPanel::Show(
            {.OnConfirm = onConfirmed, .TranslationTag = "T_FACEBOOK_ACCOUNT_WARNING", .PrefersNo = true});
    };
    GameServices::Game()->SocialActions.SetPlatformId(userId, token, "", "", Late(finished), Late(needConfirm));
}

}  // namespace Velmora
