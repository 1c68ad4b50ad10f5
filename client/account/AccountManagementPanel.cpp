#include "client/account/AccountManagementPanel.h"

#include "client/shell/SocialNetwork.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

constexpr bool IsIos = DeviceInfo::Platform == Platform::IOS;
constexpr bool IsAndroid = DeviceInfo::Platform == Platform::Android;

const Registered<AccountManagementPanel> registered{{"ConnectToFacebook", &AccountManagementPanel::ConnectToFacebook},
                                                    {"ConnectToSocial", &AccountManagementPanel::ConnectToSocial},
                                                    {"LogOut", &AccountManagementPanel::LogOut}};

}  // namespace

void AccountManagementPanel::OnWake() {
    _loginHelper.emplace(_loading,
                         Late([this](const std::string& userId, const std::string& token) { Link(userId, token, ""); }),
                         Late([this](const std::string& accountId) { Link("", "", accountId); }));
}

void AccountManagementPanel::OnEnable() {
    Listen<Bridge::Player>(&AccountManagementPanel::ShowLinks);  // another player may take an account over
    Setup();
}

void AccountManagementPanel::Setup() {
    _loading->SetState(false);
    ShowLinks();
}

void AccountManagementPanel::ShowLinks() {
    const Bridge::Root& data = *GameServices::Data();
    const bool hasGamesService =
        IsIos ? data.Player.IsConnectedToAppleId() : IsAndroid && data.Player.IsConnectedToGooglePlay();
    const bool hasFacebook = SocialNetwork::IsLinkedAndLoggedIn();
    // Despite its name, the setting takes the button away from those who have only the games service.
    const bool anyLinkCounts = data.StaticGameSettings.Present() && !data.StaticGameSettings.LogoutButtonEnabled.Value;

    _mobilePlatform->SetState(IsIos);
    _socialConnected->SetState(hasGamesService);
    _facebookConnected->SetState(hasFacebook);
    _logOut->SetState(hasFacebook || (anyLinkCounts && hasGamesService));
}

void AccountManagementPanel::Link(const std::string& facebookId, const std::string& token,
                                  const std::string& accountId) {
    const auto needConfirm = [this](Callback<bool> onConfirmed) {
        _loading->SetState(false);
        ConfirmPanel::Show(
            {.OnConfirm = onConfirmed, .TranslationTag = "T_ACCOUNT_ALREADY_EXISTS_WARNING", .PrefersNo = true});
    };
    GameServices::Game()->SocialActions.SetPlatformId(facebookId, token, IsIos ? accountId : "",
                                                      IsAndroid ? accountId : "", Late([this] { Setup(); }),
                                                      Late(needConfirm));
}

void AccountManagementPanel::LogOut() {
    // Another player may just have taken over the last account. Then no way leads back to this player, so they are
    // warned.
    if (GameServices::Data()->Player.Platform.Value != 0) return LeaveGame();
    const auto answered = [this](bool isYes) {
        if (isYes) LeaveGame();
    };
    ConfirmPanel::Show({.OnConfirm = Late(answered), .TranslationTag = "T_ACCOUNT_LOG_OUT_WARNING", .PrefersNo = true});
}

void AccountManagementPanel::LeaveGame() {
    if (const auto facebook = SocialNetwork::IfLoggedIn()) facebook->LogOut();
    GameServices::LocalData()->Token.Set("");
    GameServices::Game()->GameActions.Restart();
}

}  // namespace Velmora
