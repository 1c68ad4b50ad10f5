/*
 * Lists a product's eight members under labels for reading, with no newline after the last; an
 * empty member leaves its label bare.
 */
#include "services/store/StoreProduct.h"

#include <fmt/format.h>

namespace Velmora {

std::string StoreProduct::ToString() const {
    return fmt::format(
        "id: {}\nname: {}\ndescription: {}\nprice: {}\ncurrency symbol: {}\ncurrency code: {}\nformatted price: {}\n"
        "country code: {}",
        ID, Name, Description, SimplifiedPrice, CurrencySymbol, CurrencyCode, FormattedPrice, CountryCode);
}

}  // namespace Velmora
