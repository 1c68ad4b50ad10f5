#pragma once
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Shows that the connection has failed, once the failure has lasted for the game settings' ShowNetworkErrorDelaySec.
class NetworkNotifier final : public Component {
protected:
    void OnWake() override;

private:
    void OnStatus(const NetworkStatusEvent& event);

    Ref<MultiSwitch> _switch = Field("_switch");
    bool _isErrorState = false;
    Latest _showing;
};

}  // namespace Velmora
