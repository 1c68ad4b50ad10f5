#pragma once
#include "engine/canvas/Pixels.h"

#include <memory>

namespace Engine {

// Whole pixels, counted from the upper left corner. The last row and column lie outside.
struct PixelBox {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;

    int Width() const { return Right - Left; }
    int Height() const { return Bottom - Top; }
    bool IsEmpty() const { return Left >= Right || Top >= Bottom; }
    PixelBox Moved(int right, int down) const { return {Left + right, Top + down, Right + right, Bottom + down}; }
    PixelBox Overlap(const PixelBox& o) const {
        return {std::max(Left, o.Left), std::max(Top, o.Top), std::min(Right, o.Right), std::min(Bottom, o.Bottom)};
    }
    auto operator<=>(const PixelBox&) const = default;
};

// A picture in the form in which it is painted.
struct Raster {
    Raster(int width, int height, std::vector<std::uint32_t> data);
    explicit Raster(const Pixels& pixels);
    Pixels ToPixels() const;

    int Width, Height;
    std::vector<std::uint32_t> Data;  // row by row: 0xAARRGGBB, with the colour multiplied by alpha
    PixelBox Opaque;                  // a large part about the middle that nothing shows through
};

using RasterRef = std::shared_ptr<const Raster>;  // it never changes, so comparing pointers is enough

}  // namespace Engine
