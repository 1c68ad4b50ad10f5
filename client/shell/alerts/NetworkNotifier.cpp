/*
 * Follows the connection's status and switches the failure sign on after a delay, or off at once.
 */
#include "client/shell/alerts/NetworkNotifier.h"

#include "engine/content/Registered.h"
#include "game/runtime/GameSettings.h"

namespace Velmora {

static const Registered<NetworkNotifier> registered;

void NetworkNotifier::OnWake() { Listen<NetworkStatusEvent>(&NetworkNotifier::OnStatus); }

void NetworkNotifier::OnStatus(const NetworkStatusEvent& event) {
    // The old state is kept so that only the change into an error starts the delay; repeated
    // errors would otherwise keep putting the sign off.
    const bool wasError = std::exchange(_isErrorState, event.Status == NetworkStatusEvent::StatusType::Error);
    if (!_isErrorState) {
        // Ends a delay still running, which would show the sign after the recovery.
        _showing.Stop();
        _switch->SetState(false);
    } else if (!wasError) {
        const auto settings = GameSettings::Get();
        Run(_showing, After(settings ? settings->ShowNetworkErrorDelaySec : 1, [this] { _switch->SetState(true); }));
    }
}

}  // namespace Velmora
