#pragma once
#include "client/battle/boss/BossEventRules.h"
#include "client/battle/boss/BossEventStreakBehaviour.h"
#include "engine/canvas/Image.h"
#include "framework/assets/BundleLoader.h"

namespace Velmora {

// On the root of an event's downloaded banner.
class BossEventBanner final : public Component {
public:
    void Setup(int battleState) { _battleStateSwitch->SetState(battleState); }

    Ref<Image> Background = Field("_background", Optional);

private:
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");
};

class BossEventBannerLoader final : public BundleLoader<BossEventEntry, BossEventBanner> {
    std::uint64_t GetFileId(const BossEventEntry& event) const override { return event->HomeBannerAssetId.Value; }
    void SetupBundle(const BossEventEntry&, BossEventBanner&) override {}
};

// The card of a boss event on the home screen.
class BossEventSlot final : public Component {
public:
    enum class BattleState { Upcoming, Ongoing, Finished };

    // An event that is only announced has no battle, and counts down to its start. With `timerEnd` 0 nothing is
    // counted.
    void Setup(const BossEventEntry& event, std::shared_ptr<const Bridge::Battle> battle, std::int64_t timerEnd,
               Callback<> onTimerEnded);
    void EnterBossEvent();
    void OpenRanking();

private:
    BattleState State() const;
    std::int64_t BattleId() const { return _battle ? _battle->Id : 0; }
    void OnBannerLoaded(BossEventBanner& banner);

    Ref<BossEventBannerLoader> _bannerLoader = Field("_bannerLoader");
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<BossEventStreakBehaviour> _streak = Field("_streak", Optional);
    Ref<TextSetter> _ranking = Field("_ranking", Optional);
    Ref<TextSetter> _date = Field("_date", Optional);
    std::optional<Material> _grayScaleMaterial = Field("_grayScaleMaterial").As<std::optional<Material>>();

    std::shared_ptr<const Bridge::Battle> _battle;
};

}  // namespace Velmora
