#pragma once
#include "client/guild/banner/GuildBannerDisplay.h"
#include "engine/text/Label.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

// One of the banners of ChooseGuildPanel.
class ChooseGuildSlot : public Component {
public:
    void Setup(const std::shared_ptr<const Bridge::Guild>& guild, Callback<std::int64_t> onClick);
    void Join();

private:
    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");
    Ref<Label> _guildName = Field("_guildName");

    std::int64_t _guildId = 0;
    Callback<std::int64_t> _onClick;
};

}  // namespace Velmora
