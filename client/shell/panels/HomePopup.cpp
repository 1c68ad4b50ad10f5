#include "client/shell/panels/HomePopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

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

// A popup would get lost behind a screen that is being loaded.
bool IsWayFreeForPopup(const SceneObject& onHomeScreen) {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    const Ref<GamePanel> home = onHomeScreen.GetAbove<GamePanel>();
    if (!panels || !home || panels->IsLoadingPanel()) return false;
    const std::vector<PanelType> stack = panels->BackStack();
    return !stack.empty() && stack.back() == home->Type();
}

Routine HomePopupOpener::WaitForAnswer(std::function<void()> goOn) {
    _isAnswered = false;
    co_await Until([this] { return _isAnswered; });
    co_await Frames(1);  // by then the whole answer is told, and a screen that it brings goes first
    co_await Until([this] { return IsWayFreeForPopup(Object()); });
    goOn();
}

}  // namespace Velmora
