#pragma once
#include "game/runtime/IOffer.h"
#include "services/platform/PlatformStore.h"
#include "services/store/PaymentStatusProvider.h"
#include "services/store/ProductIds.h"
#include "services/store/PurchaseVerifier.h"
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

    // Calls back once, with the server's verdict on this very purchase. If the purchase is refused, is cancelled or
    // fails before that, it never calls back. Free offers are not for the store.
    void Buy(std::shared_ptr<const IOffer> offer, OnPaymentStatus onPaymentStatus = {});

    void CheckUnverifiedTransactions();  // once in a run, sends the server again what is not confirmed
    void ConfirmAllTransactions();

    Event<> InitializedEvent;  // the products are known, or have their names and prices in another language

private:
    enum class Start { Due, Running, Done };
    struct Dialog {
        std::string ProductId;
        OnPaymentStatus Buyer;
    };
    struct Purchase {
        PlatformPurchase Payment;
        PlatformStore::ReceiptParts Proof;
    };

    void OnInitialized();
    const PlatformProduct* FindAtPlatform(const std::string& productId) const;

    void OpenDialog(const IOffer& offer, const std::string& productId, OnPaymentStatus buyer);
    void ProcessPurchase(const PlatformPurchase& payment);
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason);
    void OnDialogClosed(const PlatformPurchase& payment, std::optional<PurchaseFailureReason> failure);

    void Verify(const Purchase& purchase, OnPaymentStatus buyer);
    void OnTransactionResult(PaymentStatusProvider status, const OnPaymentStatus& buyer);
    void WriteToJournal(const PaymentStatusProvider& status);
    void Confirm(const PaymentStatusProvider::ConfirmedTransaction& transaction);

    const LoggerWrapper _logger = Services::Log("STORE");
    const ProductIds _ids;
    std::vector<ProductDefinition> _definitions;
    PlatformStore _platform;
    PurchaseVerifier _verifier;
    TransactionDataCollector _journal;
    Start _start = Start::Due;
    std::vector<StoreProduct> _products;
    std::vector<Dialog> _dialogs;        // in which the player has not decided yet
    std::vector<Purchase> _unconfirmed;  // paid, and kept by the platform
    bool _hasCheckedUnverified = false;
};

}  // namespace Velmora
