/*
 * Links the store to the game's events: a payment status becomes a log line and a translated
 * ErrorEventData, and the logged-in state starts the store. Setup builds the store and hands it to
 * the service locator; a login that comes before Setup passes without effect.
 */
#include "services/store/StoreInitializer.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ILocalization.h"
#include "game/runtime/GameStates.h"

namespace Velmora {

namespace {

const Registered<StoreInitializer> registered;

void TellOf(PaymentTransactionResult result) {
    const auto alert = [](const char* tag) {
        const ILocalization* texts = FindLocalization();
        Services::Core()->EventsHub.Rise(ErrorEventData{texts ? texts->Translate(tag) : ""});
    };
    Services::Log().Info("PAYMENT RESULT: " + NameOf(result));
    switch (result) {
        case PaymentTransactionResult::Empty: return alert("I_PAYMENT_EMPTY");
        case PaymentTransactionResult::Ok: return alert("I_PAYMENT_OK");
        case PaymentTransactionResult::Error: return alert("I_PAYMENT_ERROR");
        case PaymentTransactionResult::FixAll: return alert("I_PAYMENT_FIX_ALL");
        default: return Services::Log().Error("payment status not handled: " + NameOf(result));
    }
}

}  // namespace

void StoreInitializer::OnWake() {
    Listen<PaymentStatusProvider>([](const PaymentStatusProvider& status) { TellOf(status.Result); });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        // The logged-in state may come again in the same run; neither of the two calls below
        // repeats its work then.
        if (!_store || !event.Is<GameStatePlayerLoggedIn>()) return;
        _store->Initialize();
        _store->CheckUnverifiedTransactions();
    });
}

void StoreInitializer::Setup() {
    // The locator gets the address of the Store inside the optional, so this component has to
    // outlive its use.
    Services::Core()->AddService(&_store.emplace(_settings ? *_settings : StoreSettings()));
}

}  // namespace Velmora
