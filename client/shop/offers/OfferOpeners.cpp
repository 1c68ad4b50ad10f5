// The two places of offers in the home screen's queue. Each shows an offer once in a run.
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/offers/FlashOfferPopup.h"
#include "client/shop/offers/OfferInfoPopup.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerOffers.h"

#include <algorithm>

namespace Velmora {
namespace {

using Ids = LocalDataManager::Ids;

bool MayOffer() {
    if (IsAnyTutorialActive() || !GameServices::Game() || !GameServices::LocalData()) return false;
    const Bridge::Root& data = *GameServices::Data();
    if (!data.StaticGameSettings.Present() || data.StaticGameSettings.ShowOfferPopupDuringSkirmish.Value) return true;
    const auto skirmish =
        data.BattleLog.IsSkirmishActive(data.Player.GuildId.Value, GameServices::GetCurrentTimestamp());
    return !(skirmish.IsActive && skirmish.ActiveBattle);
}

// The first offer that asks for this popup and has not had it, or null.
SharedOffer FirstUnseen(const std::vector<SharedOffer>& offers, bool (Bridge::Offer::*asksForIt)() const,
                        const Ids& seen) {
    const auto first = std::ranges::find_if(offers, [&](const SharedOffer& offer) {
        return (*offer->Data.*asksForIt)() && std::ranges::find(seen, offer->Id()) == seen.end();
    });
    return first == offers.end() ? nullptr : *first;
}

// False without an offer.
template <class Popup>
bool Show(PanelType type, const SharedOffer& offer, Ids& seen, const Callback<>& onClose) {
    if (!offer) return false;
    PanelsManager::Show(type, typename Popup::Config{{onClose}, offer});
    seen.push_back(offer->Id());
    return true;
}

class FlashOffersOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        if (!MayOffer()) return onOpen(false);
        Ids& seen = GameServices::LocalData()->SeenFlashOfferPopups;
        const SharedOffer offer =
            FirstUnseen(GameServices::Game()->PlayerOffers().FlashOffers.Get(), &Bridge::Offer::ShowPromoPopup, seen);
        onOpen(Show<FlashOfferPopup>(PanelType::FlashOfferPopup, offer, seen, onClose));
    }
};

class OfferInfoPopupOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        if (!MayOffer()) return onOpen(false);
        const Bridge::StaticGameSettings& settings = GameServices::Data()->StaticGameSettings;
        if (settings.Present() && !settings.OfferInfoPopupEnabled.Value) return onOpen(false);

        PlayerOffers& offers = GameServices::Game()->PlayerOffers();
        SharedOffer offer = GetOfferInfo(offers.GemOffers.Get());
        if (!offer) offer = GetOfferInfo(offers.SpecialOffers.Get());
        if (!offer) offer = GetOfferInfo(offers.FlashOffers.Get());
        onOpen(Show<OfferInfoPopup>(PanelType::OfferInfoPopup, offer, GameServices::LocalData()->SeenOfferInfoPopups,
                                    onClose));
    }

private:
    static SharedOffer GetOfferInfo(const std::vector<SharedOffer>& offers) {
        return FirstUnseen(offers, &Bridge::Offer::ShowInfoOfferPopup, GameServices::LocalData()->SeenOfferInfoPopups);
    }
};

const Registered<FlashOffersOpener> registeredFlash;
const Registered<OfferInfoPopupOpener> registeredInfo;

}  // namespace
}  // namespace Velmora
