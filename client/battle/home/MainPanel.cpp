/*
 * Builds the home screen from the battle log, the gifts and the season, and rebuilds it when these
 * change. Refresh sorts the guild's battles into active and ended lists, fills the slots and
 * rewards, then waits for the end of the first active battle to ask the server for a new list. The
 * answer returns through the battle log, which triggers Refresh again. Separately, a change of
 * season resets what is stored locally about the previous one.
 */
#include "client/battle/home/MainPanel.h"

#include "client/battle/home/BattleRewardSlot.h"
#include "client/battle/home/DrevikRanking.h"
#include "client/season/NewSeasonBanner.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<MainPanel> registered;

namespace {

constexpr int BattlesBeforeSeason = 2;  // so the season stays in sight above somebody who speaks

struct HomeBattles {
    BattleList Active, Ended;
};

std::int64_t EndOf(const std::shared_ptr<Bridge::Battle>& battle) { return battle->Actions().GetEndTimestamp(); }

// Keeps the given order and skips ids that the log doesn't know. An ended battle for which
// WaitingResultOf finds something goes into neither list.
HomeBattles Split(const Bridge::Root& data, const std::vector<std::int64_t>& order, std::int64_t now) {
    HomeBattles battles;
    for (const std::int64_t id : order) {
        const auto battle = data.BattleLog.GetBattle(id);
        if (!battle) continue;
        if (!battle->Actions().HasEnded(now))
            battles.Active.push_back(battle);
        else if (!WaitingResultOf(*battle))
            battles.Ended.push_back(battle);
    }
    return battles;
}

HomeBattles GetBattles(const Bridge::Root& data, std::int64_t now) {
    const std::int64_t guildId = data.Player.GuildId.Value;
    HomeBattles battles = Split(data, data.BattleLog.GetBattlesOrder(guildId, now), now);
    const HomeBattles tournament = Split(data, data.BattleLog.GetTournamentBattlesOrder(guildId, now), now);
    // Tournament battles go ahead of the others among the active, but behind them among the ended.
    battles.Active.insert(battles.Active.begin(), tournament.Active.begin(), tournament.Active.end());
    battles.Ended.insert(battles.Ended.end(), tournament.Ended.begin(), tournament.Ended.end());

    if (data.StaticGameSettings.BattlesSortingEnabled.Value)
        for (BattleList* list : {&battles.Active, &battles.Ended}) std::ranges::stable_sort(*list, {}, EndOf);
    return battles;
}

// What the player has seen of a season counts for that season only.
void NoticeSeason(const Bridge::Season& season) {
    const auto local = GameServices::TryGetService<LocalDataManager>();
    if (!season.Present() || !local) return;
    // With 4 saved, another update for season 4 changes nothing, while season 5 is saved and
    // resets the two values below. This makes repeated calls harmless.
    if (season.No.Present() && season.No.Value == local->SavedSeasonNo.Get()) return;
    local->SavedSeasonNo.Set(season.No.Value);
    local->SeenSeasonPlayerRankingRewards.Set(false);
    local->SeasonPassNoEnergyForceChance.Set(0);
}

}  // namespace

void MainPanel::OnEnable() {
    // The log can change several times in a frame; the throttler merges these changes into one
    // Refresh.
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&MainPanel::Refresh)); });
    Listen<Bridge::Gifts>(&MainPanel::Refresh);
    Listen<TutorialStoppedEventData>(&MainPanel::Refresh);
    Listen<Bridge::Season>([](const Bridge::Season& season) { NoticeSeason(season); });
    Listen<Bridge::LeagueRanking>([this] {
        if (_ranking) _ranking->Setup();
    });
    // The listeners above report later changes, so what is already there has to be shown and
    // checked once by hand.
    Refresh();
    RequestRefreshedData();
    NoticeSeason(GameServices::Data()->Season);

    // A player who has come this far has an account to lose.
    auto& offersGuestLogin = GameServices::LocalData()->ShowPlayAsAGuestButton;
    if (offersGuestLogin.Get()) offersGuestLogin.Set(false);
}

void MainPanel::RequestRefreshedData() {
    // The league is needed for the ranking alone, so a screen without that widget doesn't request
    // it.
    if (_ranking) GameServices::Game()->SeasonActions.GetLeague();
}

void MainPanel::Refresh() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const HomeBattles battles = GetBattles(*GameServices::Data(), now);
    // Refresh is also the callback for a tournament battle that begins, so the lists are rebuilt
    // at that moment.
    _slots->Setup(battles.Active, LateUntilDisabled(&MainPanel::Refresh));
    if (_season) _slots->PlaceAfter(_season, BattlesBeforeSeason);
    _finishedBattles->Setup(battles.Ended, LateUntilDisabled(&MainPanel::Refresh));
    _battleRewards->RebuildSlots(GameServices::Data()->Gifts.GetBattleGifts(), &BattleRewardSlot::Setup);
    _hasBattlesSwitch->SetState(!battles.Active.empty());
    _hasFinishedBattlesSwitch->SetState(!battles.Ended.empty());

    // Stopped before the check, so that a wait for an earlier battle doesn't live on when no
    // active battle is left.
    _listRefresh.Stop();
    // The front battle sets the time. With sorting enabled, it is the one that ends soonest.
    if (!battles.Active.empty()) RunUntilDisabled(_listRefresh, AskForBattlesAt(EndOf(battles.Active.front())));

    _newSeasonBanner->Setup();
}

// Sends one request and finishes. The next wait is started by the Refresh that follows a change of
// the battle log.
Routine MainPanel::AskForBattlesAt(std::int64_t timestamp) {
    co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 0);
    GameServices::Game()->BattleActions.GetBattlesList();
}

}  // namespace Velmora
