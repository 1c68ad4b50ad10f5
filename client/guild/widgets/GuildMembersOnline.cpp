/*
 * Shows how many fighters of a guild are online in a battle, and switches on whether there are
 * any. Setup stores both ids and refreshes at once, then starts the repeated refresh if both ids
 * are valid.
 */
#include "client/guild/widgets/GuildMembersOnline.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/OnlineMarkers.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildMembersOnline> registered;

void GuildMembersOnline::Setup(std::int64_t battleId, std::int64_t guildId) {
    _battleId = battleId;
    _guildId = guildId;
    StopUpdatingOnlineStatus();
    UpdateOnlineMarker();
    if (HasIds()) RunUntilDisabled(_counting, Every(1, [this] { UpdateOnlineMarker(); }));
}

void GuildMembersOnline::UpdateOnlineMarker() {
    _label->Object().SetActive(HasIds());
    if (!HasIds()) return;
    const auto markers = GameServices::TryGetService<OnlineMarkers>();
    // Without the markers service the count is 0, which shows as nobody online.
    const int count = markers ? markers->BattleOnlineCounter(_battleId, _guildId) : 0;
    _label->SetText(count);
    _anyOnlineSwitch->SetState(count > 0);
}

}  // namespace Velmora
