#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// The fight against the boss of an event.
class BossEventPanel : public GamePanel {
public:
    struct Config {
        std::int64_t BossEventId = 0;
    };
    PanelType Type() const override { return PanelType::BossEvent; }
};

}  // namespace Velmora
