#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

namespace Bridge {
class PaymentStatus;
}

enum class PaymentTransactionResult { Unknown, Empty, Ok, Error, FixAll };
constexpr std::string_view NamesOf(PaymentTransactionResult) { return "Unknown Empty Ok Error FixAll"; }

// The server's verdict on a purchase. The buyer's callback gets it, and after that the events hub.
struct PaymentStatusProvider {
    struct ConfirmedTransaction {
        std::string TransactionId, StoreProductId;
        std::uint32_t SubId = 0;
        std::string Price;
    };
    static PaymentStatusProvider From(const Bridge::PaymentStatus& status);

    PaymentTransactionResult Result = PaymentTransactionResult::Unknown;
    std::vector<ConfirmedTransaction> ConfirmedTransactions{};
    std::vector<std::string> ErrorTransactions{};  // their ids
};

}  // namespace Velmora
