#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// The base of the screens that show one line of one battle.
class BattleBasePanel : public GamePanel {
public:
    std::int64_t BattleId = 0;
    int LineIndex = 0;  // from 0
};

}  // namespace Velmora
