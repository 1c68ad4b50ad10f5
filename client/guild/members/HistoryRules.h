// How a guild's past is shown.
#pragma once
#include "game/model/guild/GuildsHistory.h"

namespace Velmora {

namespace Bridge {
class Root;
}

// In rising order: by kills, then by how often they were the best.
std::vector<Bridge::GuildHistoryTopPlayer> TopPlayersOf(const Bridge::GuildHistory& history);
std::uint64_t TrophyAssetIdOf(const Bridge::Root& data, const Bridge::GuildHistoryTrophy& trophy);  // or 0

}  // namespace Velmora
