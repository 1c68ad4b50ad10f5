#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

struct LeagueRankingPosition {
    std::int64_t GuildId = 0, LinesWon = 0, BattlesWon = 0, BattlesDone = 0;
    int Place = 0;  // from 1; the ranking numbers its rows

    static constexpr auto Positions =
        std::tuple{&LeagueRankingPosition::GuildId, &LeagueRankingPosition::LinesWon,
                   &LeagueRankingPosition::BattlesWon, &LeagueRankingPosition::BattlesDone};
};

// The guilds of a division, the best first.
class LeagueRanking : public Array<LeagueRankingPosition> {
public:
    std::vector<LeagueRankingPosition> Positions() const { return {begin(), end()}; }
    int GetGuildPlace(std::int64_t guildId) const;  // or 0
    // The guild's row with `offset` rows on either side. If one side has fewer, the other gives more. Empty if the
    // guild has no row.
    std::vector<LeagueRankingPosition> GetAroundGuild(std::int64_t guildId, int offset) const;

protected:
    void OnUpdate(Change) override;
};

class LeagueStat : public Entity {
public:
    Plain<int> RankingPlace;

protected:
    void List(Members& members) override;
};

class LeagueStats : public Map<std::int64_t, LeagueStat> {
public:
    int GetGuildPlace(std::int64_t guildId) const;  // or 0
};

}  // namespace Velmora::Bridge
