#include "engine/canvas/Surface.h"

#include "engine/canvas/Turned.h"

#include <bit>
#include <pixman.h>
#include <ranges>
#include <span>

namespace Engine {

namespace {

using PixmanImage = std::unique_ptr<pixman_image_t, decltype(&pixman_image_unref)>;

class Region {
public:
    Region() { pixman_region32_init(&_region); }
    explicit Region(const PixelBox& box) : Region() {
        if (box.IsEmpty()) return;
        pixman_region32_init_rect(&_region, box.Left, box.Top, box.Width(), box.Height());
    }
    Region(const Region& other) : Region() { pixman_region32_copy(&_region, &other._region); }
    Region(Region&& other) : _region(other._region) { pixman_region32_init(&other._region); }
    Region& operator=(const Region&) = delete;
    ~Region() { pixman_region32_fini(&_region); }

    bool IsEmpty() const { return !pixman_region32_not_empty(&_region); }
    pixman_region32_t* Get() const { return &_region; }
    void Add(const Region& other) { pixman_region32_union(&_region, &_region, &other._region); }
    void Remove(const Region& other) { pixman_region32_subtract(&_region, &_region, &other._region); }
    Region Overlap(const PixelBox& box) const {
        Region overlap;
        pixman_region32_intersect_rect(&overlap._region, &_region, box.Left, box.Top, box.Width(), box.Height());
        return overlap;
    }
    std::vector<PixelBox> Boxes() const {
        int count = 0;
        const pixman_box32_t* boxes = pixman_region32_rectangles(&_region, &count);
        std::vector<PixelBox> result;
        for (const auto& box : std::span(boxes, count)) result.push_back({box.x1, box.y1, box.x2, box.y2});
        return result;
    }

private:
    mutable pixman_region32_t _region;  // not all of the library's functions that only read it say so
};

// A stroke that is turned by next to nothing may have straight sides too, but its soft edges reach out of its place.
bool IsUpright(const Stroke& stroke) {
    if (stroke.Right.Y != 0 || stroke.Down.X != 0) return false;
    const auto [left, right] = std::minmax({stroke.Corner.X, stroke.Corner.X + stroke.Right.X});
    const auto [top, bottom] = std::minmax({stroke.Corner.Y, stroke.Corner.Y + stroke.Down.Y});
    const PixelBox& bounds = stroke.Bounds;
    return bounds.Left >= left && bounds.Right <= right && bounds.Top >= top && bounds.Bottom <= bottom;
}

// Pixel for pixel.
bool IsCopied(const Stroke& stroke) {
    return stroke.Right == Vector2{static_cast<float>(stroke.Source->Width), 0} &&
           stroke.Down == Vector2{0, static_cast<float>(stroke.Source->Height)} &&
           stroke.Corner == Vector2{std::floor(stroke.Corner.X), std::floor(stroke.Corner.Y)};
}

// The part that hides whatever lies behind the stroke.
PixelBox OpaquePart(const Stroke& stroke) {
    if (stroke.Color.A != 255 || !IsUpright(stroke)) return {};
    if (!stroke.Source) return stroke.Bounds;
    const PixelBox& opaque = stroke.Source->Opaque;
    if (opaque == PixelBox{0, 0, stroke.Source->Width, stroke.Source->Height}) return stroke.Bounds;
    if (!IsCopied(stroke)) return {};
    return opaque.Moved(static_cast<int>(stroke.Corner.X), static_cast<int>(stroke.Corner.Y)).Overlap(stroke.Bounds);
}

// ---- What has changed

std::size_t HashOf(const Stroke& stroke) {
    std::size_t hash = std::hash<RasterRef>()(stroke.Source) ^ std::bit_cast<std::uint32_t>(stroke.Color);
    for (const float part : {stroke.Corner.X, stroke.Corner.Y, stroke.Right.X, stroke.Right.Y})
        hash = hash * 0x9E3779B97F4A7C15 + std::bit_cast<std::uint32_t>(part);
    return hash;
}

// Both go from the front to the back. Where only strokes are seen that both have in the same order, no pixel differs.
Region Differences(const std::vector<Stroke>& before, const std::vector<Stroke>& now) {
    Region differences, covered;  // by something opaque that both have
    const auto add = [&](const Stroke& stroke) {
        Region seen(stroke.Bounds);
        seen.Remove(covered);
        differences.Add(seen);
    };
    std::vector<std::pair<std::size_t, std::size_t>> places;  // of the strokes before, by their hash
    std::size_t next = 0;
    for (const Stroke& stroke : now) {
        if (next == before.size() || before[next] != stroke) {
            if (places.empty()) {
                for (std::size_t place = next; place < before.size(); ++place)
                    places.emplace_back(HashOf(before[place]), place);
                std::ranges::sort(places);
            }
            const auto found = std::ranges::lower_bound(places, std::pair(HashOf(stroke), next));
            if (found == places.end() || before[found->second] != stroke) {
                add(stroke);
                continue;
            }
            for (; next < found->second; ++next) add(before[next]);
        }
        covered.Add(Region(OpaquePart(stroke)));
        ++next;
    }
    for (; next < before.size(); ++next) add(before[next]);
    return differences;
}

// ---- Painting

PixmanImage ImageOf(int width, int height, const std::uint32_t* data) {
    return {pixman_image_create_bits(PIXMAN_a8r8g8b8, width, height, const_cast<std::uint32_t*>(data),
                                     width * int(sizeof *data)),
            pixman_image_unref};
}

PixmanImage ImageOf(const Pixel& color) {
    const auto part = [&](std::uint8_t colour) { return std::uint16_t(colour * color.A * 257 / 255); };
    const pixman_color_t multiplied{part(color.R), part(color.G), part(color.B), part(255)};
    return {pixman_image_create_solid_fill(&multiplied), pixman_image_unref};
}

// The shape of a turned place. Its edges are hard, or there would be gaps between the pieces of a trail.
PixmanImage ShapeOf(const Stroke& stroke) {
    const PixelBox& bounds = stroke.Bounds;
    PixmanImage shape(pixman_image_create_bits(PIXMAN_a1, bounds.Width(), bounds.Height(), nullptr, 0),
                      pixman_image_unref);
    const auto toFixed = [&](Vector2 point) {
        constexpr float farAway = 16'000;  // twice that still fits the library's numbers
        return pixman_point_fixed_t{pixman_double_to_fixed(std::clamp(point.X - bounds.Left, -farAway, farAway)),
                                    pixman_double_to_fixed(std::clamp(point.Y - bounds.Top, -farAway, farAway))};
    };
    const auto corner = toFixed(stroke.Corner), right = toFixed(stroke.Corner + stroke.Right),
               lower = toFixed(stroke.Corner + stroke.Down),
               opposite = toFixed(stroke.Corner + stroke.Right + stroke.Down);
    const pixman_triangle_t halves[]{{corner, right, lower}, {lower, right, opposite}};
    pixman_add_triangles(shape.get(), 0, 0, std::size(halves), halves);
    return shape;
}

// The library asks the other way round: which place in the source is seen at a pixel? Pixels are counted from the upper
// left one that is painted, since the library's numbers end at 32,767.
bool FindSource(const Stroke& stroke, pixman_transform_t& result) {
    const double scaleX = stroke.Source->Width / stroke.Right.X, scaleY = stroke.Source->Height / stroke.Down.Y;
    const double startX = (stroke.Bounds.Left - stroke.Corner.X) * scaleX,
                 startY = (stroke.Bounds.Top - stroke.Corner.Y) * scaleY;
    const pixman_f_transform_t toSource{{{scaleX, 0, startX}, {0, scaleY, startY}, {0, 0, 1}}};
    return pixman_transform_from_pixman_f_transform(&result, &toSource);
}

PixmanImage MaskOf(const Stroke& stroke) {
    if (!stroke.Source && !IsUpright(stroke)) return ShapeOf(stroke);
    if (stroke.Source && stroke.Color.A != 255) return ImageOf(stroke.Color);
    return {nullptr, pixman_image_unref};
}

// Paints in strips that stay in the processor's cache.
void PaintTurned(const Stroke& stroke, const Region& part, pixman_image_t* target) {
    constexpr int Rows = 16;
    const PixmanImage mask = MaskOf(stroke);
    for (const PixelBox& box : part.Boxes())
        for (int top = box.Top; top < box.Bottom; top += Rows) {
            const PixelBox strip{box.Left, top, box.Right, std::min(top + Rows, box.Bottom)};
            const std::vector<std::uint32_t> pixels = Turned(stroke, strip);
            pixman_image_composite32(PIXMAN_OP_OVER, ImageOf(strip.Width(), strip.Height(), pixels.data()).get(),
                                     mask.get(), target, 0, 0, 0, 0, strip.Left, strip.Top, strip.Width(),
                                     strip.Height());
        }
}

void Paint(const Stroke& stroke, const Region& part, pixman_image_t* target) {
    pixman_image_set_clip_region32(target, part.Get());
    const RasterRef& source = stroke.Source;
    if (source && !IsUpright(stroke)) return PaintTurned(stroke, part, target);

    const PixelBox& bounds = stroke.Bounds;
    const PixmanImage image =
        source ? ImageOf(source->Width, source->Height, source->Data.data()) : ImageOf(stroke.Color);
    int fromX = 0, fromY = 0;
    if (source && IsCopied(stroke)) {
        fromX = bounds.Left - static_cast<int>(stroke.Corner.X);
        fromY = bounds.Top - static_cast<int>(stroke.Corner.Y);
    } else if (source) {
        pixman_transform_t toSource;
        if (!FindSource(stroke, toSource)) return;
        pixman_image_set_transform(image.get(), &toSource);
        pixman_image_set_filter(image.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
        pixman_image_set_repeat(image.get(), PIXMAN_REPEAT_PAD);  // or the edges would be soft
    }
    pixman_image_composite32(OpaquePart(stroke) == bounds ? PIXMAN_OP_SRC : PIXMAN_OP_OVER, image.get(),
                             MaskOf(stroke).get(), target, fromX, fromY, 0, 0, bounds.Left, bounds.Top, bounds.Width(),
                             bounds.Height());
}

}  // namespace

std::vector<PixelBox> Surface::Paint(std::vector<Stroke> strokes) {
    std::ranges::reverse(strokes);
    const std::vector<Stroke> before = std::exchange(_strokes, std::move(strokes));
    const Region changed = Differences(before, _strokes);

    Region open = changed;  // nothing opaque has covered it yet
    std::vector<std::pair<const Stroke*, Region>> visible;
    for (const Stroke& stroke : _strokes) {
        if (open.IsEmpty()) break;
        Region part = open.Overlap(stroke.Bounds);
        if (part.IsEmpty()) continue;
        visible.emplace_back(&stroke, std::move(part));
        open.Remove(Region(OpaquePart(stroke)));
    }

    const PixmanImage target = ImageOf(_width, _height, _data.data());
    if (!open.IsEmpty()) {
        pixman_image_set_clip_region32(target.get(), open.Get());
        pixman_image_composite32(PIXMAN_OP_CLEAR, ImageOf(Pixel{}).get(), nullptr, target.get(), 0, 0, 0, 0, 0, 0,
                                 _width, _height);
    }
    for (const auto& [stroke, part] : std::views::reverse(visible)) Engine::Paint(*stroke, part, target.get());
    return changed.Boxes();
}

}  // namespace Engine
