#pragma once
#include "game/runtime/IOffer.h"
#include "services/platform/PlatformStore.h"
#include "services/store/PaymentStatusProvider.h"
#include "services/store/ProductIds.h"
#include "services/store/StoreProduct.h"
#include "services/store/TransactionDataCollector.h"

#include <memory>
#include <vector>

namespace Velmora {

struct StoreSettings;

// The service that sells offers for money. A purchase is announced to our server, paid at the platform, handed to our
// server, and confirmed at the platform once the server has given the goods. Until then the platform keeps it, so
// neither a lost connection nor the end of the program loses it. PaymentEventData tells when the player has to wait.
class Store final : public Owner {
public:
    using OnPaymentStatus = Callback<const PaymentStatusProvider&>;

    explicit Store(const StoreSettings& settings);

    void Initialize();  // starts the platform's store, unless that has been done

    // For an offer's product id. Null before InitializedEvent, and for what the platform does not sell.
    const StoreProduct* GetProduct(std::string_view productId) const;
    std::string CountryCode() const;  // empty when the platform names none

    // Calls back at most once, with the server's verdict on this very purchase: never when it is refused, cancelled or
    // fails before that. Free offers are not for the store.
    void Buy(std::shared_ptr<const IOffer> offer, OnPaymentStatus onPaymentStatus = {});

    void CheckUnverifiedTransactions();  // once in a run: the server gets again what is not confirmed
    void ConfirmAllTransactions();

    Event<> InitializedEvent;  // once in a run, when the products are known

private:
    enum class Stage { InDialog, Paid, WithServer, Judged };
    struct Purchase {
        Stage Reached = Stage::InDialog;
        PlatformPurchase Payment;
        PlatformStore::ReceiptParts Proof{};
        OnPaymentStatus Buyer{};
        bool IsConfirmed = false;
    };

    void OnInitialized();
    const PlatformProduct* FindAtPlatform(const std::string& productId) const;

    void OpenDialog(const IOffer& offer, const std::string& productId, OnPaymentStatus buyer);
    void ProcessPurchase(const PlatformPurchase& payment);
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason);
    void OnDialogClosed(const PlatformPurchase& payment, std::optional<PurchaseFailureReason> failure);

    void ForwardWhatIsPaid();
    void OnAnsweredWithoutStatus(const std::string& transactionId);
    void OnConnectionLost();
    void OnLoggedIn();

    void OnPaymentStatusArrived(const Bridge::PaymentStatus& status);
    void OnTransactionResult(PaymentStatusProvider status, Purchase& purchase);
    void WriteToJournal(const PaymentStatusProvider& status);
    void Confirm(const PaymentStatusProvider::ConfirmedTransaction& transaction);
    void ForgetConfirmed();

    const LoggerWrapper _logger = Services::Log("STORE");
    const ProductIds _ids;
    std::vector<ProductDefinition> _definitions;
    PlatformStore _platform;
    TransactionDataCollector _journal;
    std::vector<StoreProduct> _products;
    std::vector<Purchase> _purchases;  // those with the server stand in the order in which it answers
    bool _isStarting = false, _isInitialized = false;
    bool _canProcessPurchases = false;  // there is a connection, and the player is logged in on it
    bool _hasCheckedUnverified = false;
};

}  // namespace Velmora
