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

// Shows the first offer that asks for this popup and has not had it. False when there is none.
template <class Popup>
bool ShowFirst(PanelType type, const std::vector<SharedOffer>& offers, bool (Bridge::Offer::*asksForIt)() const,
               Ids& seen, const Callback<>& onClose) {
    const auto first = std::ranges::find_if(offers, [&](const SharedOffer& offer) {
        return (*offer->Data.*asksForIt)() && std::ranges::find(seen, offer->Id()) == seen.end();
    });
    if (first == offers.end()) return false;
    PanelsManager::Show(type, typename Popup::Config{{onClose}, *first});
    seen.push_back((*first)->Id());
    return true;
}

class FlashOffersOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        onOpen(MayOffer() && ShowFirst<FlashOfferPopup>(PanelType::FlashOfferPopup,
                                                        GameServices::Game()->PlayerOffers().FlashOffers.Get(),
                                                        &Bridge::Offer::ShowPromoPopup,
                                                        GameServices::LocalData()->SeenFlashOfferPopups, onClose));
    }
};

class OfferInfoPopupOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        if (!MayOffer()) return onOpen(false);
        const Bridge::StaticGameSettings& settings = GameServices::Data()->StaticGameSettings;
        if (settings.Present() && !settings.OfferInfoPopupEnabled.Value) return onOpen(false);

        const auto show = [&](const std::vector<SharedOffer>& offers) {
            return ShowFirst<OfferInfoPopup>(PanelType::OfferInfoPopup, offers, &Bridge::Offer::ShowInfoOfferPopup,
                                             GameServices::LocalData()->SeenOfferInfoPopups, onClose);
        };
        PlayerOffers& offers = GameServices::Game()->PlayerOffers();
        onOpen(show(offers.GemOffers.Get()) || show(offers.SpecialOffers.Get()) || show(offers.FlashOffers.Get()));
    }
};

const Registered<FlashOffersOpener> registeredFlash;
const Registered<OfferInfoPopupOpener> registeredInfo;

}  // namespace
}  // namespace Velmora
