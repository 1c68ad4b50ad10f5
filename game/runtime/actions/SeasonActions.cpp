/*
 * Requests league and season data, and repeats those requests when the season number changes. Only
 * data already present in the root is fetched anew, so a screen that was never opened costs no
 * request.
 */
#include "game/runtime/actions/SeasonActions.h"

#include "game/model/Root.h"
#include "game/runtime/messages/BattleMessages.h"
#include "game/runtime/messages/PlayerMessages.h"

namespace Velmora {

namespace {

// An unknown guild counts as a possible one, so requests still go out before the player's data is
// here. Only a known id of 0 or less holds them back.
bool MayHaveGuild(const Bridge::Player& player) { return !player.GuildId.Present() || player.GuildId.Value > 0; }

}  // namespace

SeasonActions::SeasonActions(Gameplay& gameplay, Game& game) : Actions(gameplay, game) {
    Listen<Bridge::Season>(&SeasonActions::OnSeason);
}

void SeasonActions::OnSeason(const Bridge::Season& season) {
    const int former = std::exchange(_seasonNo, season.No.Value);
    // 0 means that no season has been seen yet. Going from 0 to 7 fetches nothing, nor does 7
    // again, but 7 to 8 does.
    if (former == 0 || former == _seasonNo) return;
    if (Data().LeaguePreview.Present()) GetLeague();
    if (Data().LeagueStats.Present()) GetLeagueStats();
    if (Data().PlayersSeasonRanking.Present()) GetPlayersSeasonRanking();
}

void SeasonActions::GetLeague() {
    if (!MayHaveGuild(Data().Player)) return;
    GetLeagueRanking();
    Send(Messages::BattleGetLeagueMessage());
}

void SeasonActions::GetLeagueStats() {
    if (MayHaveGuild(Data().Player)) Send(Messages::BattleGetLeagueStatsMessage());
}

void SeasonActions::GetLeagueRanking() { Send(Messages::BattleGetLeagueRankingMessage()); }

void SeasonActions::GetPlayersSeasonRanking() { Send(Messages::PlayerGetIndividualSeasonRankingMessage()); }

void SeasonActions::ClaimSeasonPassRewards(int rewardNo, int premiumNo, Callback<> onSuccess) {
    if (Bridge::PlayerSeasonPassData& pass = Data().Player.SeasonPassData; pass.Present()) {
        pass.SetAsTaken(rewardNo, /*premium=*/false);
        pass.SetAsTaken(premiumNo, /*premium=*/true);
    }
    Send(Messages::ClaimSeasonPassRewardsMessage(rewardNo, premiumNo), OnSuccess(std::move(onSuccess)), Blocking::No,
         Changed::Player);
}

}  // namespace Velmora
