/*
 * Shows the name of a battle's tournament and looks it up again when the battle log brings news.
 */
#include "client/battle/tournament/TournamentName.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

static const Registered<TournamentName> registered;

void TournamentName::Setup(std::int64_t battleId) {
    _battleId = battleId;
    Refresh();
}

void TournamentName::OnEnable() { Listen<Bridge::BattleLog>(&TournamentName::Refresh); }

void TournamentName::Refresh() {
    const auto tournament = TournamentOfBattle(*GameServices::Data(), _battleId);
    // The general tag stands in as long as no tournament is found for the battle.
    _text->Setup(tournament ? tournament->NameTag.Value : "T_TOURNAMENT");
    _text->SetText();
}

}  // namespace Velmora
