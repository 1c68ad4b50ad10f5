#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// A backpack with which a tutorial shows where the new item went. A service while it is enabled, and hidden at first.
class HeroBackpackBehaviour : public Component {
public:
    void ChangeBackpackState(bool state) { _backpackSwitch->SetState(state); }

private:
    void OnEnable() override;
    void OnDisable() override;

    Ref<MultiSwitch> _backpackSwitch = Field("_backpackSwitch");
};

}  // namespace Velmora
