#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
}  // namespace Tessane

namespace Velmora {

// On a way to the season's screens: a tier waits, or the players' ranking has not been looked at in this season.
class SeasonPanelBadge : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

}  // namespace Velmora
