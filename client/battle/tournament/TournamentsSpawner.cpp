/*
 * Rebuilds the row of coming tournaments on enabling, on news of the tournaments and when a slot
 * calls back.
 */
#include "client/battle/tournament/TournamentsSpawner.h"

#include "client/battle/tournament/FutureTournamentSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<TournamentsSpawner> registered;

void TournamentsSpawner::OnEnable() {
    Listen<Bridge::Tournaments>(&TournamentsSpawner::Refresh);
    Refresh();
}

void TournamentsSpawner::SetupFutureTournaments() {
    const auto future = GameServices::Data()->Tournaments.GetFutureTournaments(GameServices::GetCurrentTimestamp());
    _futureTournaments->RebuildSlots(static_cast<int>(future.size()), [&](FutureTournamentSlot& slot, int index) {
        // The slot's callback leads to Refresh, which rebuilds the whole row against the time of
        // that moment.
        slot.Setup(*future[index], LateUntilDisabled(&TournamentsSpawner::Refresh));
    });
    // An empty list switches the row off even outside a tutorial.
    _futureTournamentsSwitch->SetState(!future.empty() && !IsAnyTutorialActive());
}

}  // namespace Velmora
