#pragma once
#include "framework/net/mirror/Array.h"
#include "framework/net/mirror/Map.h"

namespace Velmora::Bridge {

struct PlayerHistoryData {
    bool GuildTrophyWon() const { return GuildTrophyData == 1; }
    bool SeasonPassWon() const { return SeasonPassData == 1; }

    int WonLines = 0, WonBattles = 0;
    int Bosses = 0, Tanks = 0;
    int GoldRushWon = 0, ChestRushWon = 0;
    int GuildTrophyData = 0, SeasonPassData = 0;  // only 1 means "won"

    static constexpr auto Positions = std::tuple{
        &PlayerHistoryData::WonLines,    &PlayerHistoryData::WonBattles,  &PlayerHistoryData::GuildTrophyData,
        &PlayerHistoryData::Bosses,      &PlayerHistoryData::Tanks,       &PlayerHistoryData::SeasonPassData,
        &PlayerHistoryData::GoldRushWon, &PlayerHistoryData::ChestRushWon};
};

// What a player did for one guild in one season.
class PlayerHistoryStats : public Entity {
public:
    Primitive<std::int64_t> GuildId;
    Primitive<int> Season;
    Primitive<PlayerHistoryData> Data;

protected:
    void List(Members& members) override;
};

class PlayerHistory : public Array<PlayerHistoryStats> {
public:
    using SeasonStats = std::vector<std::shared_ptr<const PlayerHistoryStats>>;  // never empty; in the server's order
    std::vector<SeasonStats> GetHistoryBySeason() const;                         // the newest first

    std::int64_t Id = 0;  // the player's
};

class PlayersHistory : public Map<std::int64_t, PlayerHistory> {
public:
    std::shared_ptr<PlayerHistory> GetPlayerHistory(std::int64_t heroId) const { return Find(heroId); }
};

}  // namespace Velmora::Bridge
