/*
 * Gives the whole box as the screen bounds, which Display tests against the clip before listing.
 */
#include "engine/canvas/Graphic.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Graphic> registered{{"SetAlpha", &Graphic::SetAlpha}};

Rect Graphic::ScreenBounds(const Visual& visual) const { return visual.ToScreen.Bounds(visual.Box); }

}  // namespace Engine
