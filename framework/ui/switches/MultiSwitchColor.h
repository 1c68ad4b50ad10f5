#pragma once
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {

// Gives a graphic the colour of its state.
class MultiSwitchColor : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override;

    Ref<Graphic> _graphic = Field("_graphic", SameObject);
    std::vector<Color> _colors = Field("_colors");
};

}  // namespace Tessane
