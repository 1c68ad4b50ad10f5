/*
 * Shows one product at a time and hands the player's decision to the callback given with it. A
 * live _answer means that the dialog is open. Each of the three decisions ends in Close.
 */
#include "services/platform/PaymentDialog.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ILocalization.h"

namespace Tessane {

static const Registered<PaymentDialog> registered{
    {"Pay", &PaymentDialog::Pay}, {"Cancel", &PaymentDialog::Cancel}, {"Decline", &PaymentDialog::Decline}};

// PlatformStore finds the dialog through this registration.
void PaymentDialog::OnWake() { Services::Core()->AddService(this); }

void PaymentDialog::Ask(const PlatformProduct& product, Answer answer) {
    if (_answer.IsLive()) return answer(PurchaseFailureReason::ExistingPurchasePending);
    _answer = std::move(answer);
    _isOpen->SetState(true);
    Input::Current().Select(&Object());  // for the keys; it covers the screen, so no tap takes them away
    _product->SetText(product.Title);
    _price->SetText(product.PriceText);
    _picture->SetSprite(product.Picture);
}

void PaymentDialog::Decline() {
    Close(PurchaseFailureReason::PaymentDeclined);
    if (const ILocalization* texts = FindLocalization())
        Services::Core()->EventsHub.Rise(ErrorEventData{texts->Translate("I_PAYMENT_DECLINED")});
}

bool PaymentDialog::OnKey(const KeyEvent& event) {
    if (event.What != Key::Escape || !_answer.IsLive()) return false;
    // A held key is swallowed without cancelling, so its repeats reach no screen behind.
    if (!event.IsRepeat) Cancel();
    return true;
}

void PaymentDialog::Close(std::optional<PurchaseFailureReason> failure) {
    _isOpen->SetState(false);
    // The answer is taken out before it is called, so the callback finds the dialog free and may
    // ask again at once.
    std::exchange(_answer, {})(failure);
}

}  // namespace Tessane
