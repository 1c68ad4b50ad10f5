#include "client/hero/friends/FriendCodePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<FriendCodePanel> registered{{"Send", &FriendCodePanel::Send},
                                                    {"Paste", &FriendCodePanel::Paste}};

void FriendCodePanel::Reset() {
    _input->SetText("");
    _sendingSwitch->SetState(false);
    _claimedSwitch->SetState(false);
}

void FriendCodePanel::Send() {
    if (_input->Length() < _minChars || _input->Length() > _maxChars) {
        Services::Log().Warning("invalid friend code");
        return ErrorNotifier::ShowAlert("T_FRIEND_CODE_INVALID", _minChars, _maxChars);
    }
    _sendingSwitch->SetState(true);
    GameServices::Game()->SocialActions.SendFriendCode(_input->Text(), Late(&FriendCodePanel::OnAnswer));
}

void FriendCodePanel::OnAnswer() {
    const Bridge::FriendCodeStatus& status = GameServices::Data()->FriendCodeStatus;
    if (!status.IsCorrect()) {
        if (!status.Value.empty()) ErrorNotifier::ShowAlertTranslated("error: " + status.Value);
        return _sendingSwitch->SetState(false);
    }
    _reward.Hold({Stat::Energy}, status.UpdateNumber());
    _claimedSwitch->SetState(true);
    Run(After(1, [this] {
        Reset();
        _reward.ReleaseFrom(_rewardOrigin->WorldPosition());
    }));
}

}  // namespace Velmora
