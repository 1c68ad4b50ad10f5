#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class MultiSwitch;

// Keeps the pointer from all that a tutorial has not lifted above it. State 1 of its switch blocks, state 0 does not.
class TutorialBlocker : public Component {
public:
    void ChangeActive(bool active);
    void ChangeDark(bool dark);  // shows that what lies below takes no taps

private:
    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<MultiSwitch> _darkSwitch = Field("_darkSwitch", Optional);
};

}  // namespace Tessane
