#include "client/battle/roll/BattlePlayButton.h"

#include "client/battle/line/LineState.h"
#include "client/battle/roll/EnergyOfferRules.h"
#include "client/battle/roll/RollMultiplier.h"
#include "client/battle/roll/RollRules.h"
#include "client/season/pass/SeasonPassBuyPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shop/ShopPanel.h"
#include "client/shop/offers/EnergyBattleOffer.h"
#include "engine/content/Registered.h"
#include "engine/input/Dropdown.h"
#include "framework/core/DevTools.h"
#include "framework/core/device/DeviceInfo.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using GameServices::Data;

const Registered<BattlePlayButton> registered;

void ShowOfferPopup(const std::shared_ptr<const ShopProduct>& offer) {
    if (offer->Product->IsPromo.Value)
        return PanelsManager::Show(PanelType::EnergyBattleOffer, EnergyBattleOffer::Config{.Product = offer});
    // The server has promoted a plain product, which the shop sells.
    ErrorNotifier::ShowAlert("I_NOT_ENOUGH_ENERGY");
    if (GameServices::Game()->PlayerOffers().GetShopSpecialOffers(/*includeFeatured=*/false).empty())
        PanelsManager::Show(PanelType::Shop, ShopPanelScrollToEnergyConfig{});
    else
        PanelsManager::Show(PanelType::Shop, ShopPanelScrollToSpecialsConfig{});
}

}  // namespace

void BattlePlayButton::OnWake() {
    std::vector<std::string> symbols;
    for (int value = 0; value <= static_cast<int>(RollSlotType::Gift); ++value)
        symbols.push_back(NameOf(static_cast<RollSlotType>(value)));
    _forcedMove->SetOptions(std::move(symbols));
}

void BattlePlayButton::OnEnable() {
    PlayButton::OnEnable();
    _waitingForEnergyOffer = false;
    Listen<ShopPromotionsChangedEventData>(&BattlePlayButton::OnShopPromotionsChanged);

    const auto local = GameServices::LocalData();
    ShowForcedMove(local && local->BattleUtilsEnabled.Get());
    if (DevTools::Enabled)
        Listen<BattleUtilsEnabledEventData>(
            [this](const BattleUtilsEnabledEventData& utils) { ShowForcedMove(utils.Enabled); });
}

void BattlePlayButton::ShowForcedMove(bool areUtilsEnabled) {
    _forcedMove->Object().SetActive(DeviceInfo::RunsInEditor || (DevTools::Enabled && areUtilsEnabled));
}

RollSlotType BattlePlayButton::ForcedMove() const {
    return DevTools::Enabled ? static_cast<RollSlotType>(_forcedMove->SelectedIndex()) : RollSlotType::None;
}

// ---- Rolling

bool BattlePlayButton::Run() {
    if (!IsFree()) {
        Services::Log().Info("canRun == false");
        return false;
    }
    if (!LineNo || !BattleId) {
        Services::Log().Warning("not battle data to roll");
        return false;
    }
    DiceRoll roll{.BattleId = *BattleId,
                  .Line = *LineNo,
                  .Multiplier = Multiplier().GetMultiplier(),
                  .IsAuto = IsAutoMode(),
                  .ForcedMove = ForcedMove()};
    if (PlayerEnergy() < roll.Multiplier) {
        if (!ShowEnergyOffer() && HasLineTimeLeft()) {
            _waitingForEnergyOffer = roll.ForEnergyOffer = true;
            Roll(roll, {}, {});  // without callbacks: it spins no dice, and must not stop those of a later roll
        }
        SetAutoMode(false);
        return false;
    }
    if (!HasLineTimeLeft()) {
        SetAutoMode(false);
        return false;
    }
    _waitingForEnergyOffer = false;
    // A server that counts less energy than the client accepts the roll, but sends no move: the dice would spin for
    // good.
    const auto onAccepted = [this, former = Data()->BattleMove.UpdateNumber()] {
        if (Data()->BattleMove.UpdateNumber() == former) OnRollError();
    };
    const bool isSent = Roll(roll, LateUntilDisabled(onAccepted), LateUntilDisabled([this] { OnRollError(); }));
    if (isSent) OnRollSent();
    return isSent;
}

bool BattlePlayButton::HasLineTimeLeft() const {
    const auto battle = Data()->BattleLog.GetBattle(*BattleId);
    if (!battle) Services::Log().Warning(fmt::format("battle is null, battle id: {}", *BattleId));
    return HasTimeLeft(LineStateOf(battle.get(), *LineNo, GameServices::GetCurrentTimestamp()));
}

bool BattlePlayButton::Roll(const DiceRoll& roll, Callback<> onSuccess, Callback<> onError) {
    const auto game = GameServices::Game();
    return game && game->BattleActions.BattleRollDices(roll, onSuccess, onError);
}

// ---- Without energy

void BattlePlayButton::OnShopPromotionsChanged() {
    if (std::exchange(_waitingForEnergyOffer, false)) ShowEnergyOffer();
}

bool BattlePlayButton::ShowEnergyOffer() {
    const auto game = GameServices::Game();
    if (!Object().IsActive() || !game) return false;
    LocalDataManager& local = *GameServices::LocalData();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (ShouldShowRateUsPopup(*Data(), local, BattleId, now)) {
        PanelsManager::Show(PanelType::RateUsPopup);
        return true;
    }

    const auto offer = game->PlayerOffers().EnergyOffers.GetPromoOffer();
    if (!offer) return false;
    for (const PanelType type : {PanelType::SeasonPassBuyEnergyPanel, PanelType::EnergyBattleOffer, PanelType::Shop})
        if (PanelsManager::GetShowedPanel(type)) return true;

    const int reachedTiers = game->PlayerSeasonPass().GetReachedPremiumTiersWithEnergyCount();
    if (!ShouldShowSeasonPassPopup(*Data(), local, *offer, reachedTiers, now)) {
        ShowOfferPopup(offer);
        return true;
    }
    const auto onClose = [offer] {
        if (Data()->StaticGameSettings.ShowOfferPopupAfterSeasonPass.Value) ShowOfferPopup(offer);
    };
    PanelsManager::Show(
        PanelType::SeasonPassBuyEnergyPanel,
        SeasonPassBuyPanel::Config{.OnClose = Late(onClose),
                                   .OnBought = Late([] { PanelsManager::Show(PanelType::SeasonPassPanel); })});
    NoteSeasonPassPopupShown(*Data(), local, now);
    return true;
}

}  // namespace Velmora
