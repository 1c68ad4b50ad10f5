#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The chests that are open to the player now. It fills itself; its template is Widgets/Chests/List.
class Chests : public Component {
public:
    void UpdateChests();

protected:
    void OnEnable() override;

private:
    Ref<Slots> _slots = Field("_slots");
    Ref<MultiSwitch> _switch = Field("_switch");  // whether there is any
};

}  // namespace Velmora
