#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The tab of one stage, with its date. A stage without battles looks locked, but takes taps.
class TournamentBattlesCalendarTab : public Component {
public:
    void Setup(int stage, int activeStage, Callback<int> onClick);
    void OnClick() { _onClick(_stage); }

private:
    Ref<TextSetter> _date = Field("_date");
    Ref<MultiSwitch> _activeSwitch = Field("_activeSwitch"), _enabledSwitch = Field("_enabledSwitch");

    int _stage = 0;
    Callback<int> _onClick;
};

}  // namespace Velmora
