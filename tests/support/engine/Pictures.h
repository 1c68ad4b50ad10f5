// For tests of how things look.
#pragma once
#include "engine/base/Geometry.h"
#include "engine/canvas/Pixels.h"

#include <iosfwd>
#include <string>

namespace Engine {

// The scene as it is now, without stepping a frame. It is also saved as `name`.png beside the test program.
Pixels TakePicture(const std::string& name);
Pixel PixelAt(const Pixels& picture, Vector2 screenPoint);

void PrintTo(const Pixel& pixel, std::ostream* out);

}  // namespace Engine
