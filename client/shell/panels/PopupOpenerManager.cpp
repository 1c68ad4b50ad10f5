#include "client/shell/panels/PopupOpenerManager.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/gifts/Gifts.h"
#include "game/model/season/Season.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {
namespace {

const Registered<PopupOpenerManager> registered;

bool IsLevelUpShown() { return static_cast<bool>(PanelsManager::GetShowedPanel(PanelType::LevelUp)); }

// The screen that is being loaded may be the level-up, and an opener's popup would get lost behind it.
bool IsWayFree() {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    return !IsLevelUpShown() && !(panels && panels->IsLoadingPanel());
}

}  // namespace

void PopupOpenerManager::OnEnable() {
    Listen<TutorialStoppedEventData>(&PopupOpenerManager::StartPass);
    Listen<Bridge::Gifts>(&PopupOpenerManager::StartPass);
    Listen<Bridge::Season>(&PopupOpenerManager::StartPass);
    if (const auto panels = GameServices::GetService<PanelsManager>())
        Listen(panels->PanelClosedEvent, [this](const PanelsManager::Panel& closed) {
            if (closed.Type() == PanelType::LevelUp && _state == State::Closed) AskOpener();
        });
    _state = State::Closed;
    StartPass();
}

void PopupOpenerManager::StartPass() { Run(Pass()); }

Routine PopupOpenerManager::Pass() {
    co_await Frames(2);
    co_await Until(IsWayFree);
    if (!IsEnabled() || _state != State::Closed || IsAnyTutorialActive()) co_return;
    _state = State::Opening;
    _index = 0;
    AskOpener();
}

void PopupOpenerManager::AskOpener() {
    if (IsLevelUpShown()) return;
    if (_index < _popupOpeners.size())
        _popupOpeners[_index]->OpenPopup(Late(&PopupOpenerManager::OnOpenerAnswered),
                                         Late(&PopupOpenerManager::OnPopupClosed));
    else
        _state = State::Closed;
}

void PopupOpenerManager::OnOpenerAnswered(bool hasOpened) {
    _state = hasOpened ? State::Opened : State::Opening;
    if (hasOpened) return;
    ++_index;
    AskOpener();
}

void PopupOpenerManager::OnPopupClosed() {
    _state = State::Closed;
    StartPass();
}

}  // namespace Velmora
