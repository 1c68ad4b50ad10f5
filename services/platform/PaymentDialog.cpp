#include "services/platform/PaymentDialog.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

static const Registered<PaymentDialog> registered{
    {"Pay", &PaymentDialog::Pay}, {"Cancel", &PaymentDialog::Cancel}, {"Decline", &PaymentDialog::Decline}};

void PaymentDialog::OnWake() { Services::Core()->AddService(this); }

void PaymentDialog::Ask(const PlatformProduct& product, Answer answer) {
    if (_answer.IsLive()) return answer(PurchaseFailureReason::ExistingPurchasePending);
    _answer = std::move(answer);
    _isOpen->SetState(true);
    _product->SetText(product.Title);
    _price->SetText(product.PriceText);
}

void PaymentDialog::Close(std::optional<PurchaseFailureReason> failure) {
    _isOpen->SetState(false);
    std::exchange(_answer, {})(failure);
}

}  // namespace Tessane
