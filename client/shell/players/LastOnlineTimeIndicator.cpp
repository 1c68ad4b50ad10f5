#include "client/shell/players/LastOnlineTimeIndicator.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"

namespace Velmora {

static const Registered<LastOnlineTimeIndicator> registered;

void LastOnlineTimeIndicator::Setup(std::optional<std::int64_t> timestamp) {
    if (!timestamp) return _text->SetText("");
    _text->SetText([seen = *timestamp] {
        return TimeFormatter::TimeTillNow(seen, FindLocalization(), GameServices::GetCurrentTimestamp);
    });
    const std::int64_t age = GameServices::GetCurrentTimestamp() - *timestamp;
    _colorSwitch->SetState(std::ranges::lower_bound(_timeThresholds, age) - _timeThresholds.begin());
}

}  // namespace Velmora
