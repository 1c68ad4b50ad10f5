#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shop/offers/OfferRules.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

// These open PanelType::Shop with one of its sections in view.
struct ShopPanelScrollToSpecialsConfig {};
struct ShopPanelScrollToFeaturedConfig {};
struct ShopPanelScrollToEnergyConfig {};
struct ShopPanelScrollToGemsConfig {};

// Lists all that is on sale, and brings the first new thing into view. When a purchase has revealed the next offer of a
// chain, it shows that after the rewards.
class ShopPanel : public GamePanel {
public:
    static void Show(const PanelConfig& section);  // an open shop is not set up again, so this scrolls it

    PanelType Type() const override { return PanelType::Shop; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Refresh(bool isActive);  // an active one also scrolls to what is new, and marks all as seen

protected:
    void OnEnable() override;

private:
    void TrySwapGemsAndEnergyPlaces();
    void ShowSections(const ShopSections& sections);
    void ScrollToNew();
    void ScrollAsAsked(const PanelConfig& config);
    bool TryScrollTo(Ref<SceneObject> section, bool isNew = true);
    void GetChainedOffer();
    void ShowChainOfferPopup();

    Ref<ScrollRect> _scroll = Field("_scroll");
    Ref<Slots> _specialOffers = Field("_specialOffers");
    Ref<Slots> _specialOffersMoreThanThree = Field("_specialOffersMoreThanThree");
    Ref<MultiSwitch> _specialOffersSwitch = Field("_specialOffersSwitch");
    Ref<Slots> _featuredOffers = Field("_featuredOffers");
    Ref<Slots> _freeGemsSlots = Field("_freeGemsSlots");
    Ref<Slots> _gemsSlots = Field("_gemsSlots");
    Ref<Slots> _energySlots = Field("_energySlots");
    Ref<SceneObject> _chests = Field("_chests");
    Ref<MultiSwitch> _energyBanner = Field("_energyBanner", Optional);
    Ref<SceneObject> _energyGroup = Field("_energyGroup", Optional);
    Ref<SceneObject> _gemsGroup = Field("_gemsGroup", Optional);

    Ref<Slots> _specialOffersSlots;  // the one of the two lists that is in use
    SharedOffer _chainedOffer;
};

}  // namespace Velmora
