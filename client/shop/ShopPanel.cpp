#include "client/shop/ShopPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/offers/ChainOfferPanel.h"
#include "client/shop/offers/OfferSlots.h"
#include "client/shop/offers/PurchaseFlow.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/scroll/ScrollTools.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerChests.h"
#include "game/runtime/rules/PlayerOffers.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr int MostWideOffers = 3;
constexpr int FramesUntilLaidOut = 2;

bool HasNewChests() {
    const auto data = GameServices::Data();
    const std::int64_t keys = data ? data->SkinsInventory.GetAmount(data->StaticSkins, SkinType::ChestKey) : 0;
    return GameServices::Game()->PlayerChests().IsSomethingNew(keys);
}

// Its switch is on while anything in the shop is new.
class ShopBadge : public Component {
protected:
    void OnEnable() override {
        Listen<UpdateOffersEventData>(&ShopBadge::Refresh);
        Listen<SeenOffersUpdatedEventData>(&ShopBadge::Refresh);
        Refresh();
    }

private:
    void Refresh() {
        const auto game = GameServices::Game();
        _switch->SetState(game && (game->PlayerOffers().IsSomethingNew() || HasNewChests()));
    }

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

const Registered<ShopPanel> registered;
const Registered<ShopBadge> registeredBadge;

}  // namespace

void ShopPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const auto data = GameServices::Data();
    _energyBanner->SetState(data && data->StaticGameSettings.ShowEnergyShopBanner.Value);
    if (data && data->StaticGameSettings.SwapGemsAndEnergyInShop.Value) TrySwapGemsAndEnergyPlaces();
    Refresh(/*isActive=*/true);
    ScrollAsAsked(config);  // after the scroll to what is new, so this one wins
}

void ShopPanel::Show(const PanelConfig& section) {
    if (const auto shop = PanelsManager::GetShowedPanel<ShopPanel>(PanelType::Shop)) shop->ScrollAsAsked(section);
    PanelsManager::Show(PanelType::Shop, section);
}

void ShopPanel::ScrollAsAsked(const PanelConfig& config) {
    if (config.Is<ShopPanelScrollToSpecialsConfig>()) TryScrollTo(&_specialOffersSlots->Object());
    if (config.Is<ShopPanelScrollToFeaturedConfig>()) TryScrollTo(&_featuredOffers->Object());
    if (config.Is<ShopPanelScrollToEnergyConfig>()) TryScrollTo(&_energySlots->Object());
    if (config.Is<ShopPanelScrollToGemsConfig>()) TryScrollTo(&_gemsSlots->Object());
}

void ShopPanel::OnEnable() {
    GamePanel::OnEnable();
    Listen<UpdateOffersEventData>([this] {
        GetChainedOffer();  // first: the refresh marks it as seen
        Refresh(Object().IsActive());
    });
    Listen<PurchaseRewardsClaimedEventData>([this](const PurchaseRewardsClaimedEventData& event) {
        if (event.CanShowChainedOffer) ShowChainOfferPopup();
        Refresh(Object().IsActive());
    });
}

void ShopPanel::TrySwapGemsAndEnergyPlaces() {
    if (!_energyGroup || !_gemsGroup) return;
    const int energyPlace = _energyGroup->SiblingIndex(), gemsPlace = _gemsGroup->SiblingIndex();
    if (energyPlace > gemsPlace) return;
    _energyGroup->SetSiblingIndex(gemsPlace);
    _gemsGroup->SetSiblingIndex(energyPlace);
}

void ShopPanel::Refresh(bool isActive) {
    const auto game = GameServices::Game();
    ShowSections(game ? SectionsOf(game->PlayerOffers(), GameServices::Data()->StaticGameSettings) : ShopSections{});
    if (!game || !isActive) return;
    ScrollToNew();
    game->PlayerOffers().MarkAsSeenAll();
    game->PlayerChests().MarkAsSeenAll();
}

void ShopPanel::ShowSections(const ShopSections& sections) {
    _gemsSlots->RebuildSlots(sections.Gems, &GemsOfferSlot::Setup);
    _freeGemsSlots->RebuildSlots(sections.FreeGems, &FreeGemsOffersSlot::Setup);
    _energySlots->RebuildSlots(sections.Energy, &EnergyOfferSlot::Setup);

    const int specials = static_cast<int>(sections.Specials.size());
    const bool isDense = specials > MostWideOffers;
    const auto setupSpecial = [&](SpecialOfferSlot& slot, int index) {
        slot.Setup(sections.Specials[index], isDense ? 0 : specials);
    };
    _specialOffersSlots = isDense ? _specialOffersMoreThanThree : _specialOffers;
    _specialOffers->RebuildSlots(isDense ? 0 : specials, setupSpecial);
    _specialOffersMoreThanThree->RebuildSlots(isDense ? specials : 0, setupSpecial);
    _featuredOffers->RebuildSlots(static_cast<int>(sections.Featured.size()),
                                  [&](SpecialOfferSlot& slot, int index) { slot.Setup(sections.Featured[index], 1); });
    _specialOffersSwitch->SetState(specials > 0 || !sections.Featured.empty());
}

void ShopPanel::ScrollToNew() {
    PlayerOffers& offers = GameServices::Game()->PlayerOffers();
    const bool hasNewSpecials = offers.SpecialOffers.IsSomethingNew() || offers.FlashOffers.IsSomethingNew() ||
                                offers.ChainOffers.IsSomethingNew();
    if (TryScrollTo(&_specialOffersSlots->Object(), hasNewSpecials)) return;
    if (TryScrollTo(&_freeGemsSlots->Object(), offers.GemOffers.IsSomethingNewInFreeOffers())) return;
    if (TryScrollTo(_chests, HasNewChests())) return;
    if (TryScrollTo(&_gemsSlots->Object(), offers.GemOffers.IsSomethingNew())) return;
    TryScrollTo(&_energySlots->Object(), offers.EnergyOffers.IsSomethingNew());
}

bool ShopPanel::TryScrollTo(Ref<SceneObject> section, bool isNew) {
    if (!isNew) return false;
    const auto scroll = [this, section] {
        Services::Log().Info(fmt::format("Shop scroll to {0}", section->Name));
        _scroll->SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(_scroll, section));
    };
    if (const auto runner = GameServices::CoroutineRunner())
        runner->ScheduleWithFrames(FramesUntilLaidOut, Late(scroll));
    return true;
}

void ShopPanel::GetChainedOffer() {
    if (auto offer = GameServices::Game()->PlayerOffers().ChainOffers.GetNewChainOffer())
        _chainedOffer = std::move(offer);
}

void ShopPanel::ShowChainOfferPopup() {
    if (!_chainedOffer) return;
    PanelsManager::Show(PanelType::ChainOfferPanel, ChainOfferPanel::Config{.Offer = std::exchange(_chainedOffer, {})});
}

}  // namespace Velmora
