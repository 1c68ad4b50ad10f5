#pragma once
#include "engine/canvas/Stroke.h"

namespace Engine {

// A picture made of strokes. It remembers them, and paints only where the next ones differ. What lies wholly behind
// something opaque is not painted at all.
class Surface {
public:
    Surface(int width, int height) : _width(width), _height(height), _data(std::size_t(width) * height) {}

    // From the back to the front, on a clear ground. Gives the areas that were painted anew.
    std::vector<PixelBox> Paint(std::vector<Stroke> strokes);

    int Width() const { return _width; }
    int Height() const { return _height; }
    const std::uint32_t* Data() const { return _data.data(); }  // as a Raster has them
    Raster ToRaster() const { return {_width, _height, _data}; }
    Pixels ToPixels() const { return ToRaster().ToPixels(); }

private:
    int _width, _height;
    std::vector<std::uint32_t> _data;
    std::vector<Stroke> _strokes;  // the last ones, from the front to the back
};

}  // namespace Engine
