/*
 * Sells products through the platform's store and confirms a purchase there after the server's
 * approval. A sale passes from Buy, which registers it with the server, to OpenDialog, then by the
 * platform's callback to ProcessPurchase, and through the verifier to OnTransactionResult. Two
 * lists carry it: _dialogs holds the callbacks of open dialogs by product, and _unconfirmed the
 * paid purchases until they are confirmed. Purchases of an earlier run enter at ProcessPurchase
 * with no callback. Initialize has to succeed before a dialog can open.
 */
#include "services/store/Store.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "services/reports/Analytics.h"
#include "services/store/StoreSettings.h"

#include <algorithm>
#include <fmt/ranges.h>

namespace Velmora {

namespace {

using Result = PaymentTransactionResult;
using PaymentState = PaymentEventData::StateType;

void Announce(PaymentState state) { Services::Core()->EventsHub.Rise(PaymentEventData{state}); }

void LogFailure(const ILogger& logger, const std::string& productId, PurchaseFailureReason reason) {
    const std::string details = fmt::format("Purchase failed, Product details: Id ({})", productId);
    switch (reason) {
        case PurchaseFailureReason::UserCancelled: return;
        case PurchaseFailureReason::Unknown: return logger.Info("unknown reason fon purchase failure\n" + details);
        case PurchaseFailureReason::SignatureInvalid: return logger.Error("SIGNATURE NOT VALID !!!!");
        default: return logger.Warning("Purchase have failed because of: " + NameOf(reason), {details});
    }
}

// Splits the receipt into its data and signature. One that cannot be read gives empty parts rather
// than an exception, so the purchase still reaches the verifier. The log then gets the size of the
// receipt, not its text.
PlatformStore::ReceiptParts ReadProof(const ILogger& logger, const std::string& receipt) {
    try {
        const auto proof = PlatformStore::ReadReceipt(receipt);
        if (proof.Data.empty()) logger.Warning("cannot get receipt from google play purchase");
        if (proof.Signature.empty()) logger.Warning("cannot get signature from google play purchase");
        return proof;
    } catch (const std::exception& error) {
        const std::string size = fmt::format("receipt of {} bytes", receipt.size());
        logger.Error("purchase get payload error", {receipt.empty() ? "<missing receipt>" : size, error.what()});
        return {};
    }
}

}  // namespace

// ---- The start

Store::Store(const StoreSettings& settings)
    : _ids{DeviceInfo::Platform == Platform::IOS ? settings.IosBundleId : settings.AndroidBundleId, settings.DevSuffix,
           DeviceInfo::IsProdBuild} {
    _logger.Info("constructor");
    for (const ProductData& product : settings.Products)
        _definitions.push_back({_ids.OfDefinition(product.Id), product.Type, product.DevPrice, product.DevPicture});

    Listen(Services::Core()->ApplicationController.QuitEvent, [this] {
        _logger.Info("shutdown");
        _platform.Shutdown();
    });
}

// A call during a running start is logged and ignored, and one after a success returns at once. A
// failure sets the state back to Due, so that a later call tries again.
void Store::Initialize() {
    if (_start == Start::Done) return;
    _logger.Info("initialize");
    _logger.Info("initialization starts");
    if (_start == Start::Running) return _logger.Info("initialization neglected, already initialized");
    _start = Start::Running;
    const auto onFailed = [this](InitializationFailureReason reason) {
        _start = Start::Due;
        _logger.Info("Purchasing is not supported: " + NameOf(reason));
    };
    _platform.Initialize(_definitions, {Late(&Store::OnInitialized), Late(onFailed), Late(&Store::ProcessPurchase),
                                        Late(&Store::OnPurchaseFailed)});
}

void Store::OnInitialized() {
    _logger.Info("initialized");
    _logger.Info("prepare all products");
    // The list is built anew, so a repeated answer from the platform does not list a product
    // twice.
    _products.clear();
    for (const PlatformProduct& product : _platform.Products()) {
        _logger.Info("received product: " + product.Id);
        _products.push_back({.ID = product.Id,
                             .Name = product.Title,
                             .Description = product.Description,
                             .SimplifiedPrice = UnitsOf(product.Amount),
                             .CurrencyCode = product.CurrencyCode,
                             .FormattedPrice = product.PriceText});
    }
    if (std::exchange(_start, Start::Done) != Start::Done) _logger.Info("after initialization");
    InitializedEvent();
}

// Takes an id as the offers have it, short or full, and gives null for an unknown one. The pointer
// leads into _products, so it lasts until OnInitialized fills that list again.
const StoreProduct* Store::GetProduct(std::string_view productId) const {
    const auto product = std::ranges::find(_products, _ids.ForPlatform(productId), &StoreProduct::ID);
    return product == _products.end() ? nullptr : &*product;
}

std::string Store::CountryCode() const { return _products.empty() ? "" : _products.front().CountryCode; }

const PlatformProduct* Store::FindAtPlatform(const std::string& productId) const {
    const auto product = std::ranges::find(_platform.Products(), productId, &PlatformProduct::Id);
    if (product != _platform.Products().end()) return &*product;
    _logger.Error("Purchasing is supported but no product was found in received controller by id: " + productId);
    return nullptr;
}

// ---- Paying

void Store::Buy(std::shared_ptr<const IOffer> offer, OnPaymentStatus onPaymentStatus) {
    if (!offer) return _logger.Warning("cannot buy null offer");
    _logger.Info(fmt::format("buying offer id:{} product_id:{} sub_id:{}", offer->Id(),
                             _ids.Full(offer->StoreProductId()), offer->SubId()));
    if (offer->IsFree()) {
        _logger.Info("about to claim free offer");
        return Services::Log().Error("ClaimFreeOffer... NOT IMPLEMENTED");
    }
    // The dialog opens after the server has taken the pending transaction, so a refusal ends the
    // purchase before anything is paid. The shared pointer in the capture keeps the offer alive
    // until the answer.
    const auto onRegistered = [this, offer, onPaymentStatus](Verdict verdict) {
        if (verdict.IsLost()) return _logger.Info("connection lost, cannot buy");
        if (!verdict) return _logger.Error("cannot add pending transaction, cannot buy");
        OpenDialog(*offer, _ids.ForPlatform(offer->StoreProductId()), onPaymentStatus);
    };
    if (const auto game = Services::Core()->TryGetService<Gameplay>())
        game->ShopActions.AddPendingTransaction(offer->StoreProductId(), offer->SubId(), Late(onRegistered));
}

void Store::OpenDialog(const IOffer& offer, const std::string& productId, OnPaymentStatus buyer) {
    // Written ahead of the checks, so the journal also gets an attempt that stops at one of them.
    _journal.SetTransaction(offer, productId);
    if (_start != Start::Done) return _logger.Info("cannot buy, store is not initialized");
    const PlatformProduct* product = FindAtPlatform(productId);
    if (!product) return _logger.Error("product not found: " + productId);

    _logger.Info("buying " + productId);
    // Noted and announced before the platform is asked: its answer looks for the dialog by product
    // id, and Started has to come ahead of the Finished that the answer leads to.
    _dialogs.push_back({productId, std::move(buyer)});
    Announce(PaymentState::Started);
    _platform.Purchase(*product);
}

// The purchase may be one of an earlier run, which had its dialog then.
void Store::ProcessPurchase(const PlatformPurchase& payment) {
    const auto isKnown = [&](const Purchase& one) { return one.Payment.TransactionId == payment.TransactionId; };
    // A purchase delivered twice is dropped here, before it can take the callback of another open
    // dialog for the same product.
    if (std::ranges::any_of(_unconfirmed, isKnown)) return;
    _unconfirmed.push_back({payment, ReadProof(_logger, payment.Receipt)});
    OnPaymentStatus buyer;
    // The oldest open dialog for the product gets the purchase, while a failure ends the latest.
    // If "gems" is opened twice, the second fails and the first is then paid, the first caller
    // gets the verdict.
    const auto dialog = std::ranges::find(_dialogs, payment.ProductId, &Dialog::ProductId);
    if (dialog != _dialogs.end()) {
        buyer = std::move(dialog->Buyer);
        _dialogs.erase(dialog);
    }

    // The branches differ in the log alone: Verify below queues the purchase until the player is
    // logged in.
    if (_verifier.CanProcessPurchases())
        _logger.Info("process purchase: " + payment.ProductId);
    else
        _logger.Info(
            fmt::format("Product purchase processing is waiting for loading to end: TransactionId({}), ProductId({})",
                        payment.TransactionId, payment.ProductId));
    OnDialogClosed(payment, std::nullopt);
    Verify(_unconfirmed.back(), std::move(buyer));
}

void Store::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) {
    // Only the latest dialog for this product has ended. If there is an earlier one, it is still open, which is why the
    // latest has failed.
    const auto dialog =
        std::find_if(_dialogs.rbegin(), _dialogs.rend(), [&](const Dialog& one) { return one.ProductId == productId; });
    // A reverse iterator's base() is one place behind the element it shows, hence the step. For
    // the last of three dialogs, dialog.base() is index 3, the end, and std::next(dialog).base()
    // is index 2, the one to erase.
    if (dialog != _dialogs.rend()) _dialogs.erase(std::next(dialog).base());
    OnDialogClosed({productId, {}, {}}, reason);
    _logger.Info("buy finished");
    // No verdict follows a failed dialog, so the payment that Started began has to end here.
    Announce(PaymentState::Finished);
    LogFailure(_logger, productId, reason);
}

void Store::OnDialogClosed(const PlatformPurchase& payment, std::optional<PurchaseFailureReason> failure) {
    _logger.Info(fmt::format("store dialog closed, status: {}", failure ? "False" : "True"));
    _journal.UpdateTransactionDataAfterPurchase(FindAtPlatform(payment.ProductId), payment.TransactionId, failure);
}

// ---- The server's verdict

void Store::Verify(const Purchase& purchase, OnPaymentStatus buyer) {
    const auto onVerdict = [this, buyer = std::move(buyer)](const PaymentStatusProvider& status) {
        OnTransactionResult(status, buyer);
    };
    _verifier.Verify(purchase.Payment, purchase.Proof.Signature, Late(onVerdict));
}

void Store::CheckUnverifiedTransactions() {
    // With no products yet the flag stays unset, so a call that comes too early does not use up
    // the one check.
    if (_products.empty() || std::exchange(_hasCheckedUnverified, true)) return;
    _logger.Info(fmt::format("checking unverified transactions, count: {}", _unconfirmed.size()));
    // The verifier ignores what it still has in its queue, so a purchase waiting there keeps its
    // buyer. The rest are sent again without one.
    for (const Purchase& purchase : _unconfirmed) Verify(purchase, /*buyer=*/{});
}

void Store::OnTransactionResult(PaymentStatusProvider status, const OnPaymentStatus& buyer) {
    // Translated in this method's own copy before anything else uses the ids: Confirm looks
    // products up by the platform's form, and the listeners and the buyer get that form too.
    for (auto& confirmed : status.ConfirmedTransactions)
        confirmed.StoreProductId = _ids.ForPlatform(confirmed.StoreProductId);
    WriteToJournal(status);

    if (status.Result == Result::Ok) {
        _logger.Info("transaction success");
        if (status.ConfirmedTransactions.empty())
            _logger.Warning("Can't confirm any product, given products list is null or count is <= 0");
        for (const auto& confirmed : status.ConfirmedTransactions) Confirm(confirmed);
        _logger.Info("buy finished");
    } else if (status.Result == Result::FixAll) {
        ConfirmAllTransactions();
    } else {
        // On this path the purchase stays in _unconfirmed, and the platform is not told that it is
        // settled.
        if (status.Result == Result::Unknown) _logger.Error("unknown transaction status: " + NameOf(status.Result));
        _logger.Info("transaction fails");
    }
    // Finished is raised first, so that PaymentBlocker can uncover the screens before listeners
    // and the buyer react to the verdict.
    Announce(PaymentState::Finished);
    Services::Core()->EventsHub.Rise(status);
    buyer(status);
}

void Store::WriteToJournal(const PaymentStatusProvider& status) {
    std::vector<std::string> products;
    for (const auto& confirmed : status.ConfirmedTransactions) {
        products.push_back(confirmed.StoreProductId);
        _journal.UpdateTransactionDataAfterVerification(confirmed.TransactionId, "ok");
        _journal.UpdateTransactionDataSummary(/*accepted=*/true, confirmed.TransactionId);
    }
    for (const std::string& id : status.ErrorTransactions) {
        _journal.UpdateTransactionDataAfterVerification(id, "error");
        _journal.UpdateTransactionDataSummary(/*accepted=*/false, id);
    }
    _logger.Info(fmt::format("transaction result:{}\nconfirmed:{}\nerror:{}", NameOf(status.Result),
                             fmt::join(products, ";"), fmt::join(status.ErrorTransactions, ";")));
}

// Settles one approved purchase with the platform and reports it to analytics. A product that the
// platform does not list stops it early, and the purchase stays unconfirmed.
void Store::Confirm(const PaymentStatusProvider::ConfirmedTransaction& transaction) {
    const std::string& productId = transaction.StoreProductId;
    const PlatformProduct* product = FindAtPlatform(productId);
    if (!product)
        return _logger.Warning(
            "Can't get product from store but it was received as confirmed from server. Product type: " + productId);

    _logger.Info("Confirming product: " + productId);
    _logger.Info(fmt::format("Trying to remove: {} from the not confirmed products", productId));
    const auto purchase = std::ranges::find_if(
        _unconfirmed, [&](const Purchase& one) { return one.Payment.TransactionId == transaction.TransactionId; });
    // A transaction that is not in the list ends here, so a verdict that comes twice does not
    // report the same sale twice.
    if (purchase == _unconfirmed.end())
        return _logger.Info(productId + " product was not removed from list of not Confirmed transactions");
    _platform.Confirm(transaction.TransactionId);
    // Taken out before the erase, since the event below still needs the receipt and the signature.
    const PlatformStore::ReceiptParts proof = std::move(purchase->Proof);
    _unconfirmed.erase(purchase);
    _logger.Info(productId + " product is successfully removed from list of not Confirmed transactions");

    if (const auto analytics = Services::Core()->TryGetService<Analytics>())
        analytics->SendPurchaseEvent({.Amount = product->Amount,
                                      .Currency = product->CurrencyCode,
                                      .ItemId = product->Id,
                                      .Receipt = proof.Data,
                                      .Signature = proof.Signature});
}

void Store::ConfirmAllTransactions() {
    if (_start != Start::Done) return;
    _logger.Info("confirmation of all transactions");
    // The list is emptied before the first confirmation, so a purchase that arrives during the
    // loop is kept in the new list. Unlike Confirm, this sends no purchase event.
    for (const auto& [payment, proof] : std::exchange(_unconfirmed, {})) {
        _platform.Confirm(payment.TransactionId);
        _logger.Info("Confirming pending transaction" + payment.ProductId);
    }
}

}  // namespace Velmora
