#pragma once
#include "engine/canvas/Raster.h"

namespace Engine {

// One thing to paint. Equal ones leave equal pixels.
struct Stroke {
    RasterRef Source;  // none: the colour alone
    Pixel Color;       // of a source only the alpha is changed
    Matrix Place;      // in pixels, y downwards, of the square between (0, 0) and (1, 1), which is filled
    PixelBox Bounds;   // no pixel outside is touched
    bool operator==(const Stroke&) const = default;
};

}  // namespace Engine
