#include "client/shop/offers/OfferRules.h"

#include "game/model/catalogue/StaticShops.h"
#include "game/model/rewards/Offers.h"
#include "game/model/server/StaticGameSettings.h"
#include "game/runtime/rules/PlayerOffers.h"

#include <algorithm>

namespace Velmora {

ShopSections SectionsOf(PlayerOffers& offers, const Bridge::StaticGameSettings& settings) {
    ShopSections sections{.Specials = offers.GetShopSpecialOffers(/*includeFeatured=*/false),
                          .Featured = offers.GetFeaturedOffers(),
                          .FreeGems = offers.GemOffers.GetFreeOffers(),
                          .Gems = offers.GemOffers.Get(),
                          .Energy = offers.EnergyOffers.Get()};
    const bool ascends = settings.Present() && !settings.ReverseShopOffersOrder.Value;
    const auto comesFirst = [ascends](std::int64_t one, std::int64_t other) {
        return ascends ? one < other : other < one;
    };
    std::ranges::stable_sort(sections.FreeGems, {}, &Logic::Offer::Price);
    std::ranges::stable_sort(sections.Gems, comesFirst, &Logic::Offer::Price);
    std::ranges::stable_sort(sections.Energy, comesFirst, EnergyOf);
    return sections;
}

std::vector<SharedOffer> HomeOffersOf(PlayerOffers& offers) {
    constexpr std::size_t Places = 2;
    std::vector<SharedOffer> shown = offers.GetShopSpecialOffers(/*includeFeatured=*/true),
                             gems = offers.GemOffers.Get();
    std::ranges::stable_sort(gems, {}, &Logic::Offer::EndTimestamp);
    for (const std::string type : {"PromoRandomOne", "PromoSeasonAll"})
        if (const auto first = std::ranges::find(gems, type, &Logic::Offer::Type); first != gems.end())
            shown.push_back(*first);
    std::ranges::stable_sort(shown, {}, &Logic::Offer::EndTimestamp);
    shown.resize(std::min(shown.size(), Places));
    return shown;
}

std::int64_t GemsOf(const Logic::Offer::Record& record) { return record ? record->Reward.Gems.Value : 0; }

std::int64_t EnergyOf(const SharedProduct& product) {
    return product && product->Product ? product->Product->Rewards.Energy.Value : 0;
}

int EnergyGaugeState(std::int64_t energy, std::int64_t limit) {
    const double fill = static_cast<double>(energy) / static_cast<double>(std::max<std::int64_t>(1, limit));
    if (fill <= 0) return 0;
    if (fill < 0.49) return 1;
    if (fill < 0.74) return 2;
    return fill < 1 ? 3 : 4;
}

}  // namespace Velmora
