#pragma once
#include "game/runtime/actions/Actions.h"

namespace Velmora {

namespace Bridge {
class Season;
}

// Fetches the league and the season's rankings into the root, and claims tiers of the season pass.
class SeasonActions final : public Actions {
public:
    // When a season follows another, it fetches anew what the root has of the former one.
    SeasonActions(Gameplay& gameplay, Game& game);

    // These two send nothing for a player who is known to have no guild.
    void GetLeague();  // and, before it, its ranking
    void GetLeagueStats();

    void GetLeagueRanking();
    void GetPlayersSeasonRanking();

    // A tier of each track, 0 for none. They count as taken at once, which raises no event.
    void ClaimSeasonPassRewards(int rewardNo, int premiumNo, Callback<> onSuccess = {});

private:
    void OnSeason(const Bridge::Season& season);

    int _seasonNo = 0;
};

}  // namespace Velmora
