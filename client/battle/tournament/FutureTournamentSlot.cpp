#include "client/battle/tournament/FutureTournamentSlot.h"

#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<FutureTournamentSlot> registered;

void FutureTournamentSlot::Setup(const Bridge::Tournament& tournament, Callback<> onTimerEnded) {
    const std::int64_t start = tournament.StartTimestamp.Value;
    _battleStateSwitch->SetState(0);
    UpdateStartDate(start);
    _bannerLoader->Show(
        GameServices::Data()->StaticTournaments.Get(tournament.StaticId.Value),
        Late([](TournamentBanner& banner) { banner.Setup(TournamentBanner::State::FutureTournament); }));
    _startTimer->SetTimer(GameServices::GetCurrentTimestamp, start, std::move(onTimerEnded));
}

void FutureTournamentSlot::UpdateStartDate(std::int64_t timestamp) {
    _startDate->SetText([timestamp] { return TimeAndDayText(timestamp, GameServices::GetCurrentTimestamp()); });
}

}  // namespace Velmora
