/*
 * Other code reaches the backpack through GameServices between OnEnable and OnDisable, and each
 * enabling sets its switch back to false.
 */
#include "client/hero/editor/HeroBackpackBehaviour.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<HeroBackpackBehaviour> registered;

void HeroBackpackBehaviour::OnEnable() {
    GameServices::AddService(this);
    ChangeBackpackState(false);
}

void HeroBackpackBehaviour::OnDisable() { GameServices::RemoveService(this); }

}  // namespace Velmora
