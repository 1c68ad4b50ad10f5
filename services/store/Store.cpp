#include "services/store/Store.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/model/server/Purchases.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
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

    Listen<Bridge::PaymentStatus>(&Store::OnPaymentStatusArrived);
    Listen<WebSocketClientRecreateEventData>(&Store::OnConnectionLost);
    Listen<PlayerLoggedInEventData>(&Store::OnLoggedIn);
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStatePlayerLoggedIn>()) OnLoggedIn();
    });
    Listen(Services::Core()->ApplicationController.QuitEvent, [this] {
        _logger.Info("shutdown");
        _platform.Shutdown();
    });
}

void Store::Initialize() {
    if (_isInitialized) return;
    _logger.Info("initialize");
    _logger.Info("initialization starts");
    if (std::exchange(_isStarting, true)) return _logger.Info("initialization neglected, already initialized");
    const auto onFailed = [this](InitializationFailureReason reason) {
        _isStarting = false;
        _logger.Info("Purchasing is not supported: " + NameOf(reason));
    };
    _platform.Initialize(_definitions, {Late(&Store::OnInitialized), Late(onFailed), Late(&Store::ProcessPurchase),
                                        Late(&Store::OnPurchaseFailed)});
}

void Store::OnInitialized() {
    _logger.Info("initialized");
    _logger.Info("prepare all products");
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
    if (std::exchange(_isInitialized, true)) return;
    _logger.Info("after initialization");
    InitializedEvent();
}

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
    const auto onRegistered = [this, offer, onPaymentStatus](bool success) {
        if (!success) return _logger.Error("cannot add pending transaction, cannot buy");
        OpenDialog(*offer, _ids.ForPlatform(offer->StoreProductId()), onPaymentStatus);
    };
    if (const auto game = Services::Core()->TryGetService<Gameplay>())
        game->ShopActions.AddPendingTransaction(offer->StoreProductId(), offer->SubId(), Late(onRegistered));
}

void Store::OpenDialog(const IOffer& offer, const std::string& productId, OnPaymentStatus buyer) {
    _journal.SetTransaction(offer, productId);
    if (!_isInitialized) return _logger.Info("cannot buy, store is not initialized");
    const PlatformProduct* product = FindAtPlatform(productId);
    if (!product) return _logger.Error("product not found: " + productId);

    _logger.Info("buying " + productId);
    _purchases.push_back({.Payment = {productId, {}, {}}, .Buyer = std::move(buyer)});
    Announce(PaymentState::Started);
    _platform.Purchase(*product);
}

// Also for a purchase of an earlier run, which has no record yet.
void Store::ProcessPurchase(const PlatformPurchase& payment) {
    const auto isKnown = [&](const Purchase& one) { return one.Payment.TransactionId == payment.TransactionId; };
    if (std::ranges::any_of(_purchases, isKnown)) return;
    auto purchase = std::ranges::find_if(_purchases, [&](const Purchase& one) {
        return one.Reached == Stage::InDialog && one.Payment.ProductId == payment.ProductId;
    });
    if (purchase == _purchases.end()) purchase = _purchases.insert(purchase, {.Payment = payment});
    purchase->Reached = Stage::Paid;
    purchase->Payment = payment;
    purchase->Proof = ReadProof(_logger, payment.Receipt);

    if (_canProcessPurchases)
        _logger.Info("process purchase: " + payment.ProductId);
    else
        _logger.Info(
            fmt::format("Product purchase processing is waiting for loading to end: TransactionId({}), ProductId({})",
                        payment.TransactionId, payment.ProductId));
    OnDialogClosed(payment, std::nullopt);
    ForwardWhatIsPaid();
}

void Store::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) {
    // The latest one: an earlier dialog for this product is why it has failed, and is still open.
    const auto purchase = std::find_if(_purchases.rbegin(), _purchases.rend(), [&](const Purchase& one) {
        return one.Reached == Stage::InDialog && one.Payment.ProductId == productId;
    });
    if (purchase != _purchases.rend()) _purchases.erase(std::next(purchase).base());
    OnDialogClosed({productId, {}, {}}, reason);
    _logger.Info("buy finished");
    Announce(PaymentState::Finished);
    LogFailure(_logger, productId, reason);
}

void Store::OnDialogClosed(const PlatformPurchase& payment, std::optional<PurchaseFailureReason> failure) {
    _logger.Info(fmt::format("store dialog closed, status: {}", failure ? "False" : "True"));
    _journal.UpdateTransactionDataAfterPurchase(FindAtPlatform(payment.ProductId), payment.TransactionId, failure);
}

// ---- The way to the server

void Store::ForwardWhatIsPaid() {
    const auto game = Services::Core()->TryGetService<Gameplay>();
    if (!game || !_canProcessPurchases) return;
    const auto isNotDue = [](const Purchase& one) { return one.Reached != Stage::Paid; };
    for (Purchase& purchase : std::ranges::stable_partition(_purchases, isNotDue)) {
        purchase.Reached = Stage::WithServer;
        const PlatformPurchase& payment = purchase.Payment;
        const auto onAnswer = [this, id = payment.TransactionId] {
            // A status that has come with the answer is announced until then.
            Run(AfterFrames(1, [this, id] { OnAnsweredWithoutStatus(id); }));
        };
        game->ShopActions.VerifyPurchase(payment.ProductId, payment.TransactionId, payment.Receipt,
                                         purchase.Proof.Signature, Late(onAnswer));
    }
}

void Store::OnAnsweredWithoutStatus(const std::string& transactionId) {
    const auto purchase = std::ranges::find_if(_purchases, [&](const Purchase& one) {
        return one.Reached == Stage::WithServer && one.Payment.TransactionId == transactionId;
    });
    if (purchase != _purchases.end())
        OnTransactionResult({.Result = Result::Error, .ErrorTransactions = {transactionId}}, *purchase);
}

void Store::OnConnectionLost() {
    _canProcessPurchases = false;
    for (Purchase& purchase : _purchases)
        if (purchase.Reached == Stage::WithServer) purchase.Reached = Stage::Paid;
}

void Store::OnLoggedIn() {
    _canProcessPurchases = true;
    ForwardWhatIsPaid();
}

void Store::CheckUnverifiedTransactions() {
    if (_products.empty() || std::exchange(_hasCheckedUnverified, true)) return;
    const auto isPaid = [](const Purchase& one) { return one.Reached != Stage::InDialog; };
    _logger.Info(fmt::format("checking unverified transactions, count: {}", std::ranges::count_if(_purchases, isPaid)));
    for (Purchase& purchase : _purchases)
        if (purchase.Reached == Stage::Judged) purchase.Reached = Stage::Paid;
    ForwardWhatIsPaid();
}

// ---- The verdict

void Store::OnPaymentStatusArrived(const Bridge::PaymentStatus& status) {
    const auto oldest = std::ranges::find(_purchases, Stage::WithServer, &Purchase::Reached);
    if (oldest != _purchases.end()) return OnTransactionResult(PaymentStatusProvider::From(status), *oldest);
    Services::Core()->EventsHub.Rise(PaymentStatusProvider::From(status));
}

void Store::OnTransactionResult(PaymentStatusProvider status, Purchase& purchase) {
    purchase.Reached = Stage::Judged;
    const OnPaymentStatus buyer = std::exchange(purchase.Buyer, {});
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
        if (status.Result == Result::Unknown) _logger.Error("unknown transaction status: " + NameOf(status.Result));
        _logger.Info("transaction fails");
    }
    ForgetConfirmed();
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

void Store::Confirm(const PaymentStatusProvider::ConfirmedTransaction& transaction) {
    const std::string& productId = transaction.StoreProductId;
    const PlatformProduct* product = FindAtPlatform(productId);
    if (!product)
        return _logger.Warning(
            "Can't get product from store but it was received as confirmed from server. Product type: " + productId);

    _logger.Info("Confirming product: " + productId);
    _logger.Info(fmt::format("Trying to remove: {} from the not confirmed products", productId));
    const auto purchase = std::ranges::find_if(_purchases, [&](const Purchase& one) {
        return one.Reached != Stage::InDialog && !one.IsConfirmed &&
               one.Payment.TransactionId == transaction.TransactionId;
    });
    if (purchase == _purchases.end())
        return _logger.Info(productId + " product was not removed from list of not Confirmed transactions");
    _platform.Confirm(transaction.TransactionId);
    purchase->IsConfirmed = true;
    _logger.Info(productId + " product is successfully removed from list of not Confirmed transactions");

    if (const auto analytics = Services::Core()->TryGetService<Analytics>())
        analytics->SendPurchaseEvent({.Amount = product->Amount,
                                      .Currency = product->CurrencyCode,
                                      .ItemId = product->Id,
                                      .Receipt = purchase->Proof.Data,
                                      .Signature = purchase->Proof.Signature});
}

void Store::ConfirmAllTransactions() {
    if (!_isInitialized) return;
    _logger.Info("confirmation of all transactions");
    for (Purchase& purchase : _purchases) {
        if (purchase.Reached == Stage::InDialog || std::exchange(purchase.IsConfirmed, true)) continue;
        _platform.Confirm(purchase.Payment.TransactionId);
        _logger.Info("Confirming pending transaction" + purchase.Payment.ProductId);
    }
    ForgetConfirmed();
}

// One that is on its way keeps its place, or its status would be taken for that of the next one.
void Store::ForgetConfirmed() {
    std::erase_if(_purchases, [](const Purchase& one) { return one.IsConfirmed && one.Reached == Stage::Judged; });
}

}  // namespace Velmora
