#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// Another guild, with its members and its history.
class GuildPreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
        bool JoinEnabled = false;
    };
    PanelType Type() const override { return PanelType::GuildPreview; }
};

}  // namespace Velmora
