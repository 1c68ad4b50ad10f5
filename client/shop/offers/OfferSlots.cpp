#include "client/shop/offers/OfferSlots.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shop/offers/PurchaseFlow.h"
#include "engine/content/Registered.h"
#include "engine/sound/SoundEmitter.h"
#include "game/model/Root.h"
#include "services/platform/PlatformStore.h"

namespace Velmora {

namespace {

const Registered<GemsOfferSlot> registeredGems{{"Buy", &GemsOfferSlot::Buy}};
const Registered<FreeGemsOffersSlot> registeredFreeGems{{"Buy", &FreeGemsOffersSlot::Buy}};
const Registered<EnergyOfferSlot> registeredEnergy{{"Buy", &EnergyOfferSlot::Buy}};
const Registered<SpecialOfferSlot> registeredSpecial{{"Buy", &SpecialOfferSlot::Buy}};
const Registered<ChainOfferSlot> registeredChain{{"Buy", &ChainOfferSlot::Buy}};
const Registered<SpecialOffer> registeredTemplate;
const Registered<SpecialOfferLoader> registeredLoader;

void ReportClickAndBuy(const SharedOffer& offer, const Component& button) {
    if (offer) offer->SendBiOfferClickMessage();
    BuyOffer(offer, button);
}

void ShowOldAmount(std::int64_t amount, TextSetter& text) {
    text.SetText(amount);
    text.Object().SetActive(amount > 0);
}

}  // namespace

void GemsOfferSlot::Setup(const SharedOffer& offer) {
    _offer = offer;
    if (offer) {
        _gemsAmount->SetText(GemsOf(offer->Data));
        ShowOldAmount(GemsOf(offer->ReplacedOffer), *_oldAmount);
        _image->Setup(offer->GetShopImage(0));
        _foreground->Setup(offer->ForegroundAssetId());
        CountDownTo(offer->EndTimestamp(), _timer);
        _ribbonSwitch->SetState(offer->ReplacedOffer != nullptr);
        _ribbonTypeSwitch->SetState(offer->Type() != "PromoRandomOne");
        _price->Setup(*offer);
    }
    Object().SetActive(offer != nullptr);
}

void GemsOfferSlot::Buy() { ReportClickAndBuy(_offer, *_price); }

void FreeGemsOffersSlot::Setup(const SharedOffer& offer) {
    _offer = offer;
    if (offer) {
        _gemsAmount->SetText(GemsOf(offer->Data));
        _image->LoadAssetAsync(offer->GraphicAssetId());
        CountDownTo(GameServices::Data()->Player.DailyReloadTimestamp.Value, _timer);
        _timerSwitch->SetState(!offer->CanBeBought());
        _buttonSwitch->SetState(offer->CanBeBought());
        _price->Setup(*offer);
    }
    Object().SetActive(offer != nullptr);
}

void FreeGemsOffersSlot::Buy() {
    if (_offer && _offer->IsFree()) BuyOffer(_offer, *_price);
}

void EnergyOfferSlot::Setup(const SharedProduct& product) {
    _product = product;
    const Bridge::StaticShopProduct& record = *product->Product;
    _energyAmount->SetText(EnergyOf(product));
    ShowOldAmount(EnergyOf(product->ReplacedProduct), *_oldAmount);
    _price->SetText(record.GemsPrice.Value);
    _image->Setup(record.AssetId.Value);
    CountDownTo(product->EndTimestamp, _timer);
    _ribbon->SetState(record.IsPromo.Value);
}

void EnergyOfferSlot::Buy() {
    if (!_product || _product->Id() <= 0) return;
    _product->SendBiOfferClickMessage();
    BuyEnergy(_product, *_price, /*popup=*/{}, _boughtAudio);
}

void SpecialOfferSlot::Setup(const SharedOffer& offer, int offersCount) {
    _offer = offer;
    const Logic::Offer shown = offer ? *offer : Logic::Offer(nullptr);
    _name->SetText([product = shown.StoreProductId()] { return PlatformStore::TitleOf(product); });
    ShowAmountIfAny(shown.Data ? shown.Data->Reward.Energy.Value : 0, *_energyAmount, *_energySwitch);
    ShowAmountIfAny(GemsOf(shown.Data), *_gemAmount, *_gemSwitch);
    SetupSkinRewards();
    LoadBundleOrImage(offersCount);
    _foreground->Setup(shown.ForegroundAssetId());
    CountDownTo(shown.EndTimestamp(), _timer);
    ShowHelp(shown, *_qmark);
    if (offer)
        _price->Setup(*offer);
    else
        _price->SetupProduct({});
}

void SpecialOfferSlot::SetupSkinRewards() {
    const ItemConfigs skins = _offer ? _offer->GetSkinRewards() : ItemConfigs{};
    _skinRewards->RebuildSlots(static_cast<int>(skins.size()),
                               [&](SkinSlot& slot, int index) { slot.Setup(skins[index].get()); });
}

void SpecialOfferSlot::LoadBundleOrImage(int offersCount) {
    if (!_resourceLoader) _resourceLoader.emplace(_specialOffer, _image, _loadingSwitch);
    _specialOffer->OffersCount = offersCount;
    const std::uint64_t picture = _offer ? _offer->GetShopImage(offersCount) : 0;
    if (std::exchange(_pictureId, picture) != picture) _hasPicture->SetState(false);
    _listsGoods->SetState(true);
    const auto showTemplate = [this](SpecialOffer& artwork) {
        artwork.Setup(*_offer);
        _hasPicture->SetState(true);
        _listsGoods->SetState(false);
    };
    _resourceLoader->LoadResourceAsync(picture, Late(showTemplate), _offer,
                                       Late([this] { _hasPicture->SetState(true); }));
}

void SpecialOfferSlot::Buy() { ReportClickAndBuy(_offer, *_price); }

void ChainOfferSlot::Setup(const SharedOffer& offer) {
    _offer = offer;
    CountDownTo(offer->EndTimestamp(), _timer);
    _price->Setup(*offer);
}

void ChainOfferSlot::Buy() { ReportClickAndBuy(_offer, *_price); }

}  // namespace Velmora
