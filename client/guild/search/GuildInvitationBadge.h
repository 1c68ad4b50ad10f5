#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// On while an invitation waits that the search has not shown yet. Its template is Widgets/GuildInvitationBadge.
class GuildInvitationBadge : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

}  // namespace Velmora
