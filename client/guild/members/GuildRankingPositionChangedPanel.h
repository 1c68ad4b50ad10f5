#pragma once
#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/widgets/GuildRankingClimb.h"
#include "client/shell/panels/GamePanel.h"
#include "engine/text/Label.h"

namespace Velmora {

// Shows how a new level has moved the player among the members of their guild.
class GuildRankingPositionChangedPanel : public GamePanel {
public:
    struct Config {
        int OldPosition = 0, NewPosition = 0;  // from 1; 0 is no place
    };
    PanelType Type() const override { return PanelType::GuildRankingPositionChangedPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;

private:
    Routine Animate();

    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");
    Ref<Label> _guildName = Field("_guildName");
    Ref<GuildRankingClimb> _climb = Field("_climb");

    Latest _animation;
};

}  // namespace Velmora
