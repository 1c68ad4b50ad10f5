#include "services/store/PaymentBlocker.h"

#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"

namespace Velmora {

static const Registered<PaymentBlocker> registered;

void PaymentBlocker::OnWake() {
    Listen<PaymentEventData>([this](const PaymentEventData& payment) {
        _paymentInProgressSwitch->SetState(payment.State == PaymentEventData::StateType::Started);
    });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        // The news of the payment's end may never come then, and these screens must be seen and tapped.
        if (event.Is<GameStateMaintenance>() || event.Is<GameStateUpdateRequired>())
            _paymentInProgressSwitch->SetState(false);
    });
}

}  // namespace Velmora
