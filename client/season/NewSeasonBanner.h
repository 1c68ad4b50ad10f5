#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"

namespace Velmora {

// Counts down to the season's end while the player's guild has no battle left. It switches its own object on and off.
class NewSeasonBanner : public Component {
public:
    void Setup();

protected:
    void OnEnable() override;

private:
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
};

}  // namespace Velmora
