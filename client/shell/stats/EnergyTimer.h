#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

// While energy renews: the time until the next point and until the limit, and the time of day of the last point.
class EnergyTimer : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<GenericTimerBehaviour> _timerToMax = Field("_timerToMax", Optional);
    Ref<GenericTimerBehaviour> _timerToNext = Field("_timerToNext");
    Ref<TextSetter> _lastRenew = Field("_lastRenew", Optional);
};

}  // namespace Velmora
