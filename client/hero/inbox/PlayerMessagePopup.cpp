#include "client/hero/inbox/PlayerMessagePopup.h"

#include "client/hero/inbox/PlayerMessageFormatter.h"
#include "client/hero/inbox/PlayerMessageImage.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/rewards/ShowItems.h"
#include "client/shell/start/Localization.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<PlayerMessagePopup> registered{{"Claim", &PlayerMessagePopup::Claim}};

void PlayerMessagePopup::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _message = config.As<Config>().Message;
    if (!_message) _message = std::make_shared<Bridge::PlayerMessage>();

    _title->SetText(Localization::ServerText(_message->Title.Value));
    ShowBlocks(_message->Message.Value);
    _time->SetText([sent = _message->Timestamp.Value] {
        return TimeFormatter::TimeTillNow(sent, FindLocalization(), GameServices::GetCurrentTimestamp);
    });
    const ItemConfigs items = _message->Reward.Present() ? _message->Reward.Get() : ItemConfigs{};
    ShowItems(*_rewards, items);
    _rewardsSwitch->SetState(!items.empty());
    _claimed->SetState(_message->Taken.ValueOr(1));
    GameServices::Game()->PlayerActions.MarkMessageAsRead(_message->Id);
}

void PlayerMessagePopup::ShowBlocks(std::string_view text) {
    const auto blocks = PlayerMessageFormatter::FormatMessage(text);
    const auto isImage = [&](int index) { return blocks[index].Type == PlayerMessageConfig::Kind::Image; };
    const auto show = [&](Component& slot, int index) {
        if (isImage(index))
            slot.Object().Get<PlayerMessageImage>()->Setup(blocks[index].Key);
        else
            slot.Object().Get<TextSetter>()->SetText(Localization::ServerText(blocks[index].Key));
    };
    _content->RebuildSlots(static_cast<int>(blocks.size()), show,
                           [&](int index) { return isImage(index) ? _imageTemplate : _textTemplate; });
}

void PlayerMessagePopup::Clean() {
    GamePanel::Clean();
    _content->RebuildSlots(0, nullptr);
    _message.reset();
}

void PlayerMessagePopup::Claim() {
    if (!_message || _message->Id <= 0 || _message->Taken.Value > 0) return;
    if (_message->Reward.Present() && _message->Reward.Get().empty()) return;
    if (!GameServices::Data()->PlayerMessages.Get(_message->Id)) {  // its time ran out while it was read
        ErrorNotifier::ShowAlert("I_LETTER_EXPIRED");
        return Close();
    }
    _claimed->SetState(true);
    GameServices::Game()->PlayerActions.ClaimMessageRewards(_message->Id,
                                                            LateUntilDisabled(&PlayerMessagePopup::OnClaimed));
}

void PlayerMessagePopup::OnClaimed(bool success) {
    if (!success) return _claimed->SetState(false);
    FlyIn::Now(_rewards->Object().WorldPosition());
    Close();
}

}  // namespace Velmora
