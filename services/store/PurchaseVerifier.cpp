/*
 * Keeps paid purchases in a queue and has the server judge the front one, moving on when its
 * verdict is in. Verify and a login push the queue through AskForNext, which does nothing unless
 * the state is Free. A verdict comes as a payment status, or as an error made here when the
 * request was answered without one. A lost connection changes the state but not the queue, so the
 * front purchase goes out again after the next login.
 */
#include "services/store/PurchaseVerifier.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"

#include <algorithm>

namespace Velmora {

PurchaseVerifier::PurchaseVerifier() {
    Listen<Bridge::PaymentStatus>(&PurchaseVerifier::OnPaymentStatusArrived);
    Listen<WebSocketClientRecreateEventData>(&PurchaseVerifier::OnConnectionLost);
    Listen<PlayerLoggedInEventData>(&PurchaseVerifier::OnLoggedIn);
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStatePlayerLoggedIn>()) OnLoggedIn();
    });
}

void PurchaseVerifier::Verify(const PlatformPurchase& payment, const std::string& signature, OnVerdict onVerdict) {
    const auto isSame = [&](const Purchase& one) { return one.Payment.TransactionId == payment.TransactionId; };
    // Transaction ids are unique in the queue: for a repeated one the first caller's callback
    // stays and the new one is dropped.
    if (std::ranges::any_of(_purchases, isSame)) return;
    _purchases.push_back({payment, signature, std::move(onVerdict)});
    AskForNext();
}

void PurchaseVerifier::OnLoggedIn() {
    if (_state == State::Offline) _state = State::Free;
    AskForNext();
}

void PurchaseVerifier::AskForNext() {
    const auto game = Services::Core()->TryGetService<Gameplay>();
    const auto provider = Services::Core()->TryGetService<DataProvider>();
    if (_state != State::Free || _purchases.empty() || !game || !provider) return;
    // Set ahead of the request, so that nothing it sets off can send a second one.
    _state = State::Asking;

    const auto& [payment, signature, buyer] = _purchases.front();
    // The update number from before the request shows at the answer whether a status has come in
    // between.
    const auto onAnswer = [this, id = payment.TransactionId, data = provider->Data,
                           before = provider->Data->PaymentStatus.UpdateNumber()] {
        // A status that has come is in the root by now, and will be announced.
        if (data->PaymentStatus.UpdateNumber() == before) OnAnsweredWithoutStatus(id);
    };
    game->ShopActions.VerifyPurchase(payment.ProductId, payment.TransactionId, payment.Receipt, signature,
                                     Late(onAnswer));
}

// The purchase may have been judged already: a status can also come ahead of the answer.
void PurchaseVerifier::OnAnsweredWithoutStatus(const std::string& transactionId) {
    if (_state == State::Asking && _purchases.front().Payment.TransactionId == transactionId)
        Judge({.Result = PaymentTransactionResult::Error, .ErrorTransactions = {transactionId}});
}

void PurchaseVerifier::OnPaymentStatusArrived(const Bridge::PaymentStatus& status) {
    if (_state == State::Asking) return Judge(PaymentStatusProvider::From(status));
    Services::Core()->EventsHub.Rise(PaymentStatusProvider::From(status));  // unasked for: only the player is told
}

void PurchaseVerifier::Judge(const PaymentStatusProvider& verdict) {
    const OnVerdict buyer = std::move(_purchases.front().Buyer);
    _purchases.pop_front();
    _state = State::Free;
    // By now the judged purchase has left the queue and the next request can go out, so a buyer
    // who calls Verify from the callback meets a settled queue.
    AskForNext();
    buyer(verdict);
}

}  // namespace Velmora
