/*
 * Shows the battles of one stage, with a tab for each stage and the dates of the active
 * tournament. Opening the screen draws the data at hand and asks for the battles; each
 * TournamentBattles update draws it again. A tap on a tab changes _stage and goes through the same
 * Refresh, so tabs, title and rows agree on the stage.
 */
#include "client/season/tournament/TournamentBattlesCalendarPanel.h"

#include "client/season/tournament/ScheduledTournamentBattleSlot.h"
#include "client/season/tournament/TournamentBattlesCalendarTab.h"
#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<TournamentBattlesCalendarPanel> registered;

namespace {

// A tournament that starts and ends on the same day gets one date, not a range.
std::string DatesOf(const Bridge::Tournament& tournament) {
    const std::string first = DayText(TimeUtils::TimestampToDateTime(tournament.StartTimestamp.Value)),
                      last = DayText(TimeUtils::TimestampToDateTime(tournament.EndTimestamp.Value));
    return first == last ? first : fmt::format("{} - {}", first, last);
}

}  // namespace

void TournamentBattlesCalendarPanel::OnEnable() {
    // Listening starts before the request, so that an update it causes finds the listener in
    // place.
    Listen<Bridge::TournamentBattles>(&TournamentBattlesCalendarPanel::Refresh);
    Refresh();
    GameServices::Game()->BattleActions.GetTournamentBattles();
}

void TournamentBattlesCalendarPanel::Refresh() {
    const Bridge::Root& data = *GameServices::Data();
    // The kept stage may be one of the former tournament.
    if (data.TournamentBattles.Present() && data.TournamentBattles.GetByStage(_stage).empty()) _stage = 1;
    // Tabs count from 0 and stages from 1: the tab at index 2 stands for stage 3. This follows the
    // reset of _stage, so that the right tab is marked.
    for (int index = 0; index < std::ssize(_tabs); ++index)
        _tabs[index]->Setup(index + 1, _stage, Late(&TournamentBattlesCalendarPanel::OnClickTab));

    // Null when no tournament is active, which leaves the date empty.
    const auto tournament = data.Tournaments.GetActive(GameServices::GetCurrentTimestamp());
    _date->SetText(tournament ? DatesOf(*tournament) : "");
    _stageTitle->Setup(fmt::format("T_TOURNAMENT_STAGE_{}", _stage));
    _stageTitle->SetText();

    const auto battles = data.TournamentBattles.GetByStage(_stage);
    _slots->RebuildSlots(static_cast<int>(battles.size()),
                         [&](ScheduledTournamentBattleSlot& slot, int index) { slot.Setup(*battles[index]); });
}

void TournamentBattlesCalendarPanel::OnClickTab(int stage) {
    if (stage == _stage) return;
    const Bridge::TournamentBattles& bracket = GameServices::Data()->TournamentBattles;
    // Refuses an empty stage only once the bracket is there. Before that the choice is kept, and a
    // later Refresh goes back to stage 1 if the stage proves empty.
    if (bracket.Present() && bracket.GetByStage(stage).empty())
        return ErrorNotifier::ShowAlert("I_STAGE_HAS_NOT_YET_STARTED");
    _stage = stage;
    Refresh();
}

}  // namespace Velmora
