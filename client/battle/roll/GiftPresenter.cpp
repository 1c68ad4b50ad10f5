#include "client/battle/roll/GiftPresenter.h"

#include "client/battle/roll/PlayerToHelp.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/ui/ITutorialState.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GiftPresenter> registered{{"SendGift", &GiftPresenter::SendGift},
                                                  {"Idle", &GiftPresenter::Idle},
                                                  {"Show", &GiftPresenter::Show},
                                                  {"Hide", &GiftPresenter::Hide}};

void GiftPresenter::Setup(const Bridge::GiftToSend* gift, int number) {
    _number = number;
    _giftIcon->SetState(gift ? gift->Type.Value : GiftType::None);
    _player->Setup(gift ? gift->PlayerId.Value : 0);
    _rewardAmount->SetText(gift ? gift->Amount.Value : 0);
    Object().SetActive(true);
}

void GiftPresenter::SendGift() {
    if (IsAnyTutorialActive()) return _giftSendEvent();
    GameServices::Game()->GuildActions.SendBattleGift(
        _number, LateUntilDisabled([this](bool isSent) { (isSent ? _giftSendEvent : _giftRefusedEvent)(); }));
}

void GiftPresenter::Idle() { Become(State::Idle, "idle"); }

void GiftPresenter::Show() {
    if (_state != State::Hidden) Become(State::Shown, "show");
}

void GiftPresenter::Hide() {
    if (_state == State::Idle) Become(State::Hidden, "hide");
}

void GiftPresenter::Become(State state, const char* trigger) {
    _state = state;
    for (const char* each : {"idle", "show", "hide"}) _animator->ResetTrigger(each);
    _animator->SetTrigger(trigger);
}

void ShowGiftSelection(const std::vector<Ref<GiftPresenter>>& presenters) {
    const auto data = GameServices::Data();
    for (int i = 0; i < std::ssize(presenters); ++i)
        if (presenters[i]) presenters[i]->Setup(data ? data->GiftSelect.GetSelection(i).get() : nullptr, i + 1);
}

}  // namespace Velmora
