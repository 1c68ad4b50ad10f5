#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/scene/Owner.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Tessane {

enum class ProductType { Consumable, NonConsumable, Subscription };
constexpr std::string_view NamesOf(ProductType) { return "Consumable NonConsumable Subscription"; }

enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
constexpr std::string_view NamesOf(InitializationFailureReason) {
    return "PurchasingUnavailable NoProductsAvailable AppNotKnown";
}

enum class PurchaseFailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown
};
constexpr std::string_view NamesOf(PurchaseFailureReason) {
    return "PurchasingUnavailable ExistingPurchasePending ProductUnavailable SignatureInvalid UserCancelled "
           "PaymentDeclined DuplicateTransaction Unknown";
}

struct ProductDefinition {
    std::string Id;  // with the application's id in front
    ProductType Type = ProductType::Consumable;
    std::string DevPrice;  // this and the picture are for runs without a real store
    Sprite DevPicture;
};

struct PlatformProduct {
    std::string Id, Title, Description;
    std::int64_t Amount = 0;  // millionths of the currency
    std::string PriceText, CurrencyCode;
    Sprite Picture;
};

struct PlatformPurchase {
    std::string ProductId, TransactionId;
    std::string Receipt;  // proves the purchase: not for the log
};

// The platform's store, which takes the player's money. It keeps each paid purchase until that is confirmed, and
// reports it again after every start. Notices come in a later frame, on the main thread.
class PlatformStore final : public Owner {
public:
    struct Notices {
        Callback<> OnInitialized;  // and again when the player's language changes
        Callback<InitializationFailureReason> OnInitializeFailed;
        Callback<const PlatformPurchase&> ProcessPurchase;
        Callback<const std::string& /*productId*/, PurchaseFailureReason> OnPurchaseFailed;
    };
    struct ReceiptParts {
        std::string Data, Signature;  // empty where the receipt has none
    };
    static ReceiptParts ReadReceipt(std::string_view receipt);  // throws when it cannot be read
    // What players are asked to pay for, in their language. The id's end for a product without a text.
    static std::string TitleOf(std::string_view productId);

    PlatformStore();
    ~PlatformStore() override;

    void Initialize(std::vector<ProductDefinition> definitions, Notices notices);
    void Shutdown();  // no more notices

    const std::vector<PlatformProduct>& Products() const;  // none before OnInitialized
    void Purchase(const PlatformProduct& product);
    void Confirm(const std::string& transactionId);

private:
    class Binding;
    const std::unique_ptr<Binding> _binding;
};

}  // namespace Tessane
