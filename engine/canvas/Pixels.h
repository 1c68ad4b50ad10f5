// Pictures as plain data. Any thread may use all of this.
#pragma once
#include "engine/base/Geometry.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

namespace Engine {

struct Pixel {
    std::uint8_t R = 0, G = 0, B = 0, A = 0;  // the colour is not multiplied by alpha
    bool operator==(const Pixel&) const = default;
};

inline Pixel ToPixel(const Color& color) {
    const auto toByte = [](float share) {
        return static_cast<std::uint8_t>(share > 0 ? std::min(share, 1.0f) * 255 + 0.5f : 0);
    };
    return {toByte(color.R), toByte(color.G), toByte(color.B), toByte(color.A)};
}

struct Pixels {
    Pixels() = default;
    Pixels(int width, int height, Pixel fill = {})
        : Width(width), Height(height), Data(static_cast<std::size_t>(width) * height, fill) {}

    Pixel& At(int x, int y) { return Data[static_cast<std::size_t>(y) * Width + x]; }
    const Pixel& At(int x, int y) const { return Data[static_cast<std::size_t>(y) * Width + x]; }
    int BytesPerRow() const { return Width * static_cast<int>(sizeof(Pixel)); }
    bool operator==(const Pixels&) const = default;

    int Width = 0, Height = 0;
    std::vector<Pixel> Data;  // row by row, from the top left
};

std::optional<Pixels> DecodePixels(std::string_view bytes);             // of a PNG or JPEG file; none when it is broken
std::optional<Pixels> DecodePngPixels(std::string_view bytes);          // of a whole PNG, and of nothing else
bool SavePng(const Pixels& pixels, const std::filesystem::path& file);  // a failure is logged

}  // namespace Engine
