// The five kinds of offers that the shop shows. The root and the data manager must outlive them.
#pragma once
#include "game/runtime/rules/OffersCache.h"

namespace Velmora {

class LocalDataManager;

// Gem packs, with promotions in place of those that they name, and the daily free gems. Plain packs are never new;
// all others are new again after each daily reload.
class GemOffers final : public OffersCache<Logic::Offer> {
public:
    GemOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    static bool IsGemOffer(const Bridge::Offer& record);
    static bool IsPromoGemOffer(const Bridge::Offer& record);

    Items Get() override;   // without the free ones, which GetOffer does find
    Items GetFreeOffers();  // claimed or not
    bool IsSomethingNewInFreeOffers();
    bool IsPromoOfferAvailable();

private:
    Items Build(std::int64_t now) override;
    bool IsBasicOffer(const Logic::Offer& offer) const override;

    Items _freeOffers;  // of the last build
};

// The catalogue's energy, with the running promotions in place of the products that they name. Only a promotion that
// replaces a product can be new.
class EnergyOffers final : public OffersCache<ShopProduct> {
public:
    EnergyOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    Item GetPromoOffer();  // of the first promotion that still runs; or null

private:
    Items Build(std::int64_t now) override;
    bool IsBasicOffer(const ShopProduct& product) const override { return !product.ReplacedProduct; }

    const LocalDataManager& _localDataManager;
};

// A flash offer may name another offer to compare with, which stays on sale.
class FlashOffers final : public OffersCache<Logic::Offer> {
public:
    FlashOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    static bool IsFlashOffer(const Bridge::Offer& record);

private:
    Items Build(std::int64_t now) override;
};

// The promotions that name no offer to replace.
class SpecialOffers final : public OffersCache<Logic::Offer> {
public:
    SpecialOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    static bool IsSpecialOffer(const Bridge::Offer& record);

private:
    Items Build(std::int64_t now) override;
};

// The server reveals the next one when one is bought.
class ChainOffers final : public OffersCache<Logic::Offer> {
public:
    ChainOffers(const Bridge::Root& data, LocalDataManager& localDataManager);

    static bool IsChainOffer(const Bridge::Offer& record);

    Item GetNewChainOffer();  // the first that has not been seen; or null

private:
    Items Build(std::int64_t now) override;
};

}  // namespace Velmora
