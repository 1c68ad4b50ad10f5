#include "engine/canvas/Surface.h"

#include <pixman.h>
#include <span>
#include <unordered_map>

namespace Engine {

namespace {

using PixmanImage = std::unique_ptr<pixman_image_t, decltype(&pixman_image_unref)>;

class Region {
public:
    Region() { pixman_region32_init(&_region); }
    explicit Region(const PixelBox& box) {
        pixman_region32_init_rect(&_region, box.Left, box.Top, box.Width(), box.Height());
    }
    Region(const Region& other) : Region() { pixman_region32_copy(&_region, &other._region); }
    Region(Region&& other) : _region(other._region) { pixman_region32_init(&other._region); }
    Region& operator=(const Region&) = delete;
    ~Region() { pixman_region32_fini(&_region); }

    bool IsEmpty() const { return !pixman_region32_not_empty(&_region); }
    const pixman_region32_t* Get() const { return &_region; }
    void Add(const PixelBox& box) {
        if (!box.IsEmpty())
            pixman_region32_union_rect(&_region, &_region, box.Left, box.Top, box.Width(), box.Height());
    }
    void Remove(const PixelBox& box) {
        if (!box.IsEmpty()) pixman_region32_subtract(&_region, &_region, Region(box).Get());
    }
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

// ---- What has changed

struct Hash {
    std::size_t operator()(const Stroke* stroke) const {
        std::size_t hash = std::bit_cast<std::uint32_t>(stroke->Color);
        const auto mix = [&](auto value) { hash = hash * 0x9E3779B97F4A7C15 + std::hash<decltype(value)>()(value); };
        mix(stroke->Source.get());
        mix(stroke->Bounds.Left);
        mix(stroke->Bounds.Top);
        mix(stroke->Place.Origin.X);
        mix(stroke->Place.Origin.Y);
        mix(stroke->Place.XAxis.X);
        return hash ^ hash >> 32;
    }
};

struct IsEqual {
    bool operator()(const Stroke* a, const Stroke* b) const { return *a == *b; }
};

// Strokes that both lists have in the same order leave all pixels as they are that no other stroke touches.
Region Differences(const std::vector<Stroke>& before, const std::vector<Stroke>& now) {
    auto [old, fresh] = std::ranges::mismatch(before, now);
    Region differences;
    std::unordered_map<const Stroke*, std::vector<const Stroke*>, Hash, IsEqual> places;  // the first ones last
    for (auto stroke = before.end(); stroke != old;) {
        --stroke;
        places[&*stroke].push_back(&*stroke);
    }
    const Stroke* next = before.data() + (old - before.begin());
    for (; fresh != now.end(); ++fresh) {
        const auto found = places.find(&*fresh);
        if (found != places.end())
            while (!found->second.empty() && found->second.back() < next) found->second.pop_back();
        if (found == places.end() || found->second.empty()) {
            differences.Add(fresh->Bounds);
            continue;
        }
        for (; next < found->second.back(); ++next) differences.Add(next->Bounds);
        ++next;
    }
    for (; next < before.data() + before.size(); ++next) differences.Add(next->Bounds);
    return differences;
}

// ---- Painting

bool IsUpright(const Stroke& stroke) { return stroke.Place.XAxis.Y == 0 && stroke.Place.YAxis.X == 0; }

bool IsCopied(const Stroke& stroke) {
    return stroke.Place.XAxis == Vector2{float(stroke.Source->Width), 0} &&
           stroke.Place.YAxis == Vector2{0, float(stroke.Source->Height)};
}

PixelBox OpaquePart(const Stroke& stroke) {
    if (stroke.Color.A != 255 || !IsUpright(stroke)) return {};
    if (!stroke.Source) return stroke.Bounds;
    const PixelBox& opaque = stroke.Source->Opaque;
    if (opaque == PixelBox{0, 0, stroke.Source->Width, stroke.Source->Height}) return stroke.Bounds;
    if (!IsCopied(stroke)) return {};
    return opaque.Moved(int(stroke.Place.Origin.X), int(stroke.Place.Origin.Y)).Overlap(stroke.Bounds);
}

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

// A turned square, with soft edges.
PixmanImage SquareOf(const Stroke& stroke) {
    const PixelBox& bounds = stroke.Bounds;
    PixmanImage mask(pixman_image_create_bits(PIXMAN_a8, bounds.Width(), bounds.Height(), nullptr, 0),
                     pixman_image_unref);
    const auto corner = [&](float x, float y) {
        constexpr float farAway = 16'000;  // twice that still fits the library's numbers
        const Vector2 point = stroke.Place * Vector2{x, y};
        return pixman_point_fixed_t{pixman_double_to_fixed(std::clamp(point.X - bounds.Left, -farAway, farAway)),
                                    pixman_double_to_fixed(std::clamp(point.Y - bounds.Top, -farAway, farAway))};
    };
    const pixman_triangle_t halves[]{{corner(0, 0), corner(1, 0), corner(0, 1)},
                                     {corner(0, 1), corner(1, 0), corner(1, 1)}};
    pixman_add_triangles(mask.get(), 0, 0, std::size(halves), halves);
    return mask;
}

// The library asks the other way round: which place in the source is seen at a pixel?
bool FindSource(const Stroke& stroke, pixman_transform_t& result) {
    const Matrix& place = stroke.Place;
    pixman_f_transform_t toPixels{
        {{place.XAxis.X / stroke.Source->Width, place.YAxis.X / stroke.Source->Height, place.Origin.X},
         {place.XAxis.Y / stroke.Source->Width, place.YAxis.Y / stroke.Source->Height, place.Origin.Y},
         {0, 0, 1}}};
    pixman_f_transform_t toSource;
    return pixman_f_transform_invert(&toSource, &toPixels) &&
           pixman_transform_from_pixman_f_transform(&result, &toSource);
}

PixmanImage MaskOf(const Stroke& stroke) {
    if (!stroke.Source && !IsUpright(stroke)) return SquareOf(stroke);
    if (stroke.Source && stroke.Color.A != 255) return ImageOf(stroke.Color);
    return {nullptr, pixman_image_unref};
}

void Paint(const Stroke& stroke, pixman_image_t* target) {
    const auto& [source, color, place, bounds] = stroke;
    const PixmanImage image = source ? ImageOf(source->Width, source->Height, source->Data.data()) : ImageOf(color);
    int fromX = bounds.Left, fromY = bounds.Top;
    if (source && IsCopied(stroke)) {
        fromX -= static_cast<int>(place.Origin.X);
        fromY -= static_cast<int>(place.Origin.Y);
    } else if (source) {
        pixman_transform_t toSource;
        if (!FindSource(stroke, toSource)) return;
        pixman_image_set_transform(image.get(), &toSource);
        pixman_image_set_filter(image.get(), PIXMAN_FILTER_BILINEAR, nullptr, 0);
        // The edges of a turned picture are soft, and upright ones end with a pixel.
        pixman_image_set_repeat(image.get(), IsUpright(stroke) ? PIXMAN_REPEAT_PAD : PIXMAN_REPEAT_NONE);
    }
    pixman_image_composite32(OpaquePart(stroke) == bounds ? PIXMAN_OP_SRC : PIXMAN_OP_OVER, image.get(),
                             MaskOf(stroke).get(), target, fromX, fromY, 0, 0, bounds.Left, bounds.Top, bounds.Width(),
                             bounds.Height());
}

}  // namespace

std::vector<PixelBox> Surface::Paint(std::vector<Stroke> strokes) {
    const std::vector<Stroke> before = std::exchange(_strokes, std::move(strokes));
    const Region changed = Differences(before, _strokes);
    if (changed.IsEmpty()) return {};

    std::vector<std::pair<const Stroke*, Region>> visible;  // the foremost first
    Region open = changed;                                  // nothing opaque has covered it yet
    for (auto stroke = _strokes.rbegin(); stroke != _strokes.rend() && !open.IsEmpty(); ++stroke) {
        Region part = open.Overlap(stroke->Bounds);
        if (part.IsEmpty()) continue;
        visible.emplace_back(&*stroke, std::move(part));
        open.Remove(OpaquePart(*stroke));
    }

    const PixmanImage target = ImageOf(_width, _height, _data.data());
    const auto clipTo = [&](const Region& region) {
        pixman_image_set_clip_region32(target.get(), const_cast<pixman_region32_t*>(region.Get()));
    };
    if (!open.IsEmpty()) {
        clipTo(open);
        pixman_image_composite32(PIXMAN_OP_CLEAR, ImageOf(Pixel{}).get(), nullptr, target.get(), 0, 0, 0, 0, 0, 0,
                                 _width, _height);
    }
    for (auto stroke = visible.rbegin(); stroke != visible.rend(); ++stroke) {
        clipTo(stroke->second);
        Engine::Paint(*stroke->first, target.get());
    }
    return changed.Boxes();
}

Pixels Surface::ToPixels() const {
    Pixels pixels(_width, _height);
    std::ranges::transform(_data, pixels.Data.begin(), [](std::uint32_t pixel) {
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
