// The framework's graphics. They add nothing to the engine's, but switches and tools can tell them apart.
#pragma once
#include "engine/canvas/Image.h"

namespace Tessane {

class TessaneImage : public Image {};

class SingleColorImage : public TessaneImage {};

// Draws nothing: an unseen area that catches the pointer.
class EmptyGraphic : public Graphic {};

}  // namespace Tessane
