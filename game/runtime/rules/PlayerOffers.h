#pragma once
#include "game/runtime/rules/OfferKinds.h"

namespace Velmora {

// All that the player can buy. It keeps the server's last promotions on the device, so they outlast a restart.
class PlayerOffers final : public Owner {
public:
    using Item = OffersCache<Logic::Offer>::Item;
    using Items = OffersCache<Logic::Offer>::Items;

    PlayerOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    Item GetOffer(int id);            // of any kind but energy; or null
    Item GetSeasonPassOffer() const;  // on sale or not; or null

    // Special and flash offers, then chain offers, both with the cheapest first.
    Items GetShopSpecialOffers(bool includeFeatured);
    Items GetFeaturedOffers();  // those of them that are featured

    bool IsSomethingNew();
    void MarkAsSeenAll();  // raises SeenOffersUpdatedEventData

    Velmora::GemOffers GemOffers;
    Velmora::EnergyOffers EnergyOffers;
    Velmora::FlashOffers FlashOffers;
    Velmora::SpecialOffers SpecialOffers;
    Velmora::ChainOffers ChainOffers;

private:
    const Bridge::Root& _data;
};

}  // namespace Velmora
