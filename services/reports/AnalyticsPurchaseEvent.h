#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <map>
#include <string>

namespace Tessane {

// A purchase that the game's server has accepted.
struct AnalyticsPurchaseEvent {
    std::string ToString() const;  // for the log: of receipt and signature only the length

    std::int64_t Amount = 0;  // millionths of the currency
    std::string Currency;     // its ISO code
    std::string ItemId;       // the product's full id
    std::string ItemType{}, CartType{}, Receipt{}, Signature{};
    std::map<std::string, std::string> Parameters{};
};

std::string UnitsOf(std::int64_t millionths);  // "4.99" for 4,990,000, whatever the device's locale

}  // namespace Tessane
