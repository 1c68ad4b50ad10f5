/*
 * Plays a phone's store: it lists products with prices from their definitions, sells them through
 * PaymentDialog or a configured answer, and makes the receipts itself. The public class forwards
 * to Binding, whose routines do the waiting and report through the notices. A paid purchase goes
 * into a file before it is reported and leaves it on Confirm, so an unconfirmed one is reported
 * again at the next start.
 */
#include "services/platform/PlatformStore.h"

#include "engine/text/Utf8.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/utils/Crypto.h"
#include "framework/ui/ILocalization.h"
#include "services/platform/LocalPlatform.h"
#include "services/platform/PaymentDialog.h"
#include "services/store/PurchaseList.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <random>

namespace Tessane {

namespace {

// The members belong to the base, so their pointers are cast to the derived type for the list of
// JSON names.
struct Receipt : PlatformStore::ReceiptParts {
    static void List(auto member) {
        member("data", static_cast<std::string Receipt::*>(&Receipt::Data));
        member("signature", static_cast<std::string Receipt::*>(&Receipt::Signature));
    }
};

struct KeptPurchase {
    static void List(auto member) {
        member("ProductId", &KeptPurchase::ProductId);
        member("TransactionId", &KeptPurchase::TransactionId);
        member("Receipt", &KeptPurchase::Receipt);
    }
    std::string ProductId, TransactionId, Receipt;
};

// The first number in the text: "$4.99" gives 4,990,000.
std::int64_t AmountOf(std::string_view price) {
    // Without a digit the whole text is removed, nothing is parsed and the amount stays 0.
    price.remove_prefix(std::min(price.find_first_of("0123456789"), price.size()));
    double number = 0;
    std::from_chars(price.data(), price.data() + price.size(), number);
    // Rounded, since 4.99 has no exact binary form and cutting off could lose a millionth.
    return std::llround(number * 1'000'000);
}

// In the player's language, as a store has it.
std::string PriceTextOf(std::int64_t dollarMillionths) {
    const std::string dollars =
        WithDecimalPoint(fmt::format("{:.2f}", static_cast<double>(dollarMillionths) / 1'000'000));
    const ILocalization* texts = FindLocalization();
    // Without localization or this text, the price is the bare number, such as 4.99.
    return texts ? texts->TryTranslate("GENERIC_DOLLARS", dollars).value_or(dollars) : dollars;
}

PlatformProduct ProductOf(const ProductDefinition& definition) {
    const std::int64_t amount = AmountOf(definition.DevPrice);
    return {.Id = definition.Id,
            .Title = PlatformStore::TitleOf(definition.Id),
            .Description = definition.Id,
            .Amount = amount,
            .PriceText = PriceTextOf(amount),
            .CurrencyCode = "USD",
            .Picture = definition.DevPicture};
}

KeptPurchase NewPurchase(const std::string& productId) {
    std::random_device chance;
    // Two 32-bit draws, padded to eight hex digits each: 42 and 255 give local-0000002a000000ff.
    // The receipt's signature is the SHA-1 of this id and the product id, with a space between.
    const std::string id = fmt::format("local-{:08x}{:08x}", chance(), chance());
    const std::string data = fmt::format("{} {}", id, productId);
    return {productId, id, Json::ToText(Receipt{{data, Crypto::GenerateSha1(data)}})};
}

}  // namespace

class PlatformStore::Binding final : public Owner {
public:
    void Initialize(std::vector<ProductDefinition> definitions) { Run(Start(std::move(definitions))); }
    void Purchase(const PlatformProduct& product) { Run(Sell(product)); }

    void Confirm(const std::string& transactionId) { _unconfirmed.Remove(transactionId); }

    Notices Told;
    std::vector<PlatformProduct> Products;

private:
    using Failure = std::optional<PurchaseFailureReason>;

    // Products are listed, and OnInitialized told, before old purchases are reported, so the
    // receiver already knows the products. With no definitions it stops early and reports no
    // purchases either.
    Routine Start(std::vector<ProductDefinition> definitions) {
        co_await RealSeconds(LocalPlatform::Load()->StoreStartSeconds);
        if (definitions.empty()) co_return Told.OnInitializeFailed(InitializationFailureReason::NoProductsAvailable);
        _definitions = std::move(definitions);
        ListProducts();
        // Titles and prices are translated while listing, so a change of language needs a new
        // list.
        Listen<LocalizationChangedEvent>(&Binding::ListProducts);
        for (const KeptPurchase& purchase : _unconfirmed.Get()) Report(purchase);
    }

    void ListProducts() {
        Products.clear();
        for (const ProductDefinition& definition : _definitions) Products.push_back(ProductOf(definition));
        Told.OnInitialized();
    }

    // Takes the product by value: the caller's may be an element of Products, which ListProducts
    // can clear while this routine waits.
    Routine Sell(PlatformProduct product) {
        co_await Frames(1);
        const std::string answer = LocalPlatform::Load()->PurchaseAnswer;
        const auto close = Late([this, id = product.Id](Failure failure) { Run(Close(id, failure)); });
        const auto dialog = Services::Core()->TryGetService<PaymentDialog>();
        // "Pay" is not the name of a failure reason, so ValueNamed gives none and Close takes the
        // purchase as paid.
        if (answer != "Ask")
            Run(Close(product.Id, ValueNamed<PurchaseFailureReason>(answer)));
        else if (dialog)
            dialog->Ask(product, close);
        else
            Run(Close(product.Id, PurchaseFailureReason::PurchasingUnavailable));
    }

    // A failure leaves nothing in the file and is told a frame later. A payment is stored, awaited
    // on disk and only then reported.
    Routine Close(std::string productId, Failure failure) {
        if (failure) {
            co_await Frames(1);
            co_return Told.OnPurchaseFailed(productId, *failure);
        }
        const KeptPurchase purchase = NewPurchase(productId);
        _unconfirmed.Put(purchase);
        // The money is gone: from here on not even a crash may lose the purchase.
        co_await Until([this] { return _file.IsWritten(); });
        Report(purchase);
    }

    void Report(const KeptPurchase& kept) { Told.ProcessPurchase({kept.ProductId, kept.TransactionId, kept.Receipt}); }

    std::vector<ProductDefinition> _definitions;
    // Must stay declared before _unconfirmed, which is constructed with it.
    JsonFileLocalDataStorage _file{*Services::Core(), "", "local_platform/store.dat"};
    PurchaseList<KeptPurchase> _unconfirmed{_file, "unconfirmed"};
};

PlatformStore::ReceiptParts PlatformStore::ReadReceipt(std::string_view receipt) {
    return Json::FromText<Receipt>(receipt);
}

std::string PlatformStore::TitleOf(std::string_view productId) {
    // The part after the last dot: "a.b.gems" gives "gems" and the text key T_PRODUCT_GEMS.
    // Without a dot, rfind gives npos, and adding 1 wraps to 0, so the whole id is used.
    const std::string name(productId.substr(productId.rfind('.') + 1));
    const ILocalization* texts = name.empty() ? nullptr : FindLocalization();
    return texts ? texts->TryTranslate("T_PRODUCT_" + ToUpperCase(name)).value_or(name) : name;
}

PlatformStore::PlatformStore() : _binding(std::make_unique<Binding>()) {}
// Defined here because the unique_ptr needs the complete Binding to delete it.
PlatformStore::~PlatformStore() = default;

void PlatformStore::Initialize(std::vector<ProductDefinition> definitions, Notices notices) {
    // Set before the start, whose routine reports through them.
    _binding->Told = std::move(notices);
    _binding->Initialize(std::move(definitions));
}

// Only the callbacks go. Routines under way continue, so a purchase paid after this is still
// stored for the next start.
void PlatformStore::Shutdown() { _binding->Told = {}; }

const std::vector<PlatformProduct>& PlatformStore::Products() const { return _binding->Products; }

void PlatformStore::Purchase(const PlatformProduct& product) { _binding->Purchase(product); }

void PlatformStore::Confirm(const std::string& transactionId) { _binding->Confirm(transactionId); }

}  // namespace Tessane
