#pragma once
#include "client/battle/tournament/TournamentBanner.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// A tournament that is to come, with its date and a countdown.
class FutureTournamentSlot : public Component {
public:
    void Setup(const Bridge::Tournament& tournament, Callback<> onTimerEnded);
    void UpdateStartDate(std::int64_t timestamp);

private:
    Ref<TournamentBannerLoader> _bannerLoader = Field("_bannerLoader");
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch", Optional);
    Ref<GenericTimerBehaviour> _startTimer = Field("_startTimer");
    Ref<TextSetter> _startDate = Field("_startDate");
};

}  // namespace Velmora
