#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// The lines of one battle.
class BattlePreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
        bool AddObserver = false;  // for a battle of other guilds
        bool IsPreview = false;    // opened from the season's schedule
    };
    PanelType Type() const override { return PanelType::BattlePreview; }
};

}  // namespace Velmora
