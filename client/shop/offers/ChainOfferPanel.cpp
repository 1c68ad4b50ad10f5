#include "client/shop/offers/ChainOfferPanel.h"

#include "client/shop/offers/PurchaseFlow.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ChainOfferPanel> registered{{"Buy", &ChainOfferPanel::Buy}};

void ChainOfferPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _offer = config.As<Config>().Offer;
    if (!_offer) return;
    _icon->LoadAssetAsync(_offer->GraphicAssetId());
    _gemValue->SetText(GemsOf(_offer->Data));
    ShowAmountIfAny(GemsOf(_offer->ReplacedOffer), *_oldGemValue, *_oldValueSwitch);
    CountDownTo(_offer->EndTimestamp(), _timer);
    CloseAt(_offer->EndTimestamp());
    ShowHelp(*_offer, *_qmark);
    _price->Setup(*_offer);
}

void ChainOfferPanel::Buy() { BuyChainOffer(_offer, this); }

}  // namespace Velmora
