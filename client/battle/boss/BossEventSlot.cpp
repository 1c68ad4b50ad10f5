#include "client/battle/boss/BossEventSlot.h"

#include "client/battle/boss/BossEventPanel.h"
#include "client/battle/boss/BossEventRankingPanel.h"
#include "client/shell/DateText.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

namespace Velmora {

namespace {

constexpr float GreyAlpha = 20.0f / 255;

const Registered<BossEventBanner> registeredBanner;
const Registered<BossEventBannerLoader> registeredLoader;
const Registered<BossEventSlot> registered{{"EnterBossEvent", &BossEventSlot::EnterBossEvent},
                                           {"OpenRanking", &BossEventSlot::OpenRanking}};

}  // namespace

void BossEventSlot::Setup(const BossEventEntry& event, std::shared_ptr<const Bridge::Battle> battle,
                          std::int64_t timerEnd, Callback<> onTimerEnded) {
    _battle = std::move(battle);
    _battleStateSwitch->SetState(static_cast<int>(State()));
    _date->SetText([date = _battle ? _battle->EndTimestamp.Value : timerEnd] {
        return TimeAndDayText(date, GameServices::GetCurrentTimestamp());
    });

    if (event->HomeBannerAssetId.Value != 0)
        _bannerLoader->LoadBundleAsync(event, Late(&BossEventSlot::OnBannerLoaded));
    else
        _bannerLoader->Clear();

    _timer->SetTimer(GameServices::GetCurrentTimestamp, timerEnd, Late([this, onTimerEnded] {
                         _battleStateSwitch->SetState(static_cast<int>(State()));
                         onTimerEnded();
                     }));
    if (_streak) _streak->Setup(BattleId(), {}, /*animate=*/false);
    if (_ranking) {
        const int place = OwnBossPlace(*GameServices::Data(), BattleId());
        _ranking->Object().SetActive(place > 0);
        _ranking->SetText(place);
    }
}

BossEventSlot::BattleState BossEventSlot::State() const {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (!_battle || !_battle->Actions().HasBegun(now)) return BattleState::Upcoming;
    return _battle->Actions().HasEnded(now) ? BattleState::Finished : BattleState::Ongoing;
}

void BossEventSlot::OnBannerLoaded(BossEventBanner& banner) {
    banner.Setup(static_cast<int>(State()));
    if (!banner.Background || !_grayScaleMaterial) return;
    banner.Background->SetMaterial(_grayScaleMaterial);
    banner.Background->SetAlpha(GreyAlpha);
}

void BossEventSlot::EnterBossEvent() {
    if (BattleId() != 0) PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = BattleId()});
}

void BossEventSlot::OpenRanking() {
    if (BattleId() != 0)
        PanelsManager::Show(PanelType::BossEventRanking, BossEventRankingPanel::Config{.BossEventId = BattleId()});
}

}  // namespace Velmora
