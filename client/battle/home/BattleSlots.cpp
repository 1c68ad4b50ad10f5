/*
 * Builds a list of battles in the order given, with a separate template for tournament battles.
 * The battle's type picks the template, and the slot that results decides how it is filled.
 */
#include "client/battle/home/BattleSlots.h"

#include "client/battle/tournament/TournamentBattleSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

static const Registered<BattleSlots> registered;

void BattleSlots::Setup(const BattleList& battles, const Callback<>& onTimerEnded) {
    const auto setup = [&](BattleSlot& slot, int index) {
        const auto& battle = battles[index];
        // A tournament slot also needs its tournament and takes the callback. An ordinary slot
        // gets the battle alone, so its start isn't reported to the caller.
        if (auto* ofTournament = dynamic_cast<TournamentBattleSlot*>(&slot))
            ofTournament->Setup(TournamentOfBattle(*GameServices::Data(), battle->Id), battle, onTimerEnded);
        else
            slot.Setup(battle);
    };
    RebuildSlots(static_cast<int>(battles.size()), setup, [&](int index) {
        return battles[index]->Type() == BattleType::Tournament ? _tournamentBattleSlot : _battleSlot;
    });
}

}  // namespace Velmora
