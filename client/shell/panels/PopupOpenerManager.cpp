#include "client/shell/panels/PopupOpenerManager.h"

#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/gifts/Gifts.h"
#include "game/model/season/Season.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<PopupOpenerManager> registered;

void PopupOpenerManager::OnEnable() {
    Listen<TutorialStoppedEventData>(&PopupOpenerManager::StartPass);
    Listen<Bridge::Gifts>(&PopupOpenerManager::StartPass);
    Listen<Bridge::Season>(&PopupOpenerManager::StartPass);
    _state = State::Closed;
    StartPass();
}

void PopupOpenerManager::StartPass() {
    _beginsAnew = _state == State::Opening;
    if (_beginsAnew) return;  // it does so once the opener that is being asked has answered
    RunUntilDisabled(_pass, Pass());
}

Routine PopupOpenerManager::Pass() {
    co_await Frames(2);
    co_await Until([this] { return IsWayFreeForPopup(Object()); });
    if (_state != State::Closed || IsAnyTutorialActive()) co_return;
    _state = State::Opening;
    _index = 0;
    AskOpener();
}

void PopupOpenerManager::AskOpener() {
    const Temporarily asking(_isAsking, true);
    if (_index < _popupOpeners.size())
        _popupOpeners[_index]->OpenPopup(LateUntilDisabled(&PopupOpenerManager::OnOpenerAnswered),
                                         LateUntilDisabled(&PopupOpenerManager::OnPopupClosed));
    else
        _state = State::Closed;
}

void PopupOpenerManager::OnOpenerAnswered(bool hasOpened) {
    _state = hasOpened ? State::Opened : State::Opening;
    if (hasOpened) return;
    ++_index;
    if (_isAsking) return AskOpener();
    RunUntilDisabled(AskAfterLateAnswer());
}

Routine PopupOpenerManager::AskAfterLateAnswer() {
    co_await Frames(1);  // what the server has sent with that answer may bring a screen
    co_await Until([this] { return IsWayFreeForPopup(Object()); });
    if (std::exchange(_beginsAnew, false)) _index = 0;
    AskOpener();
}

void PopupOpenerManager::OnPopupClosed() {
    _state = State::Closed;
    StartPass();
}

}  // namespace Velmora
