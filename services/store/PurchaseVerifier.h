#pragma once
#include "engine/scene/Owner.h"
#include "services/platform/PlatformStore.h"
#include "services/store/PaymentStatusProvider.h"

#include <deque>

namespace Velmora {

namespace Bridge {
class PaymentStatus;
}

// Hands paid purchases to our server, which gives the goods. It takes one at a time, so whichever payment status comes
// is the verdict on that one. After a lost connection the same purchase is sent again.
class PurchaseVerifier final : public Owner {
public:
    using OnVerdict = Callback<const PaymentStatusProvider&>;

    PurchaseVerifier();

    // Waits for a login if need be, and calls back once. Does nothing for a purchase that it still has.
    void Verify(const PlatformPurchase& payment, const std::string& signature, OnVerdict onVerdict);
    bool CanProcessPurchases() const { return _state != State::Offline; }

private:
    enum class State {
        Offline,  // no connection, or nobody is logged in on it
        Free,
        Asking  // the first purchase is with the server
    };
    struct Purchase {
        PlatformPurchase Payment;
        std::string Signature;
        OnVerdict Buyer;
    };

    void OnConnectionLost() { _state = State::Offline; }
    void OnLoggedIn();
    void AskForNext();
    void OnAnsweredWithoutStatus(const std::string& transactionId);
    void OnPaymentStatusArrived(const Bridge::PaymentStatus& status);
    void Judge(const PaymentStatusProvider& verdict);

    State _state = State::Offline;
    std::deque<Purchase> _purchases;
};

}  // namespace Velmora
