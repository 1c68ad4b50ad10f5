/*
 * Gives the profile panel its type, and a config that carries the hero's id, 0 by default.
 */
#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// A player's profile.
class HeroPreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t HeroId = 0;
    };
    PanelType Type() const override { return PanelType::HeroPreview; }
};

}  // namespace Velmora
