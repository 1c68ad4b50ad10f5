#include "services/store/PaymentBlocker.h"

#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<PaymentBlocker> registered;

void PaymentBlocker::OnWake() {
    Listen<PaymentEventData>([this](const PaymentEventData& payment) {
        _paymentInProgressSwitch->SetState(payment.State == PaymentEventData::StateType::Started);
    });
}

}  // namespace Velmora
