/*
 * Narrows the inherited clip to its box's screen bounds, so nested clippers leave only their
 * overlap.
 */
#include "engine/canvas/Clipper.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Clipper> registered;

void Clipper::Affect(Visual& visual) const { visual.Clip = visual.Clip.Overlap(visual.ToScreen.Bounds(visual.Box)); }

}  // namespace Engine
