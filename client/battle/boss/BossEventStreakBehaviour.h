#pragma once
#include "engine/motion/Animator.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/bars/DynamicProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The player's streak in a boss event: how long it is, and how long it lasts without another roll.
class BossEventStreakBehaviour final : public Component {
public:
    static constexpr float STREAK_MAX_VALUE = 20;
    static constexpr int STREAK_TIMER_MAX = 10;  // minutes

    void Setup(std::int64_t battleId, Callback<> onExpired, bool animate);

private:
    Routine DrainTimeBar(std::int64_t expiry);

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<TextSetter> _value = Field("_value");
    Ref<DynamicProgressBar> _progressBar = Field("_progressBar");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<ProgressBar> _timeBar = Field("_timeBar");
    Ref<Animator> _animator = Field("_animator");
    Ref<PlayAudio> _startSound = Field("_startSound", Optional), _endSound = Field("_endSound", Optional);

    Latest _repeat, _fill;
};

}  // namespace Velmora
