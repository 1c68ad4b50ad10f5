#pragma once
#include "engine/canvas/Raster.h"

#include <string>

namespace Engine {

// A drawing that can be turned into pixels at any size.
// - An element with an `opacity` is first painted on a sheet of its own, as large as the whole. So a large drawing is
//   quicker with fill-opacity and stroke-opacity.
// - A gradient whose ends are in per cent comes out flat on a turned shape. There, give them in the shape's own units:
//   gradientUnits="userSpaceOnUse".
class Svg {
public:
    // None unless the root element has a width and a height, or a view box.
    static std::optional<Svg> Parse(std::string_view text);

    Vector2 Size() const { return _size; }
    Raster Rasterize(int width, int height) const;  // stretched to fill them

private:
    Vector2 _size;
    std::string _text;  // read anew for each size, since two threads may not share what the library makes of it
};

}  // namespace Engine
