#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/players/UserAvatar.h"

namespace Velmora {

// What every screen about one player begins with: their picture, name and guild. See Widgets/ProfileHead.
class ProfileHead : public Component {
public:
    void Setup(const std::string& userName, std::int64_t guildId);

    Ref<UserAvatar> Avatar = Field("_avatar");  // each screen says what it shows

private:
    Ref<Label> _userName = Field("_userName");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
};

}  // namespace Velmora
