#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// A guild and its members.
class GuildPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
    };
    PanelType Type() const override { return PanelType::Guild; }
};

}  // namespace Velmora
