#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/portrait/HeroAvatar.h"
#include "client/shell/players/LastOnlineTimeIndicator.h"
#include "client/shell/players/UserAvatar.h"

namespace Velmora {

// A row of the friends list.
class FriendSlot : public Component {
public:
    void Setup(std::int64_t playerId);

private:
    void OnEnable() override;
    void ShowPlayer();

    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<HeroAvatar> _heroAvatar = Field("_heroAvatar");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<Label> _name = Field("_name");
    Ref<LastOnlineTimeIndicator> _time = Field("_time");
    std::int64_t _playerId = 0;
    Latest _timeRefresh;
};

}  // namespace Velmora
