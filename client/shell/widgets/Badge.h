#pragma once
#include "client/shell/GameServices.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

// A mark that is on while something waits for the player. It asks again at each of the events named, and is off without
// a game.
template <class... Events>
class Badge : public Component {
protected:
    void OnEnable() override {
        (Listen<Events>(&Badge::Refresh), ...);
        Refresh();
    }

private:
    virtual bool IsOn() const = 0;
    void Refresh() { _switch->SetState(GameServices::TryGetService<Gameplay>() && IsOn()); }

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

}  // namespace Velmora
