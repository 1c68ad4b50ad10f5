/*
 * Presents the offer for the premium pass with its price, rewards and remaining time, and starts
 * the payment. Setup fetches the offer and draws everything from the model; Buy gives that same
 * offer to the store, whose answer arrives in OnPaymentStatus and closes the screen. The flag
 * _bought links these steps: it decides whether Close tells the caller through OnClose or leaves
 * that to OnBought.
 */
#include "client/season/pass/SeasonPassBuyPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ShowItems.h"
#include "client/shell/start/Localization.h"
#include "client/shop/offers/StorePrice.h"
#include "engine/content/Registered.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "services/store/Store.h"

namespace Velmora {

namespace {

const Registered<SeasonPassBuyPanel> registered{{"Buy", &SeasonPassBuyPanel::Buy},
                                                {"OnClickTooltip", &SeasonPassBuyPanel::OnClickTooltip}};
const Registered<SeasonPassBuyEnergyPanel> registeredForEnergy;

// Returns the amount of the first item of this kind and doesn't add up several, so it counts on a
// list that is already summed. Without such an item it gives 0.
template <class Kind>
std::uint64_t AmountOf(const ItemConfigs& items) {
    for (const auto& item : items)
        if (const Kind* found = item->As<Kind>()) return found->Amount;
    return 0;
}

}  // namespace

void SeasonPassBuyPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _config = config.As<Config>();
    // The panel may be opened again after a purchase, and a flag left set would keep Close from
    // calling OnClose.
    _bought = false;
    const auto offer = GameServices::Game()->PlayerOffers().GetSeasonPassOffer();
    // May be null, in which case Buy does nothing.
    _offer = offer;
    if (offer) offer->SendBiOfferClickMessage();
    _price->SetupProduct(offer ? offer->StoreProductId() : "");

    ShowRewards();
    const Bridge::Setup& setup = GameServices::Data()->Setup;
    _oldTime->SetText(setup.EnergyRenewIntervalSeconds.Value);
    _newTime->SetText(setup.EnergyRenewIntervalPassSeconds.Value);
    ShowSeason();
    _tooltip->SetState(0);
}

void SeasonPassBuyPanel::ShowRewards() {
    const Bridge::Root& data = *GameServices::Data();
    const int season = data.Season.No.Value;
    const ItemConfigs all = data.StaticSeasonPass.SumPremiumRewards(data.Player, season, /*onlyReached=*/false);
    const ItemConfigs reached = data.StaticSeasonPass.SumPremiumRewards(data.Player, season, /*onlyReached=*/true);
    if (_allRewards) ShowItems(*_allRewards, all);
    if (_rewardsToClaim) ShowItems(*_rewardsToClaim, reached);
    _hasRewardsToClaimSwitch->SetState(!reached.empty());

    // If the premium track holds 500 gems in all and 200 of them on reached tiers, the plain
    // screen shows 500 here and the energy variant 200.
    const ItemConfigs& summed = UseCanBeClaimedRewards() ? reached : all;
    _energy->SetText(AmountOf<EnergyItemConfig>(summed));
    _gems->SetText(AmountOf<GemItemConfig>(summed));
    _attackPoints->SetText(AmountOf<AttackPointsItemConfig>(summed));
}

void SeasonPassBuyPanel::ShowSeason() {
    const Bridge::Root& data = *GameServices::Data();
    const Bridge::Season& season = data.Season;
    const auto known = data.StaticSeasons.Find(season.No.Value);
    _seasonNumber->SetText(season.No.Present() ? std::to_string(season.No.Value) : "");
    _seasonName->SetText(Localization::ServerText(known ? known->Name.Value : ""));
    const std::int64_t end = season.EndTimestamp.Value;
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
    // Uses the same timestamp as the countdown, so the screen closes when the timer runs out.
    CloseAt(end);
}

// A cancelled payment has no answer, so nothing waits for one.
void SeasonPassBuyPanel::Buy() {
    const auto store = GameServices::TryGetService<Store>();
    // These checks come before _bought is set. If the flag were set for a payment that can't
    // start, closing the screen would no longer call OnClose.
    if (!_offer || !store || !store->GetProduct(_offer->StoreProductId())) return;
    _bought = true;
    SendBiClickMessage("Buy");
    store->Buy(_offer, Late([this] { OnPaymentStatus(); }));
}

void SeasonPassBuyPanel::OnPaymentStatus() {
    // Copied before closing, so that the call doesn't depend on what becomes of _config meanwhile.
    const Callback<> onBought = _config.OnBought;
    _bought = true;  // it may have been opened again in the meantime
    Close();
    onBought();
}

void SeasonPassBuyPanel::Close() {
    // When OnPaymentStatus finds the screen already closed, it returns from here and still calls
    // OnBought.
    if (IsClosed()) return;  // the payment goes on without the screen
    const Callback<> onClose = _config.OnClose;
    GamePanel::Close();
    // From the press of the buy button on, closing stays silent, and the caller hears only from
    // OnBought once a status arrives.
    if (_bought) return;
    SendBiClickMessage("Close");
    onClose();
}

// A state of 0 or below becomes 1, and one above becomes 0, so each click flips the tooltip.
void SeasonPassBuyPanel::OnClickTooltip() { _tooltip->SetState(_tooltip->State() <= 0); }

}  // namespace Velmora
