#include "client/battle/boss/BossEventStreakBehaviour.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BossEventStreakBehaviour> registered;

static float ShareLeft(std::int64_t expiry) {
    const std::int64_t seconds = std::max<std::int64_t>(expiry - GameServices::GetCurrentTimestamp(), 0);
    return static_cast<float>(seconds) / (BossEventStreakBehaviour::STREAK_TIMER_MAX * 60);
}

void BossEventStreakBehaviour::Setup(std::int64_t battleId, Callback<> onExpired, bool animate) {
    const auto streak =
        GameServices::Data()->BossEventStreaks.GetBossEventStreak(battleId, GameServices::GetCurrentTimestamp());
    const std::int64_t expiry = streak ? streak->ExpiredTimestamp.Value : 0;
    const float multiplier = streak ? streak->Multiplier.Value : 0;
    _switch->SetState(streak != nullptr);

    _repeat.Stop();
    _fill.Stop();
    _timeBar->SetValue(ShareLeft(expiry));
    if (expiry > 0) {
        _timer->SetTimer(GameServices::GetCurrentTimestamp, expiry, std::move(onExpired));
        RunUntilDisabled(_repeat, DrainTimeBar(expiry));
    } else {
        _timer->StopAndHideTimer();
    }

    const float share = multiplier / STREAK_MAX_VALUE;
    if (animate && _startSound && _progressBar->CurrentValue != share) _startSound->Play();
    _progressBar->SetupValue(share, animate, {}, Late([this, animate] {
                                 if (animate && _endSound) _endSound->Play();
                             }));
    _value->SetText(multiplier, STREAK_MAX_VALUE);
    if (_animator->Object().IsActiveInHierarchy()) _animator->SetInteger("streak", static_cast<int>(multiplier));
}

Routine BossEventStreakBehaviour::DrainTimeBar(std::int64_t expiry) {
    for (;;) {
        co_await Seconds(1);
        const auto apply = [this, from = _timeBar->Value(), to = ShareLeft(expiry)](float way) {
            _timeBar->SetValue(from + (to - from) * way);
        };
        RunUntilDisabled(_fill, Tween(2, apply));
    }
}

}  // namespace Velmora
