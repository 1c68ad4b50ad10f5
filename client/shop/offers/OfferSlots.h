// The cards of the shop, one kind for each section. `Buy` is the button of each.
#pragma once
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shop/offers/SpecialOffer.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/ResourceLoader.h"

namespace Velmora {

// A pack of gems, or a promotion in its place.
class GemsOfferSlot : public Component {
public:
    void Setup(const SharedOffer& offer);
    void Buy();

private:
    Ref<TextSetter> _gemsAmount = Field("_gemsAmount");
    Ref<TextSetter> _oldAmount = Field("_oldAmount");
    Ref<StorePrice> _price = Field("_price");
    Ref<AssetImageLoader> _image = Field("_image");
    Ref<AssetImageLoader> _foreground = Field("_foreground");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _ribbonSwitch = Field("_ribbonSwitch");
    Ref<MultiSwitch> _ribbonTypeSwitch = Field("_ribbonTypeSwitch");  // off for the player's own promotion

    SharedOffer _offer;
};

// The day's free gems; once they are taken, the time until the next.
class FreeGemsOffersSlot : public Component {
public:
    void Setup(const SharedOffer& offer);
    void Buy();

private:
    Ref<TextSetter> _gemsAmount = Field("_gemsAmount");
    Ref<StorePrice> _price = Field("_price");
    Ref<AssetImage> _image = Field("_image");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _timerSwitch = Field("_timerSwitch");
    Ref<MultiSwitch> _buttonSwitch = Field("_buttonSwitch");

    SharedOffer _offer;
};

class EnergyOfferSlot : public Component {
public:
    void Setup(const SharedProduct& product);
    void Buy();

private:
    Ref<TextSetter> _energyAmount = Field("_energyAmount");
    Ref<TextSetter> _oldAmount = Field("_oldAmount");
    Ref<TextSetter> _price = Field("_price");
    Ref<AssetImageLoader> _image = Field("_image");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _ribbon = Field("_ribbon");
    Ref<SoundEmitter> _boughtAudio = Field("_boughtAudio", Optional);

    SharedProduct _product;
};

// A special, flash, chain or featured offer. Its picture may be a template.
class SpecialOfferSlot : public Component {
public:
    void Setup(const SharedOffer& offer, int offersCount);  // the count chooses the size of the picture
    void Buy();

private:
    void SetupSkinRewards();
    void LoadBundleOrImage(int offersCount);

    Ref<TextSetter> _name = Field("_name");
    Ref<MultiSwitch> _energySwitch = Field("_energySwitch");
    Ref<TextSetter> _energyAmount = Field("_energyAmount");
    Ref<MultiSwitch> _gemSwitch = Field("_gemSwitch");
    Ref<TextSetter> _gemAmount = Field("_gemAmount");
    Ref<Slots> _skinRewards = Field("_skinRewards");
    Ref<StorePrice> _price = Field("_price");
    Ref<AssetImageLoaderTessane> _image = Field("_image");
    Ref<SpecialOfferLoader> _specialOffer = Field("_specialOffer");
    Ref<MultiSwitch> _loadingSwitch = Field("_loadingSwitch");
    Ref<MultiSwitch> _hasPicture = Field("_hasPicture");            // off until one has come
    Ref<MultiSwitch> _listsGoods = Field("_listsGoods", Optional);  // off beside a template, which shows them itself
    Ref<AssetImageLoader> _foreground = Field("_foreground");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<Qmark> _qmark = Field("_qmark");

    SharedOffer _offer;
    std::uint64_t _pictureId = 0;
    std::optional<ResourceLoader<SharedOffer, SpecialOffer>> _resourceLoader;
};

// Only price and countdown, for a template that brings its own picture. The shop does not use it.
class ChainOfferSlot : public Component {
public:
    void Setup(const SharedOffer& offer);
    void Buy();

private:
    Ref<StorePrice> _price = Field("_price");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");

    SharedOffer _offer;
};

}  // namespace Velmora
