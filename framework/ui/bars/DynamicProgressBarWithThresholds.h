#pragma once
#include "framework/ui/bars/DynamicProgressBar.h"

namespace Tessane {

// Shows a row of segments, one after the other. The whole part of its value counts the finished ones, and the fraction
// is what the bar shows.
class DynamicProgressBarWithThresholds : public DynamicProgressBar {
public:
    // `currentIndex` segments are finished, and `target` is measured against the threshold after that index; the value
    // goes no further than `maxValue`. `onUpdate` follows each value shown. Without thresholds the bar is empty.
    void Setup(std::uint16_t currentIndex, std::uint16_t maxValue, std::int64_t target,
               std::vector<std::uint32_t> thresholds, bool animate, Callback<> onUpdate = {});

    float CurrentProgressValue() const { return CurrentValue; }
    std::uint32_t GetThreshold(int index) const;  // in ascending order; outside the list the nearest; 0 without any

    using DynamicProgressBar::SetupValue;

protected:
    void SetupValue() override;

private:
    bool _setBarToFullOnMaxValue = Field("_setBarToFullOnMaxValue", false);  // instead of an empty next segment
    std::vector<std::uint32_t> _thresholds;
    Callback<> _onUpdate;
    float _maxValue = 0;
};

}  // namespace Tessane
