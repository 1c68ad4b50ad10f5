/*
 * Draws a turned, sheared or scaled source by going over the target's pixels and working out where
 * each one lies in the source. The inverse of the stroke's two edges gives that place; it is
 * brought to fixed point once, after which the loops only add steps. Each pixel that hits the
 * source blends the four source pixels around its place, and neighbours outside the source count
 * as clear, which softens the edges. Pixels that miss it are left at zero.
 */
#include "engine/canvas/Turned.h"

#include <cstring>

namespace Engine {

namespace {

// The four parts of two neighbouring pixels, with room to multiply them.
using Parts = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(8)));

Parts PartsOf(const std::uint32_t* pixels) {
    Bytes bytes;
    std::memcpy(&bytes, pixels, sizeof bytes);
    return __builtin_convertvector(bytes, Parts);
}

bool AreClear(const std::uint32_t* pixels) { return (pixels[0] | pixels[1]) == 0; }

// Shares are of 256, to the right and downwards.
std::uint32_t Mixed(const std::uint32_t* upper, const std::uint32_t* lower, std::uint16_t right, std::uint16_t down) {
    // The shares on each axis add up to 256, so a weighted sum is at most 255 * 256 = 65280 and
    // still fits the 16 bits of a part.
    const std::uint16_t left = 256 - right, up = 256 - down;
    Parts mixed = (PartsOf(upper) * up + PartsOf(lower) * down) >> 8;
    mixed *= Parts{left, left, left, left, right, right, right, right};
    // The shuffle swaps the two pixels, so each half now holds left plus right; the first half is
    // then copied out as the result.
    mixed = (mixed + __builtin_shufflevector(mixed, mixed, 4, 5, 6, 7, 0, 1, 2, 3)) >> 8;
    const Bytes bytes = __builtin_convertvector(mixed, Bytes);
    std::uint32_t pixel;
    std::memcpy(&pixel, &bytes, sizeof pixel);
    return pixel;
}

// A place in the source, in parts of a pixel: whole numbers add up alike wherever a part of the picture begins.
struct Place {
    std::int64_t X = 0, Y = 0;
};
constexpr int Fraction = 32;  // bits
// Start, way right and way down each stay below a quarter of this, 2^28. Their sum is then below
// 2^30, or 2^62 with the fraction bits, and fits 64 bits as long as the area lies within the
// bounds.
constexpr double Farthest = 1 << 30;

}  // namespace

std::vector<std::uint32_t> Turned(const Stroke& stroke, const PixelBox& area) {
    std::vector<std::uint32_t> result(static_cast<std::size_t>(area.Width()) * area.Height());
    const Raster& source = *stroke.Source;
    // Zero when the two edges are parallel. The divisions then give infinity or NaN, and the
    // negated comparison below turns away both.
    const double surface = double{stroke.Right.X} * stroke.Down.Y - double{stroke.Right.Y} * stroke.Down.X;
    // Solves point = a * Right + b * Down and scales a and b to the source. With Right (0, 10),
    // Down (-10, 0) and a width of 20, the surface is 100, and the point (-5, 5) has a = 50 / 100,
    // so its X is 10.
    const auto toSource = [&](double x, double y) {
        const double placeX = (x * stroke.Down.Y - y * stroke.Down.X) / surface * source.Width;
        const double placeY = (y * stroke.Right.X - x * stroke.Right.Y) / surface * source.Height;
        return std::pair(placeX, placeY);
    };
    const PixelBox& bounds = stroke.Bounds;
    const auto [startX, startY] = toSource(bounds.Left + 0.5 - stroke.Corner.X, bounds.Top + 0.5 - stroke.Corner.Y);
    const auto right = toSource(1, 0), down = toSource(0, 1);
    // Squeezed to a line, nothing of it is seen.
    for (const double way : {startX, startY, right.first * bounds.Width(), right.second * bounds.Width(),
                             down.first * bounds.Height(), down.second * bounds.Height()})
        if (!(std::abs(way) < Farthest / 4)) return result;

    const auto toWhole = [](std::pair<double, double> place) {
        return Place{std::llround(std::ldexp(place.first, Fraction)), std::llround(std::ldexp(place.second, Fraction))};
    };
    // Source pixels have their centres at halves. Without that half, the whole part names the
    // upper left of the four neighbours: 3.75 becomes 3.25, which is pixel 3 with a quarter of
    // pixel 4.
    const Place start = toWhole({startX - 0.5, startY - 0.5}), stepRight = toWhole(right), stepDown = toWhole(down);
    const auto pixelAt = [&](int x, int y) {
        const bool isInside = x >= 0 && y >= 0 && x < source.Width && y < source.Height;
        return isInside ? source.Data[static_cast<std::size_t>(y) * source.Width + x] : 0;
    };
    std::uint32_t* pixel = result.data();
    for (int row = area.Top - bounds.Top; row < area.Bottom - bounds.Top; ++row) {
        const int column = area.Left - bounds.Left;
        Place at{start.X + row * stepDown.X + column * stepRight.X, start.Y + row * stepDown.Y + column * stepRight.Y};
        for (int left = area.Width(); left > 0; --left, ++pixel, at.X += stepRight.X, at.Y += stepRight.Y) {
            // The shift rounds down where a cast of a fraction would round towards zero: -0.25
            // gives -1, with a share of 192 for column 0.
            const int x = static_cast<int>(at.X >> Fraction), y = static_cast<int>(at.Y >> Fraction);
            if (x < -1 || y < -1 || x >= source.Width || y >= source.Height) continue;
            const auto shareX = static_cast<std::uint16_t>(at.X >> (Fraction - 8) & 255);
            const auto shareY = static_cast<std::uint16_t>(at.Y >> (Fraction - 8) & 255);
            if (x >= 0 && y >= 0 && x < source.Width - 1 && y < source.Height - 1) {
                const std::uint32_t* upper = &source.Data[static_cast<std::size_t>(y) * source.Width + x];
                // The result is already zero here, so blending four clear pixels can be left out.
                if (AreClear(upper) && AreClear(upper + source.Width)) continue;
                *pixel = Mixed(upper, upper + source.Width, shareX, shareY);
            } else {
                const std::uint32_t upper[]{pixelAt(x, y), pixelAt(x + 1, y)};
                const std::uint32_t lower[]{pixelAt(x, y + 1), pixelAt(x + 1, y + 1)};
                *pixel = Mixed(upper, lower, shareX, shareY);
            }
        }
    }
    return result;
}

}  // namespace Engine
