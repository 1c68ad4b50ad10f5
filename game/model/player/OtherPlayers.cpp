#include "game/model/player/PlayersHistory.h"
#include "game/model/player/PlayersInfo.h"

#include <algorithm>
#include <map>

namespace Velmora::Bridge {

void PlayerInfo::List(Members& members) {
    members("guild", GuildId)("name", NameData)("en", Energy)("sh", Shields);
    members("xp", Xp)("xp0", XpForCurrentLevel)("xp1", XpForNextLevel)("xpsafe", XpSaveTimestamp)("lvl", Level);
    members("gems", Gems)("skin", Skin)("inf", InfoMessage)("lts", _lastSeen)("av", AvatarTimestamp);
    members("cc", CountryCode)("horse", Mount)("spass", SeasonPassData);
}

void LatestViewedPlayerProfile::List(Members& members) { members("invitation_exists", InvitationExists); }

bool OnlinePlayers::IsOnline(std::int64_t playerId) const { return std::find(begin(), end(), playerId) != end(); }

void PlayerHistoryStats::List(Members& members) { members("g", GuildId)("s", Season)("v", Data); }

std::vector<PlayerHistory::SeasonStats> PlayerHistory::GetHistoryBySeason() const {
    std::map<int, SeasonStats, std::greater<>> bySeason;
    for (const PlayerHistoryStats& stats : *this) bySeason[stats.Season.Value].push_back(Share(stats));

    std::vector<SeasonStats> seasons;
    for (auto& [season, stats] : bySeason) seasons.push_back(std::move(stats));
    return seasons;
}

}  // namespace Velmora::Bridge
