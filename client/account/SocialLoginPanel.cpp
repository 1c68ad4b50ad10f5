#include "client/account/SocialLoginPanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {
namespace {

constexpr bool IsIos = DeviceInfo::Platform == Platform::IOS;
constexpr bool IsAndroid = DeviceInfo::Platform == Platform::Android;

const Registered<SocialLoginPanel> registered{{"FacebookLogin", &SocialLoginPanel::FacebookLogin},
                                              {"MobilePlatformLogin", &SocialLoginPanel::MobilePlatformLogin},
                                              {"PlayAsGuest", &SocialLoginPanel::PlayAsGuest}};

}  // namespace

void SocialLoginPanel::OnWake() {
    _loginHelper.emplace(_loading, Late(&SocialLoginPanel::LogInWithFacebook),
                         Late(&SocialLoginPanel::LogInWithPlatform));
}

void SocialLoginPanel::OnEnable() {
    _hasStartedGame = false;
    _appleIdButton->Object().SetActive(IsIos);
    _googlePlayButton->Object().SetActive(IsAndroid);
    const bool offersGuest = GameServices::LocalData()->ShowPlayAsAGuestButton.Get();
    _guestButton->SetState(offersGuest ? GameServices::Data()->StaticGameSettings.GuestButtonState.ValueOr(0) : 0);
    _loading->SetState(false);
}

void SocialLoginPanel::PlayAsGuest() {
    if (GameServices::Data()->StaticGameSettings.GuestButtonState.ValueOr(1) > 0) StartGame();
}

void SocialLoginPanel::LogInWithFacebook(const std::string& userId, const std::string& token) {
    GameServices::Game()->SocialActions.LoginByPlatformId(userId, token, "", "",
                                                          Late(&SocialLoginPanel::OnLoginToPlatform));
}

void SocialLoginPanel::LogInWithPlatform(const std::string& accountId) {
    GameServices::Game()->SocialActions.LoginByPlatformId("", "", IsIos ? accountId : "", IsAndroid ? accountId : "",
                                                          Late(&SocialLoginPanel::OnLoginToPlatform));
}

void SocialLoginPanel::OnLoginToPlatform(bool success) {
    _loading->SetState(false);
    if (success) StartGame();
}

void SocialLoginPanel::StartGame() {
    // A second tap, while the window still shrinks, would make a second player.
    if (std::exchange(_hasStartedGame, true)) return;
    ForceClose();
    GameServices::Game()->GameActions.Start();
}

}  // namespace Velmora
