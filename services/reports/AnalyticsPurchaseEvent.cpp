/*
 * Turns a purchase into a log line and its amount into decimal text; optional fields appear only
 * when filled.
 */
#include "services/reports/AnalyticsPurchaseEvent.h"

#include <fmt/format.h>

namespace Tessane {

std::string AnalyticsPurchaseEvent::ToString() const {
    std::string text = fmt::format("Amount: {}, Currency: {}, ItemId: {}", Amount, Currency, ItemId);
    if (!ItemType.empty()) text += ", ItemType: " + ItemType;
    if (!CartType.empty()) text += ", CartType: " + CartType;
    if (!Receipt.empty()) text += fmt::format(", Receipt: {} bytes", Receipt.size());
    if (!Signature.empty()) text += fmt::format(", Signature: {} bytes", Signature.size());
    for (const auto& [key, value] : Parameters) text += fmt::format(", {}: {}", key, value);
    return text;
}

// The cast precedes the division to keep the fraction: 4,990,000 gives 4.99, where integer
// division would give 4.
std::string UnitsOf(std::int64_t millionths) { return fmt::to_string(static_cast<double>(millionths) / 1'000'000); }

}  // namespace Tessane
