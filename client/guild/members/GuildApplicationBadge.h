#pragma once
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Counts the applications that a master or deputy has not seen, and optionally all that wait. Its templates are
// Widgets/GuildApplicationBadge and Widgets/GuildApplicationBadgeWithTotal.
class GuildApplicationBadge : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<Label> _counter = Field("_counter");
    Ref<MultiSwitch> _switchAll = Field("_switchAll", Optional);
    Ref<Label> _counterAll = Field("_counterAll", Optional);
};

}  // namespace Velmora
