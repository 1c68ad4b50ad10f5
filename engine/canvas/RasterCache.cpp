#include "engine/canvas/RasterCache.h"

#include <array>

namespace Engine {

namespace {

constexpr int LongestSide = 4096;

bool CanStandIn(int side, int wantedSide) { return wantedSide <= side * 3 / 2 && side <= wantedSide * 2; }

// Smoothing looks at four pixels only, so a picture that is shown at less than half its size would flicker.
int HalvingsFor(Vector2 size, int width, int height) {
    int halvings = 0;
    if (width > 0 && height > 0)
        while (width << (halvings + 1) <= size.X && height << (halvings + 1) <= size.Y) ++halvings;
    return halvings;
}

Raster Halved(const Raster& whole) {
    const int width = whole.Width / 2, height = whole.Height / 2;
    std::vector<std::uint32_t> half;
    half.reserve(std::size_t(width) * height);
    for (int y = 0; y < height; ++y) {
        const std::uint32_t *upper = &whole.Data[std::size_t(2 * y) * whole.Width], *lower = upper + whole.Width;
        for (int x = 0; x < width; ++x, upper += 2, lower += 2) {
            // Two of the four parts at a time, with room between them for their sum.
            const auto sum = [&](int shift) {
                constexpr std::uint32_t parts = 0x00FF00FF, rounding = 0x00020002;
                return (upper[0] >> shift & parts) + (upper[1] >> shift & parts) + (lower[0] >> shift & parts) +
                       (lower[1] >> shift & parts) + rounding;
            };
            half.push_back((sum(0) >> 2 & 0x00FF00FF) | (sum(8) << 6 & 0xFF00FF00));
        }
    }
    return {width, height, std::move(half)};
}

Raster PartOf(const Raster& raster, const PixelBox& box) {
    std::vector<std::uint32_t> data;
    data.reserve(std::size_t(box.Width()) * box.Height());
    for (int y = box.Top; y < box.Bottom; ++y) {
        const auto row = raster.Data.begin() + std::ptrdiff_t(y) * raster.Width;
        data.insert(data.end(), row + box.Left, row + box.Right);
    }
    return {box.Width(), box.Height(), std::move(data)};
}

Raster Framed(const Raster& raster, const Variation& variation) {
    // The cuts between rim, middle and rim, from the upper left to the lower right.
    const auto cells = [](const PixelBox& middle, int width, int height) {
        const std::array x{0, middle.Left, middle.Right, width}, y{0, middle.Top, middle.Bottom, height};
        std::array<PixelBox, 9> boxes;
        for (int i = 0; i < 9; ++i) boxes[i] = {x[i % 3], y[i / 3], x[i % 3 + 1], y[i / 3 + 1]};
        return boxes;
    };
    const auto from = cells(variation.Middle, raster.Width, raster.Height);
    const auto to = cells(variation.MiddleTo, variation.All.Right, variation.All.Bottom);
    std::vector<Stroke> strokes;
    for (int i = 0; i < 9; ++i) {
        if (from[i].IsEmpty() || to[i].IsEmpty()) continue;
        strokes.push_back({.Source = std::make_shared<const Raster>(PartOf(raster, from[i])),
                           .Color = {0, 0, 0, 255},
                           .Corner = {static_cast<float>(to[i].Left), static_cast<float>(to[i].Top)},
                           .Right = {static_cast<float>(to[i].Width()), 0},
                           .Down = {0, static_cast<float>(to[i].Height())},
                           .Bounds = to[i]});
    }
    Surface surface(variation.All.Right, variation.All.Bottom);
    surface.Paint(std::move(strokes));
    return surface.ToRaster();
}

Raster Tinted(Raster raster, std::uint32_t tint) {
    if (tint == Variation{}.Tint) return raster;
    const std::uint32_t red = tint >> 16 & 255, green = tint >> 8 & 255, blue = tint & 255;
    for (std::uint32_t& pixel : raster.Data) {
        const auto part = [&](int shift, std::uint32_t by) {
            return ((pixel >> shift & 255) * by + 127) / 255 << shift;
        };
        pixel = (pixel & 0xFF000000) | part(16, red) | part(8, green) | part(0, blue);
    }
    return raster;
}

}  // namespace

RasterCache::Entry& RasterCache::EntryOf(const Sprite& sprite) {
    Entry& entry = _entries[sprite.get()];
    if (entry.Source.expired()) entry = {.Source = sprite};  // new, or at the address of one that is gone
    return entry;
}

RasterRef RasterCache::Get(const Sprite& sprite, int width, int height, bool mayStretch) {
    Entry& entry = EntryOf(sprite);
    if (entry.Painted) return entry.PaintedRaster;

    const Svg* drawing = sprite->Drawing();
    const bool isText = _keptSince.contains(sprite);  // it is made for its size, and small only while it grows
    const int halvings = drawing || isText ? 0 : HalvingsFor(sprite->Size(), width, height);
    width = drawing ? std::clamp(width, 1, LongestSide) : int(sprite->Size().X) >> halvings;
    height = drawing ? std::clamp(height, 1, LongestSide) : int(sprite->Size().Y) >> halvings;
    auto& sizes = entry.Sizes;
    auto exact = std::ranges::find_if(sizes, [&](const Size& s) { return s.Width == width && s.Height == height; });
    if (exact == sizes.end()) exact = sizes.insert(exact, {width, height, _frame, _frame, nullptr});
    exact->LastFrame = _frame;
    if (exact->Made) return exact->Made;

    if (drawing && mayStretch && exact->FirstFrame == _frame) {
        for (Size& other : sizes) {
            if (!other.Made || !CanStandIn(other.Width, width) || !CanStandIn(other.Height, height)) continue;
            other.LastFrame = _frame;
            return other.Made;
        }
    }
    Raster raster = drawing ? drawing->Rasterize(width, height) : Raster(sprite->ToPixels());
    for (int i = 0; i < halvings; ++i) raster = Halved(raster);
    return exact->Made = std::make_shared<const Raster>(std::move(raster));
}

RasterRef RasterCache::Get(const RasterRef& raster, const Variation& variation) {
    Varied& varied = _variations[{raster, variation}];
    varied.LastFrame = _frame;
    if (!varied.Made) {
        Raster made = variation.All.IsEmpty() ? *raster : Framed(*raster, variation);
        varied.Made = std::make_shared<const Raster>(Tinted(std::move(made), variation.Tint));
    }
    return varied.Made;
}

void RasterCache::Paint(const Sprite& target, std::vector<Stroke> strokes) {
    Entry& entry = EntryOf(target);
    if (!entry.Painted) entry.Painted.emplace(int(target->Size().X), int(target->Size().Y));
    const bool hasChanged = !entry.Painted->Paint(std::move(strokes)).empty();
    if (hasChanged || !entry.PaintedRaster)
        entry.PaintedRaster = std::make_shared<const Raster>(entry.Painted->ToRaster());
}

void RasterCache::EndFrame() {
    std::erase_if(_keptSince, [&](const auto& kept) { return _frame - kept.second >= FramesKept; });
    std::erase_if(_variations, [&](const auto& item) { return item.second.LastFrame < _frame; });
    for (auto& [picture, entry] : _entries)
        std::erase_if(entry.Sizes, [&](const Size& size) { return !size.Made && size.LastFrame < _frame; });
    std::erase_if(_entries, [](const auto& item) { return item.second.Source.expired(); });
    DropLongestUnused();
    ++_frame;
}

std::size_t RasterCache::Bytes() const {
    std::size_t bytes = 0;
    for (const auto& [picture, entry] : _entries)
        for (const Size& size : entry.Sizes) bytes += size.Bytes();
    return bytes;
}

// What this frame has shown stays in any case: the next would only make it again.
void RasterCache::DropLongestUnused() {
    std::size_t bytes = Bytes();
    if (bytes <= _byteLimit) return;
    std::vector<Size*> unused;
    for (auto& [picture, entry] : _entries)
        for (Size& size : entry.Sizes)
            if (size.LastFrame < _frame) unused.push_back(&size);
    std::ranges::sort(unused, {}, &Size::LastFrame);
    for (auto size = unused.begin(); size != unused.end() && bytes > _byteLimit; ++size) {
        bytes -= (*size)->Bytes();
        (*size)->Made.reset();
    }
}

}  // namespace Engine
