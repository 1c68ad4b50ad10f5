#include "client/shop/offers/FlashOfferPopup.h"

#include "client/shop/offers/PurchaseFlow.h"
#include "engine/content/Registered.h"
#include "game/model/rewards/Offers.h"

namespace Velmora {

static const Registered<FlashOfferPopup> registered{{"Buy", &FlashOfferPopup::Buy}};

void FlashOfferPopup::Setup(const PanelConfig& config, int tabIndex) {
    const Config& own = config.As<Config>();
    HomePopup::Setup(HomePopup::Config(own), tabIndex);
    _offer = own.Offer;
    if (!_offer) return;

    _background->LoadAssetAsync(_offer->PopupAssetId());
    const bool hidesRewards = _offer->Data && _offer->Data->HideRewardsOnFlashPopup();
    _rewards->Object().SetActive(!hidesRewards);
    if (!hidesRewards) ShowRewards(*_offer, *_rewards);
    CountDownTo(_offer->EndTimestamp(), _timer);
    CloseAt(_offer->EndTimestamp());
    _price->Setup(*_offer);
    _oldPriceSwitch->SetState(_offer->ReplacedOffer != nullptr);
    _oldPrice->SetupProduct(Logic::Offer(_offer->ReplacedOffer).StoreProductId());
}

void FlashOfferPopup::Buy() { BuyOffer(_offer, *_price, this); }

}  // namespace Velmora
