/*
 * Maps progress over sorted thresholds to one number, whose whole part is the count of finished
 * segments, and shows its fraction. The base class animates that number and calls the SetupValue()
 * here for each value shown.
 */
#include "framework/ui/bars/DynamicProgressBarWithThresholds.h"

#include "engine/content/Registered.h"

#include <algorithm>

namespace Tessane {

static const Registered<DynamicProgressBarWithThresholds> registered;

void DynamicProgressBarWithThresholds::Setup(std::uint16_t currentIndex, std::uint16_t maxValue, std::int64_t target,
                                             std::vector<std::uint32_t> thresholds, bool animate, Callback<> onUpdate) {
    // The callback, thresholds and maximum are stored first, because SetupValue() uses them as
    // soon as a value is shown.
    _onUpdate = std::move(onUpdate);
    _thresholds = std::move(thresholds);
    std::ranges::sort(_thresholds);
    _maxValue = maxValue;
    if (_thresholds.empty()) return SetupValue(0, /*animate=*/false);

    const auto threshold = static_cast<float>(GetThreshold(currentIndex + 1));
    // With thresholds 100, 300 and 600, index 1 and target 150, this is 150 / 600 + 1 = 1.25,
    // shown as a quarter. A threshold of 0 counts as the maximum reached.
    const float value = threshold > 0 ? static_cast<float>(target) / threshold + currentIndex : _maxValue;
    SetupValue(std::min(value, _maxValue), animate);
}

std::uint32_t DynamicProgressBarWithThresholds::GetThreshold(int index) const {
    return _thresholds.empty() ? 0 : _thresholds[std::clamp(index, 0, static_cast<int>(_thresholds.size()) - 1)];
}

void DynamicProgressBarWithThresholds::SetupValue() {
    // A whole number has the fraction 0, so a finished bar would look empty without this case. The
    // tolerance absorbs float rounding.
    const bool isAtMax = !_thresholds.empty() && std::abs(CurrentValue - _maxValue) <= _maxValue * 1e-6f;
    ProgressBar::SetValue(_setBarToFullOnMaxValue && isAtMax ? 1 : std::fmod(CurrentValue, 1.0f));
    _onUpdate();
}

}  // namespace Tessane
