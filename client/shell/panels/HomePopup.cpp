#include "client/shell/panels/HomePopup.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<HomePopupOpener> registered{Unnamed};

void HomePopup::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    if (config.Is<Config>()) _onClose = config.As<Config>().OnClose;
}

void HomePopup::Close() {
    GamePanel::Close();
    std::exchange(_onClose, {})();  // a second tap while it fades must not free the queue under the next popup
}

}  // namespace Velmora
