#pragma once
#include <string>

namespace Velmora {

// A product as the platform's store has described it, in the player's language and currency.
struct StoreProduct {
    std::string ToString() const;  // a line for each member

    std::string ID, Name, Description;
    std::string SimplifiedPrice;  // "4.99"
    std::string CurrencySymbol{}, CurrencyCode;
    std::string FormattedPrice;  // what a shop shows
    std::string CountryCode{};
};

}  // namespace Velmora
