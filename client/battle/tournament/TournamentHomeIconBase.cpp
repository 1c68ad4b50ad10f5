/*
 * Shows the active tournament as an icon with a countdown and a picture. Refresh runs on enabling,
 * on news of the tournaments and at the countdown's end. Derived classes pick the picture and may
 * narrow the condition.
 */
#include "client/battle/tournament/TournamentHomeIconBase.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<TournamentHomeIconBase> registered{Unnamed};

void TournamentHomeIconBase::OnEnable() {
    Listen<Bridge::Tournaments>(&TournamentHomeIconBase::Refresh);
    Refresh();
}

void TournamentHomeIconBase::Refresh() {
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    Tournament = data.Tournaments.GetActive(now);
    // AreMetRequirements reads Tournament, so the member is set before the question.
    const bool isShown = Tournament && AreMetRequirements();
    _switch->SetState(isShown);
    if (!isShown) return;

    const std::int64_t end = Tournament->EndTimestamp.Value;
    // With an end of 1000, a now of 999 starts the countdown, and 1000 already counts as finished.
    const bool isFinished = end <= now;  // the countdown calls in that very second, and nobody does later
    _finishedSwitch->SetState(isFinished);
    if (isFinished)
        _timer->StopAndHideTimer();
    else
        _timer->SetTimer(GameServices::GetCurrentTimestamp, end, LateUntilDisabled(&TournamentHomeIconBase::Refresh));

    const auto entry = data.StaticTournaments.Get(Tournament->StaticId.Value);
    if (const std::uint64_t picture = entry ? AssetId(*entry) : 0)
        _asset->LoadAssetAsync(picture);
    else
        _asset->Clear();
}

}  // namespace Velmora
