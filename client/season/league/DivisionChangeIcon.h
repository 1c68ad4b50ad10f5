#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
}  // namespace Tessane

namespace Velmora {

// Whether a place leads up or down at the end of the season.
class DivisionChangeIcon : public Component {
public:
    void Setup(int division, int place);

private:
    Ref<MultiSwitch> _switch = Field("_switch", SameObject);  // by DivisionChange
};

}  // namespace Velmora
