/*
 * Draws one stage's tab from the bracket and passes taps on, with its stage number, to the
 * callback from Setup; it changes no stage itself.
 */
#include "client/season/tournament/TournamentBattlesCalendarTab.h"

#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

static const Registered<TournamentBattlesCalendarTab> registered{{"OnClick", &TournamentBattlesCalendarTab::OnClick}};

void TournamentBattlesCalendarTab::Setup(int stage, int activeStage, Callback<int> onClick) {
    _stage = stage;
    _onClick = std::move(onClick);
    const Bridge::Root& data = *GameServices::Data();
    const Bridge::TournamentBattles& bracket = data.TournamentBattles;
    _activeSwitch->SetState(stage == activeStage);
    _enabledSwitch->SetState(!bracket.GetByStage(stage).empty());
    // The pointer from get() is valid only within this statement, as the temporary that owns it
    // ends here. It is null without an active tournament.
    const auto date =
        DateOfStage(bracket, stage, data.Tournaments.GetActive(GameServices::GetCurrentTimestamp()).get());
    _date->SetText(date ? DayText(*date) : "");
}

}  // namespace Velmora
