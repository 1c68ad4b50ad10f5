#include "engine/canvas/Graphic.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Graphic> registered{{"SetAlpha", &Graphic::SetAlpha}};

}  // namespace Engine
