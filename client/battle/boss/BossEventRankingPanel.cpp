#include "client/battle/boss/BossEventRankingPanel.h"

#include "client/battle/boss/BossEventPanel.h"
#include "client/battle/boss/BossEventRankingSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<BossEventRankingPanel> registered{{"EnterBattle", &BossEventRankingPanel::EnterBattle}};

void BossEventRankingPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _battleId = config.As<Config>().BossEventId;
    if (_battleId > 0) GameServices::Game()->BattleActions.GetBattle(_battleId, /*addObserver=*/false);
    GameServices::Game()->PlayerActions.GetBossEventPlayersProfile(_battleId);
    Redraw();
}

void BossEventRankingPanel::OnEnable() {
    GamePanel::OnEnable();
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BossEventRankingPanel::Redraw)); });
}

void BossEventRankingPanel::Redraw() {
    const Bridge::Root& data = *GameServices::Data();
    const auto battle = data.BattleLog.GetBattle(_battleId);
    const BossEventEntry event = BossEventOf(data, _battleId);
    _isOpenSwitch->SetState(battle && !battle->Actions().HasEnded(GameServices::GetCurrentTimestamp()));
    _timer->SetTimer(GameServices::GetCurrentTimestamp, battle ? battle->EndTimestamp.Value : 0,
                     Late([this] { _isOpenSwitch->SetState(false); }));
    _banner->LoadAssetAsync(event->RankingBannerAssetId.Value);
    _name->Setup(event->NameTag.Value);
    _name->SetText();

    const FighterList fighters = RankBossFighters(data, _battleId);
    const Callback<int> onRewardsShown = Late(&BossEventRankingPanel::DisableRewardsTooltip);
    _slots->RebuildSlots(static_cast<int>(fighters.size()), [&](BossEventRankingSlot& slot, int index) {
        slot.Setup(*event, index + 1, *fighters[index], onRewardsShown);
    });
}

void BossEventRankingPanel::EnterBattle() {
    PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = _battleId});
}

void BossEventRankingPanel::DisableRewardsTooltip(int slotNo) {
    for (const auto& slot : _slots->Object().GetAll<BossEventRankingSlot>()) slot->DisableRewardsTooltip(slotNo);
}

}  // namespace Velmora
