#include "client/shell/panels/HomePopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<HomePopupOpener> registered{Unnamed};

void HomePopup::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    if (config.Is<Config>()) _onClose = config.As<Config>().OnClose;
}

void HomePopup::Close() {
    GamePanel::Close();
    std::exchange(_onClose, {})();
}

// The screen that is being loaded may be the level-up, and a popup would get lost behind it.
bool IsWayFreeForPopup(const SceneObject& onHomeScreen) {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    const Ref<GamePanel> home = onHomeScreen.GetAbove<GamePanel>();
    return !PanelsManager::GetShowedPanel(PanelType::LevelUp) && !(panels && panels->IsLoadingPanel()) &&
           !(home && home->IsClosed());
}

Routine HomePopupOpener::WaitForAnswer(std::function<void()> goOn) {
    _isAnswered = false;
    Listen<RefreshDataEventData>(&HomePopupOpener::NoteAnswer);  // after a reload the old connection's never comes
    co_await Until([this] { return _isAnswered; });
    co_await Frames(1);  // the rest of the answer is told then, and a screen that it brings goes first
    co_await Until([this] { return IsWayFreeForPopup(Object()); });
    goOn();
}

}  // namespace Velmora
