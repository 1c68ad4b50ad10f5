#include "engine/input/Slider.h"

#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

#include <cmath>

namespace Velmora {

// Turns the slider beside it, which has two positions, into a switch.
class SliderEx : public Component {
public:
    void OnSliderValueChanged(float value) { _onValueChangedSwitch->SetState(std::lrint(value)); }
    void ToggleValue() { _slider->SetNormalizedValue(_slider->NormalizedValue() == 0 ? 1 : 0); }

private:
    void OnWake() override { OnSliderValueChanged(_slider->Value()); }

    Ref<MultiSwitch> _onValueChangedSwitch = Field("_onValueChangedSwitch");
    Ref<Slider> _slider = Field("_slider", SameObject);
};

static const Registered<SliderEx> registered{{"OnSliderValueChanged", &SliderEx::OnSliderValueChanged},
                                             {"ToggleValue", &SliderEx::ToggleValue}};

}  // namespace Velmora
