#pragma once
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The home screen's row of tournaments that are to come. It is hidden during a tutorial.
class TournamentsSpawner : public Component {
public:
    void Refresh() { SetupFutureTournaments(); }
    void SetupFutureTournaments();

protected:
    void OnEnable() override;

private:
    Ref<Slots> _futureTournaments = Field("_futureTournaments");
    Ref<MultiSwitch> _futureTournamentsSwitch = Field("_futureTournamentsSwitch");
};

}  // namespace Velmora
