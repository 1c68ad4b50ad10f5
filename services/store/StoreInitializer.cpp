#include "services/store/StoreInitializer.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/runtime/GameStates.h"

namespace Velmora {

namespace {

const Registered<StoreInitializer> registered;

void TellOf(PaymentTransactionResult result) {
    const auto alert = [](const char* text) { Services::Core()->EventsHub.Rise(ErrorEventData{text}); };
    Services::Log().Info("PAYMENT RESULT: " + NameOf(result));
    switch (result) {
        case PaymentTransactionResult::Empty: return alert("empty transaction");
        case PaymentTransactionResult::Ok: return alert("Payment successful!");
        case PaymentTransactionResult::Error: return alert("payment error");
        case PaymentTransactionResult::FixAll: return alert("fixing all transactions");
        default: return Services::Log().Error("payment status not handled: " + NameOf(result));
    }
}

}  // namespace

void StoreInitializer::OnWake() {
    Listen<PaymentStatusProvider>([](const PaymentStatusProvider& status) { TellOf(status.Result); });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (!_store || !event.Is<GameStatePlayerLoggedIn>()) return;
        _store->Initialize();
        _store->CheckUnverifiedTransactions();
    });
}

void StoreInitializer::Setup() {
    Services::Core()->AddService(&_store.emplace(_settings ? *_settings : StoreSettings()));
}

}  // namespace Velmora
