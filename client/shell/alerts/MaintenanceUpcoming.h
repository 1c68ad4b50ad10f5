#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"

namespace Velmora {

// Counts down to the maintenance that the server has announced, and then asks whether it has begun.
class MaintenanceUpcoming final : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnTimerEnded();

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
};

}  // namespace Velmora
