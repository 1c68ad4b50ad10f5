#include "client/shop/offers/PurchaseFlow.h"

#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/rewards/RewardsPopup.h"
#include "engine/sound/SoundEmitter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "services/store/Store.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

template <class Function>
LateCall<Function> WithoutOwner(Function function) {
    return {nullptr, std::move(function)};
}

void ClosePopup(const PurchaseFlow& flow) {
    if (flow.Popup && !flow.Popup->IsClosed()) flow.Popup->Close();
}

void RefuseAsNotActive(const PurchaseFlow& flow) {
    ErrorNotifier::ShowAlert("I_OFFER_NOT_ACTIVE");
    if (flow.Rules.ClosesWhenNotActive) ClosePopup(flow);
}

void ShowRewards(const PurchaseFlow& flow, ItemConfigs rewards) {
    const auto onClose = [flow] {
        ClosePopup(flow);
        GameServices::Rise(PurchaseRewardsClaimedEventData{.CanShowChainedOffer = true});
    };
    const ILocalization* localization = FindLocalization();
    PanelsManager::ShowWithoutFail(
        PanelType::RewardsPopup,
        RewardsPopup::Config{.Rewards = std::move(rewards),
                             .Label = localization ? localization->Translate("T_YOUR_PURCHASE") : "",
                             .OnClose = WithoutOwner(onClose)});
    if (flow.Rules.RecommendsGuild) GameServices::LocalData()->ShowGuildRecommendationPanel = true;
}

void BuyInStore(const PurchaseFlow& flow, const SharedOffer& offer) {
    const auto store = GameServices::TryGetService<Store>();
    if (!store) return;
    // The rewards as he saw them: the server's answer may change the record.
    store->Buy(offer, WithoutOwner([flow, rewards = offer->GetRewards()](const PaymentStatusProvider& status) {
                   if (status.Result == PaymentTransactionResult::Ok) return ShowRewards(flow, rewards);
                   if (flow.Rules.ClosesOnOtherAnswer) ClosePopup(flow);
               }));
}

void Claim(const PurchaseFlow& flow, const Logic::Offer& offer) {
    GameServices::Game()->ShopActions.BuyFreeOffer(offer.Id(), WithoutOwner([flow](bool isAccepted) {
                                                       if (!isAccepted || !flow.Rules.AwaitsFreeClaim) return;
                                                       FlyIn::Now(flow.Start, {Stat::Gems});
                                                       ClosePopup(flow);
                                                   }));
}

bool IsPlayerKnown() { return GameServices::Game() && GameServices::Data()->Player.Present(); }

}  // namespace

void PurchaseFlow::Buy(const SharedOffer& offer) const {
    if (!offer || !IsPlayerKnown()) return;
    if (Rules.SendsClick) offer->SendBiOfferClickMessage();
    if (!offer->IsActive(GameServices::GetCurrentTimestamp())) return RefuseAsNotActive(*this);
    if (!offer->CanBeBought()) return ErrorNotifier::ShowAlert("I_OFFER_LIMIT_REACHED");

    if (offer->IsFree()) return Claim(*this, *offer);
    if (Rules.SellsForMoney) BuyInStore(*this, offer);
}

void PurchaseFlow::Buy(const SharedProduct& product) const {
    if (!product || !product->Product || !IsPlayerKnown()) return;
    if (Rules.SendsClick) product->SendBiOfferClickMessage();
    const std::int64_t price = product->Product->GemsPrice.Value;
    const auto& gems = GameServices::Data()->Player.Gems;
    if (gems.Present() && gems.Value < price) return ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
    if (!product->IsActive(GameServices::GetCurrentTimestamp())) return RefuseAsNotActive(*this);

    Services::Log().Info(fmt::format("buying energy {0} for: {1}", EnergyOf(product), price));
    const auto onFinish = [flow = *this](bool isAccepted) {
        if (isAccepted && flow.Sound) flow.Sound->Play();
        if (isAccepted) FlyIn::Now(flow.Start, {Stat::Energy});
        if (isAccepted || flow.Rules.ClosesOnOtherAnswer) ClosePopup(flow);
    };
    GameServices::Game()->ShopActions.BuyShopProduct(product->Id(), WithoutOwner(onFinish));
}

}  // namespace Velmora
