#include "client/shop/offers/OfferInfoPopup.h"

#include "client/shell/panels/PanelsManager.h"
#include "client/shop/ShopPanel.h"
#include "engine/content/Registered.h"
#include "game/runtime/rules/OfferKinds.h"

namespace Velmora {

namespace {

const Registered<OfferInfoPopup> registered{{"GoToShop", &OfferInfoPopup::GoToShop}};

PanelConfig SectionOf(const Logic::Offer& offer) {
    if (offer.Data && GemOffers::IsGemOffer(*offer.Data)) return ShopPanelScrollToGemsConfig{};
    if (offer.IsFeatured()) return ShopPanelScrollToFeaturedConfig{};
    return ShopPanelScrollToSpecialsConfig{};
}

}  // namespace

void OfferInfoPopup::Setup(const PanelConfig& config, int tabIndex) {
    const Config& own = config.As<Config>();
    HomePopup::Setup(HomePopup::Config(own), tabIndex);
    _offer = own.Offer;
    if (!_offer) return;
    _background->LoadAssetAsync(_offer->InfoPopupAssetId());
    CountDownTo(_offer->EndTimestamp(), _timer);
    CloseAt(_offer->EndTimestamp());
}

void OfferInfoPopup::GoToShop() {
    const SharedOffer offer = _offer;
    Close();
    if (offer) PanelsManager::Show(PanelType::Shop, SectionOf(*offer));
}

}  // namespace Velmora
