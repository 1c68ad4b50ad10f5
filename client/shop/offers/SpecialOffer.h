#pragma once
#include "client/shop/offers/OfferParts.h"
#include "framework/assets/BundleLoader.h"

namespace Velmora {

// On the root of a template that an offer has in place of a shop picture.
class SpecialOffer : public Component {
public:
    void Setup(const Logic::Offer& offer) { ShowRewards(offer, *_rewards); }

private:
    Ref<Slots> _rewards = Field("_rewards");
};

class SpecialOfferLoader : public BundleLoader<SharedOffer, SpecialOffer> {
public:
    int OffersCount = 1;  // chooses the size of the picture

protected:
    std::uint64_t GetFileId(const SharedOffer& offer) const override {
        return offer ? offer->GetShopImage(OffersCount) : 0;
    }
    void SetupBundle(const SharedOffer&, SpecialOffer&) override {}  // the slot does that
};

}  // namespace Velmora
