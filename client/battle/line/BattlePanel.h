#pragma once
#include "client/battle/line/BattleBasePanel.h"

namespace Velmora {

// One line of a battle between two guilds. The screen of a tournament battle takes the same Config.
class BattlePanel : public BattleBasePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
        int Line = 0;
        bool IsPreview = false;  // over the former screen, without menu and share button
    };
    PanelType Type() const override { return PanelType::Battle; }
};

}  // namespace Velmora
