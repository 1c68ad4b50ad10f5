#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// Finds a guild to join.
class GuildSearchPanel : public GamePanel {
public:
    struct Config {
        bool CanCreateGuild = false;
        bool ShowBottom = false;
        bool TapToClose = false;
    };
    PanelType Type() const override { return PanelType::GuildSearch; }
};

}  // namespace Velmora
