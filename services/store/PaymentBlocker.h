#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Covers the screens from the start of a payment to its end.
class PaymentBlocker : public Component {
private:
    void OnWake() override;

    Ref<MultiSwitch> _paymentInProgressSwitch = Field("_paymentInProgressSwitch");
};

}  // namespace Velmora
