#include "client/hero/friends/FriendSlot.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/GrowingAge.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<FriendSlot> registered;

void FriendSlot::Setup(std::int64_t playerId) {
    _playerId = playerId;
    if (IsEnabled()) ShowPlayer();
}

void FriendSlot::OnEnable() {
    Listen<Bridge::PlayersInfo>(&FriendSlot::ShowPlayer);
    ShowPlayer();
}

void FriendSlot::ShowPlayer() {
    const auto profile = GameServices::Data()->PlayersInfo.GetPlayer(_playerId);
    const std::string name = profile ? profile->Name() : "";
    _name->SetText(name);
    _userAvatar->Setup(_playerId, {.Level = true, .CountryFlag = true});
    _heroAvatar->Setup(_playerId, name);
    _guildBanner->Setup(profile ? profile->GuildId.Value : 0);

    const std::int64_t timestamp = profile ? profile->LastTimestamp() : 0;
    const auto seen = timestamp > 0 ? std::optional(timestamp) : std::nullopt;
    RunUntilDisabled(_timeRefresh, ShowGrowingAge(timestamp, [this, seen] { _time->Setup(seen); }));
}

}  // namespace Velmora
