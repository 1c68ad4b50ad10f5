#include "client/guild/members/GuildRankingPositionChangedPanel.h"

#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildRankingPositionChangedPanel> registered;

void GuildRankingPositionChangedPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const auto guild = OwnGuild();
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildBanner->Setup(BannerOf(guild), true);
    _climb->Setup(config.As<Config>().OldPosition, config.As<Config>().NewPosition);
    RunUntilDisabled(_animation, Animate());
}

Routine GuildRankingPositionChangedPanel::Animate() {
    co_await Frames(2);
    co_await _climb->Climb();
}

}  // namespace Velmora
