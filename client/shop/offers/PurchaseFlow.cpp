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

bool IsPlayerKnown() { return GameServices::Game() && GameServices::Data()->Player.Present(); }

void Close(const Ref<GamePanel>& popup) {
    if (popup && !popup->IsClosed()) popup->Close();
}

// These two tell the player why not.
template <class Goods>
bool IsActive(const Goods& goods, const Ref<GamePanel>& popup) {
    if (goods.IsActive(GameServices::GetCurrentTimestamp())) return true;
    ErrorNotifier::ShowAlert("I_OFFER_NOT_ACTIVE");
    Close(popup);
    return false;
}

bool IsOnSale(const SharedOffer& offer, const Ref<GamePanel>& popup) {
    if (!offer || !IsPlayerKnown() || !IsActive(*offer, popup)) return false;
    if (offer->CanBeBought()) return true;
    ErrorNotifier::ShowAlert("I_OFFER_LIMIT_REACHED");
    return false;
}

void ShowRewards(ItemConfigs rewards, const Ref<GamePanel>& popup) {
    const auto onClose = [popup] {
        Close(popup);
        GameServices::Rise(PurchaseRewardsClaimedEventData{.CanShowChainedOffer = true});
    };
    const ILocalization* localization = FindLocalization();
    PanelsManager::ShowWithoutFail(
        PanelType::RewardsPopup,
        RewardsPopup::Config{.Rewards = std::move(rewards),
                             .Label = localization ? localization->Translate("T_YOUR_PURCHASE") : "",
                             .OnClose = WithoutOwner(onClose)});
}

void Pay(const SharedOffer& offer, const Ref<GamePanel>& popup, Callback<bool> onVerdict) {
    const auto store = GameServices::TryGetService<Store>();
    if (!store) return;
    // The rewards as the player saw them: the server's answer may change the record.
    store->Buy(offer,
               WithoutOwner([popup, onVerdict, rewards = offer->GetRewards()](const PaymentStatusProvider& status) {
                   const bool isPaid = status.Result == PaymentTransactionResult::Ok;
                   if (isPaid) ShowRewards(rewards, popup);
                   onVerdict(isPaid);
               }));
}

}  // namespace

void BuyOffer(const SharedOffer& offer, const Component& button, const Ref<GamePanel>& popup) {
    if (!IsOnSale(offer, popup)) return;
    const auto onClaimed = [popup, start = button.Object().WorldPosition()](bool isAccepted) {
        if (!isAccepted) return;
        FlyIn::Now(start, {Stat::Gems});
        Close(popup);
    };
    const auto onVerdict = [](bool isPaid) {
        if (isPaid) GameServices::LocalData()->ShowGuildRecommendationPanel = true;
    };
    if (offer->IsFree())
        GameServices::Game()->ShopActions.BuyFreeOffer(offer->Id(), WithoutOwner(onClaimed));
    else
        Pay(offer, popup, onVerdict);
}

void BuyChainOffer(const SharedOffer& offer, const Ref<GamePanel>& popup) {
    if (!IsOnSale(offer, popup)) return;
    const auto onVerdict = [popup](bool isPaid) {
        if (!isPaid) Close(popup);
    };
    if (offer->IsFree())
        GameServices::Game()->ShopActions.BuyFreeOffer(offer->Id());
    else
        Pay(offer, popup, WithoutOwner(onVerdict));
}

void BuyEnergy(const SharedProduct& product, const Component& button, const Ref<GamePanel>& popup,
               const Ref<SoundEmitter>& sound) {
    if (!product || !product->Product || !IsPlayerKnown()) return;
    const std::int64_t price = product->Product->GemsPrice.Value;
    const auto& gems = GameServices::Data()->Player.Gems;
    if (gems.Present() && gems.Value < price) return ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
    if (!IsActive(*product, popup)) return;

    Services::Log().Info(fmt::format("buying energy {0} for: {1}", EnergyOf(product), price));
    const auto onFinish = [popup, sound, start = button.Object().WorldPosition()](Verdict verdict) {
        if (verdict.IsLost()) return;
        if (verdict && sound) sound->Play();
        if (verdict) FlyIn::Now(start, {Stat::Energy});
        Close(popup);
    };
    GameServices::Game()->ShopActions.BuyShopProduct(product->Id(), WithoutOwner(onFinish));
}

}  // namespace Velmora
