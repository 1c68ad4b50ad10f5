#include "engine/canvas/Raster.h"

namespace Engine {

namespace {

std::vector<std::uint32_t> Multiplied(const Pixels& pixels) {
    std::vector<std::uint32_t> data(pixels.Data.size());
    std::ranges::transform(pixels.Data, data.begin(), [](const Pixel& pixel) {
        const auto part = [&](std::uint8_t colour) { return (colour * pixel.A + 127u) / 255; };
        return std::uint32_t{pixel.A} << 24 | part(pixel.R) << 16 | part(pixel.G) << 8 | part(pixel.B);
    });
    return data;
}

// Grows from the middle, by a pixel on all sides.
PixelBox FindOpaque(const Raster& raster) {
    const auto isOpaque = [&](int x, int y) { return raster.Data[std::size_t(y) * raster.Width + x] >> 24 == 255; };
    PixelBox opaque;
    for (int rim = (std::min(raster.Width, raster.Height) - 1) / 2; rim >= 0; --rim) {
        const PixelBox box{rim, rim, raster.Width - rim, raster.Height - rim};
        for (int x = box.Left; x < box.Right; ++x)
            if (!isOpaque(x, box.Top) || !isOpaque(x, box.Bottom - 1)) return opaque;
        for (int y = box.Top; y < box.Bottom; ++y)
            if (!isOpaque(box.Left, y) || !isOpaque(box.Right - 1, y)) return opaque;
        opaque = box;
    }
    return opaque;
}

}  // namespace

Raster::Raster(int width, int height, std::vector<std::uint32_t> data)
    : Width(width), Height(height), Data(std::move(data)), Opaque(FindOpaque(*this)) {}

Raster::Raster(const Pixels& pixels) : Raster(pixels.Width, pixels.Height, Multiplied(pixels)) {}

Pixels Raster::ToPixels() const {
    Pixels pixels(Width, Height);
    std::ranges::transform(Data, pixels.Data.begin(), [](std::uint32_t pixel) {
        const std::uint32_t alpha = pixel >> 24;
        const auto part = [&](int shift) {
            const std::uint32_t colour = pixel >> shift & 255;
            return std::uint8_t(alpha == 0 || alpha == 255 ? colour : std::min(colour * 255 / alpha, 255u));
        };
        return Pixel{part(16), part(8), part(0), std::uint8_t(alpha)};
    });
    return pixels;
}

}  // namespace Engine
