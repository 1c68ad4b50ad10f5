#include "game/model/player/Player.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"

namespace Velmora {

// Follows the banner of the player's guild, in a child that is hidden while they have none: a large banner if one is
// wired, else a picture.
class PlayerGuildBanner : public Component {
    void OnEnable() override {
        Listen<Bridge::Player>(&PlayerGuildBanner::Refresh);
        Listen<Bridge::Guilds>(&PlayerGuildBanner::Refresh);
        Refresh();
    }

    void Refresh() {
        const auto guild = OwnGuild();
        if (_guildBannerAnimated) {
            _guildBannerAnimated->Setup(BannerOf(guild), true);
            _guildBannerAnimated->Object().SetActive(guild != nullptr);
        } else if (_guildBanner) {
            _guildBanner->Setup(guild ? guild->Id : 0);
            _guildBanner->Object().SetActive(guild != nullptr);
        }
    }

    Ref<GuildBannerDisplay> _guildBannerAnimated = Field("_guildBannerAnimated", Optional);
    Ref<GuildBanner> _guildBanner = Field("_guildBanner", Optional);
};

static const Registered<PlayerGuildBanner> registered;

}  // namespace Velmora
