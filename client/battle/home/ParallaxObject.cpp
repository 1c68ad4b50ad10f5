#include "client/battle/home/ParallaxObject.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<ParallaxObject> registered;

}  // namespace Velmora
