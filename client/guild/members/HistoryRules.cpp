#include "client/guild/members/HistoryRules.h"

#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

std::vector<Bridge::GuildHistoryTopPlayer> TopPlayersOf(const Bridge::GuildHistory& history) {
    std::vector players(history.TopPlayers.begin(), history.TopPlayers.end());
    std::ranges::stable_sort(players, {}, [](const auto& one) { return std::pair(one.Killed.Value, one.Mvps.Value); });
    return players;
}

std::uint64_t TrophyAssetIdOf(const Bridge::Root& data, const Bridge::GuildHistoryTrophy& trophy) {
    std::shared_ptr<const Bridge::StaticTrophy> known;
    if (trophy.StaticId.Value > 0)
        known = data.StaticTrophies.Get(trophy.StaticId.Value);
    else if (data.StaticGameSettings.ShowNewTrophies.Value)
        known = data.StaticTrophies.GetByDivision(trophy.DivisionNo.Value);
    if (known) return known->AssetId.Value;

    const auto season = data.StaticSeasons.Find(trophy.SeasonNo.Value);
    return season ? season->GuildTrophyAssetId.Value : 0;
}

}  // namespace Velmora
