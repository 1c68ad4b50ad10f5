#pragma once
#include "engine/canvas/Raster.h"

namespace Engine {

// One thing to paint. Equal ones leave equal pixels.
struct Stroke {
    RasterRef Source;  // none: the colour alone
    Pixel Color;       // of a source only the alpha is changed
    // The place that is filled, in pixels, y downwards: its corner, and from there the ways along two of its sides.
    Vector2 Corner, Right, Down;
    PixelBox Bounds;  // no pixel outside is touched
    bool operator==(const Stroke&) const = default;
};

}  // namespace Engine
