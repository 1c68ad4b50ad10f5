/*
 * Puts the five kinds of offers behind one set of questions and merges some of them into the lists
 * that the shop shows. Each kind keeps its own cache and seen list, so a question here may build
 * several caches. Promotions that the server sends are copied to the device's data.
 */
#include "game/runtime/rules/PlayerOffers.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

PlayerOffers::PlayerOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : GemOffers(data, localDataManager),
      EnergyOffers(data, localDataManager),
      FlashOffers(data, localDataManager),
      SpecialOffers(data, localDataManager),
      ChainOffers(data, localDataManager),
      _data(data) {
    Listen<Bridge::ShopPromotions>([&localDataManager](const Bridge::ShopPromotions& sent) {
        LocalDataManager::Promotions promotions;
        for (const auto& [id, end] : sent) promotions.emplace_back(id, *end);
        // A message without promotions leaves the stored ones as they are.
        if (!promotions.empty()) localDataManager.ShopPromotions.Set(std::move(promotions));
    });
}

PlayerOffers::Item PlayerOffers::GetOffer(int id) {
    // The first kind that knows the id wins, and later kinds are then not asked.
    if (Item offer = GemOffers.GetOffer(id)) return offer;
    if (Item offer = SpecialOffers.GetOffer(id)) return offer;
    if (Item offer = ChainOffers.GetOffer(id)) return offer;
    return FlashOffers.GetOffer(id);
}

PlayerOffers::Item PlayerOffers::GetSeasonPassOffer() const {
    // Searches the root's offers and not a cache, so no filter for running offers applies, and
    // each call makes a new object.
    const auto record =
        _data.Offers.FindIf([](const Bridge::Offer& offer) { return offer.Type.Value == "SeasonPass"; });
    return record ? std::make_shared<const Logic::Offer>(record) : nullptr;
}

PlayerOffers::Items PlayerOffers::GetShopSpecialOffers(bool includeFeatured) {
    Items offers = SpecialOffers.Get(), chain = ChainOffers.Get();
    std::ranges::copy(FlashOffers.Get(), std::back_inserter(offers));
    std::ranges::stable_sort(offers, {}, &Logic::Offer::Price);
    std::ranges::stable_sort(chain, {}, &Logic::Offer::Price);
    // Chain offers are sorted apart and added last, so they follow even when cheaper: a special
    // offer at 5, a flash offer at 3 and a chain offer at 1 come out as 3, 5, 1. At equal prices
    // special offers stay before flash offers.
    std::ranges::copy(chain, std::back_inserter(offers));
    if (!includeFeatured) std::erase_if(offers, [](const Item& offer) { return offer->IsFeatured(); });
    return offers;
}

PlayerOffers::Items PlayerOffers::GetFeaturedOffers() {
    Items offers = GetShopSpecialOffers(/*includeFeatured=*/true);
    std::erase_if(offers, [](const Item& offer) { return !offer->IsFeatured(); });
    return offers;
}

// The free gems are among the gem offers.
bool PlayerOffers::IsSomethingNew() {
    return GemOffers.IsSomethingNew() || EnergyOffers.IsSomethingNew() || FlashOffers.IsSomethingNew() ||
           SpecialOffers.IsSomethingNew() || ChainOffers.IsSomethingNew();
}

void PlayerOffers::MarkAsSeenAll() {
    GemOffers.MarkAsSeenAll();
    EnergyOffers.MarkAsSeenAll();
    FlashOffers.MarkAsSeenAll();
    SpecialOffers.MarkAsSeenAll();
    ChainOffers.MarkAsSeenAll();
    // Raised after all five are marked, so a listener that asks again does not find some kinds
    // still new.
    Services::Core()->EventsHub.Rise(SeenOffersUpdatedEventData{});
}

}  // namespace Velmora
