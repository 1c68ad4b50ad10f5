#include "client/shell/panels/GameUpdateRequiredPanel.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/runtime/GameVersion.h"

namespace Velmora {

static const Registered<GameUpdateRequiredPanel> registered;

void GameUpdateRequiredPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _currentVersion->SetText(GameVersion::VersionString());
    _minVersion->SetText(config.As<Config>().MinVersion);
}

}  // namespace Velmora
