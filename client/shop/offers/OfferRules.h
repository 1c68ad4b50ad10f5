// Which offers are shown where, and in which order. Offers that tie keep the order of their arrival.
#pragma once
#include "game/runtime/rules/Offer.h"

#include <vector>

namespace Velmora {

namespace Bridge {
class StaticGameSettings;
}
class PlayerOffers;

using SharedOffer = std::shared_ptr<const Logic::Offer>;
using SharedProduct = std::shared_ptr<const ShopProduct>;

struct ShopSections {
    std::vector<SharedOffer> Specials{}, Featured{}, FreeGems{}, Gems{};
    std::vector<SharedProduct> Energy{};
};
ShopSections SectionsOf(PlayerOffers& offers, const Bridge::StaticGameSettings& settings);

std::vector<SharedOffer> HomeOffersOf(PlayerOffers& offers);  // the two that end first; those without an end lead

std::int64_t GemsOf(const Logic::Offer::Record& record);  // both are 0 for null
std::int64_t EnergyOf(const SharedProduct& product);

int EnergyGaugeState(std::int64_t energy, std::int64_t limit);  // from 0, empty, to 4, full

}  // namespace Velmora
