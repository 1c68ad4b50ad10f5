#include "client/battle/results/BattleSummaryPanel.h"

#include "client/battle/results/BattleSummaryChampionAndTankInfo.h"
#include "client/battle/results/BattleSummaryDetails.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

static const Registered<BattleSummaryPanel> registered{{"Claim", &BattleSummaryPanel::Claim},
                                                       {"ShowTooltip", &BattleSummaryPanel::ShowTooltip},
                                                       {"CloseTooltip", &BattleSummaryPanel::CloseTooltip}};

namespace {

void ShowItem(ItemBase& view, const ItemConfig& item) {
    view.Setup(&item);
    view.Object().SetActive(true);
}

}  // namespace

void BattleSummaryPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _giftId = config.As<Config>().GiftId;
    const Bridge::Root& data = *GameServices::Data();
    static const Bridge::Gift gone{};
    const auto known = data.Gifts.Get(_giftId);
    const Bridge::Gift& gift = known ? *known : gone;

    const BattleSides sides = SidesOf(&gift, data.Player.GuildId.Value);
    _info->Setup(gift, sides);
    _details->Setup(known.get());
    ShowHeader(gift);
    _guilds->Setup(sides);
    _isWinSwitch->SetState(sides.IsWon());
    ShowTotals(gift);
    CloseTooltip();
}

void BattleSummaryPanel::ShowHeader(const Bridge::Gift& gift) {
    if (gift.Layout.Value != Bridge::Gift::Group::BattleTournament) {
        _skirmishNumber->Setup("T_SKIRMISH_NUMBER");
        _skirmishNumber->SetText(gift.SeasonDay.Value, Bridge::LeaguePreview::UsualDays);
        return;
    }
    _skirmishNumber->Setup(BattleBannerTag(gift.BattleTournamentType(), gift.Stage));
    _skirmishNumber->SetText();
}

void BattleSummaryPanel::ShowTotals(const Bridge::Gift& gift) {
    _gemItem->Object().SetActive(false);
    _xpItem->Object().SetActive(false);
    _energyItem->Object().SetActive(false);
    _seasonPointsItem->SetState(false);

    for (const auto& [type, amount] : gift.Amounts()) {
        if (amount < 1) continue;
        if (type == GiftType::Energy) ShowItem(*_energyItem, EnergyItemConfig(amount));
        if (type == GiftType::Xp) ShowItem(*_xpItem, XpItemConfig(amount));
        if (type == GiftType::SeasonPassPoints) {
            _seasonPointsItem->SetState(true);
            _seasonPointsAmount->SetText(amount);
        }
    }
}

void BattleSummaryPanel::Claim() {
    if (_giftId <= 0) return;
    const auto onSuccess = [this, start = Object().WorldPosition()] {
        FlyIn::Now(start);
        Close();
    };
    if (!GameServices::Game()->GuildActions.CollectGift(_giftId, Late(onSuccess))) Close();
}

void BattleSummaryPanel::SetTooltip(bool isShown) {
    _tooltipSwitch->SetState(isShown);
    _closeTooltipButtonSwitch->SetState(isShown);
}

}  // namespace Velmora
