#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class Battle;
}  // namespace Bridge

// When a boss event begins or ends, and the way into it. Its template is Widgets/Season/BossEventSlot.
class SeasonPanelBossEventSlot : public Component {
public:
    void Setup(const Bridge::Battle* bossEvent, Callback<> onTimerEnded);
    void EnterBossEvent();

private:
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");  // 1: it has begun
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<TextSetter> _date = Field("_date");

    std::int64_t _battleId = 0;
};

}  // namespace Velmora
