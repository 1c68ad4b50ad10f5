#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/canvas/Surface.h"

#include <map>

namespace Engine {

// What is made of a raster before it is painted: quickly done, and the same on every size.
struct Variation {
    std::uint32_t Tint = 0xFFFFFF;  // 0xRRGGBB; multiplies the colour
    // A frame: `Middle` of the raster is stretched over `MiddleTo` of a larger or smaller one. Otherwise all are empty.
    PixelBox Middle{}, MiddleTo{}, All{};
    auto operator<=>(const Variation&) const = default;
};

// The pictures as they are painted. A drawing gets a raster for each size that it is shown at, pixels get one for each
// halving. Rasters go with their picture, and those longest unused go when all together take too much memory.
class RasterCache {
public:
    explicit RasterCache(std::size_t byteLimit = 128 << 20) : _byteLimit(byteLimit) {}

    // For showing `sprite` on that many pixels. Rasterising a drawing in each frame while it grows or shrinks would be
    // too slow. If `mayStretch`, one of a similar size stands in until the same size is asked for in two frames
    // running.
    RasterRef Get(const Sprite& sprite, int width, int height, bool mayStretch);
    RasterRef Get(const RasterRef& raster, const Variation& variation);
    void Paint(const Sprite& target, std::vector<Stroke> strokes);  // the target looks like this from now on

    // Keeps a picture alive for FramesKept frames after the last call for it.
    static constexpr int FramesKept = 120;
    void Keep(const Sprite& sprite) { _keptSince[sprite] = _frame; }
    void LetGoOf(const Sprite& sprite) { _keptSince.erase(sprite); }

    void EndFrame();
    std::size_t Bytes() const;  // without the variations, of which only those in sight are kept

private:
    struct Size {
        int Width = 0, Height = 0;
        std::int64_t FirstFrame = 0, LastFrame = 0;  // in which it was asked for
        RasterRef Made;                              // null: another one has stood in
        std::size_t Bytes() const { return Made ? sizeof(std::uint32_t) * Width * Height : 0; }
    };
    struct Entry {
        std::weak_ptr<const Picture> Source;
        std::vector<Size> Sizes{};
        std::optional<Surface> Painted{};
        RasterRef PaintedRaster{};
    };
    struct Varied {
        RasterRef Made;
        std::int64_t LastFrame = 0;
    };

    Entry& EntryOf(const Sprite& sprite);
    void DropLongestUnused();

    std::size_t _byteLimit;
    std::int64_t _frame = 0;
    std::unordered_map<const Picture*, Entry> _entries;
    std::unordered_map<Sprite, std::int64_t> _keptSince;
    std::map<std::pair<RasterRef, Variation>, Varied> _variations;
};

}  // namespace Engine
