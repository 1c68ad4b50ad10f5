#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shop/ShopPanel.h"
#include "client/shop/offers/FlashOfferPopup.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/rewards/Offers.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerOffers.h"

namespace Velmora {
namespace {

PanelConfig SectionOf(const Logic::Offer& offer) {
    if (offer.IsFeatured()) return ShopPanelScrollToFeaturedConfig{};
    if (GemOffers::IsPromoGemOffer(*offer.Data)) return ShopPanelScrollToGemsConfig{};
    return ShopPanelScrollToSpecialsConfig{};
}

// An offer's button on the home screen. It changes its colour for the last hour.
class HomeOfferSlot : public Component {
public:
    static constexpr std::int64_t ONE_HOUR_IN_SECOND = 3600;

    void Setup(const SharedOffer& offer) {
        _offer = offer;
        _image->Setup(offer->HomeAssetId());
        CountDownTo(offer->EndTimestamp(), _timer);
        _isPromoSeasonAllSwitch->SetState(offer->Type() == "PromoSeasonAll");

        const std::int64_t lastHour = offer->EndTimestamp() - ONE_HOUR_IN_SECOND;
        _colorSwitch->SetState(GameServices::GetCurrentTimestamp() >= lastHour);
        RunUntilDisabled(_colorChange, ChangeColorAt(lastHour));
    }

    void OnClick() {
        const SharedOffer offer = _offer;
        if (offer->Data->ShowPromoPopup())
            PanelsManager::Show(PanelType::FlashOfferPopup, FlashOfferPopup::Config{{}, offer});
        else
            PanelsManager::Show(PanelType::Shop, SectionOf(*offer));
        offer->SendBiOfferClickMessage();
    }

private:
    Routine ChangeColorAt(std::int64_t timestamp) {
        co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 1);
        _colorSwitch->SetState(1);
    }

    Ref<AssetImageLoader> _image = Field("_image");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _colorSwitch = Field("_colorSwitch");
    Ref<MultiSwitch> _isPromoSeasonAllSwitch = Field("_isPromoSeasonAllSwitch");

    SharedOffer _offer;
    Latest _colorChange;
};

class HomeOffers : public Component {
protected:
    void OnEnable() override {
        Listen<UpdateOffersEventData>(&HomeOffers::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        const auto game = GameServices::Game();
        _slots->RebuildSlots(game ? HomeOffersOf(game->PlayerOffers()) : std::vector<SharedOffer>{},
                             &HomeOfferSlot::Setup);
    }

    Ref<Slots> _slots = Field("_slots", SameObject);
};

const Registered<HomeOfferSlot> registeredSlot{{"OnClick", &HomeOfferSlot::OnClick}};
const Registered<HomeOffers> registered;

}  // namespace
}  // namespace Velmora
