#include "client/hero/inbox/PlayerInvitationMessagePanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<PlayerInvitationMessagePanel> registered{{"Send", &PlayerInvitationMessagePanel::Send}};

void PlayerInvitationMessagePanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    ShowPlayer();
}

void PlayerInvitationMessagePanel::OnEnable() {
    Listen<Bridge::PlayersInfo>(&PlayerInvitationMessagePanel::ShowPlayer);
    LetterPanel::OnEnable();
}

void PlayerInvitationMessagePanel::ShowPlayer() {
    const auto profile = GameServices::Data()->PlayersInfo.GetPlayer(_config.PlayerId);
    _userAvatar->Setup(_config.PlayerId, {.Level = true, .CountryFlag = true});
    _heroImage->Setup(_config.PlayerId);
    _playerName->SetText(profile ? profile->Name() : "");
}

void PlayerInvitationMessagePanel::Send() {
    if (_config.PlayerId <= 0) return;
    _config.InviteAction(_inputField->Text());
    Close();
}

}  // namespace Velmora
