#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
class TextSetter;
}

namespace Velmora {

// Says how long ago a player was last seen, in a colour for that age.
class LastOnlineTimeIndicator : public Component {
public:
    void Setup(std::optional<std::int64_t> timestamp);  // in Unix seconds; none empties the text

private:
    Ref<TextSetter> _text = Field("_text");
    Ref<MultiSwitch> _colorSwitch = Field("_colorSwitch", Optional);       // has one state more than thresholds
    std::vector<std::int64_t> _timeThresholds = Field("_timeThresholds");  // ages in seconds, ascending
};

}  // namespace Velmora
