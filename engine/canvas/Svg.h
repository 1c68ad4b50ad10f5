#pragma once
#include "engine/base/Geometry.h"
#include "engine/canvas/Pixels.h"

#include <string>

namespace Engine {

// A drawing that can be turned into pixels at any size. Plain shapes and gradients only: no text, filters or masks.
// Give a gradient's ends in per cent (y2="100%") or in user space: the decoder takes y2="1" for one pixel.
class Svg {
public:
    // None unless the root element has a width and a height in pixels, or a view box.
    static std::optional<Svg> Parse(std::string_view text);

    Vector2 Size() const { return _size; }
    Pixels Rasterize(int width, int height) const;  // stretched to fill them

private:
    Vector2 _size;
    std::string _rest;  // of the text, after the root element's name and without its size
};

}  // namespace Engine
