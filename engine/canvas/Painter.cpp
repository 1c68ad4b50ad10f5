#include "engine/canvas/Painter.h"

#include "engine/canvas/RasterCache.h"

namespace Engine {

namespace {

constexpr int LongestFrameSide = 4096;

// Also for a place that is too far away for an int.
int Whole(float place) {
    constexpr float farAway = 1 << 20;
    return static_cast<int>(std::fmin(std::fmax(place, -farAway), farAway));
}

int NearestPixel(float place) {
    // Centred things often lie exactly between two pixels. Rounding errors must not decide those, or a text would be
    // stretched by a pixel.
    constexpr float tieBreaker = 1.0f / 64;
    return Whole(std::floor(place + 0.5f + tieBreaker));
}

Vector2 NearestPixel(Vector2 place) {
    return {static_cast<float>(NearestPixel(place.X)), static_cast<float>(NearestPixel(place.Y))};
}

// A figure that breathes moves by less than anybody sees from frame to frame, and need not be painted in each.
Vector2 WithoutUnseenMotion(Vector2 place) {
    constexpr float steps = 8;  // in a pixel
    return {std::round(place.X * steps) / steps, std::round(place.Y * steps) / steps};
}

PixelBox NearestPixels(const Rect& rect) {
    return {NearestPixel(rect.Min.X), NearestPixel(rect.Min.Y), NearestPixel(rect.Max.X), NearestPixel(rect.Max.Y)};
}

PixelBox AllPixelsOf(const Rect& rect) {
    return {Whole(std::floor(rect.Min.X)), Whole(std::floor(rect.Min.Y)), Whole(std::ceil(rect.Max.X)),
            Whole(std::ceil(rect.Max.Y))};
}

// The middle that a rim leaves free.
PixelBox MiddleOf(int width, int height, int rimX, int rimY) {
    rimX = std::min(rimX, width / 2);
    rimY = std::min(rimY, height / 2);
    return {rimX, rimY, width - rimX, height - rimY};
}

}  // namespace

Painter::Painter(RasterCache& rasters, Vector2 pixelSize, float scale, Quality quality, Vector2 middle)
    : _rasters(rasters),
      _scale(scale),
      _quality(quality),
      _all{0, 0, static_cast<int>(pixelSize.X), static_cast<int>(pixelSize.Y)},
      _screenToPixels{{scale, 0}, {0, -scale}, pixelSize * 0.5f - middle * Vector2{scale, -scale}} {}

void Painter::Clear(const Color& color) {
    _strokes.push_back({.Source = nullptr,
                        .Color = ToPixel({color.R, color.G, color.B, 1}),
                        .Corner = {},
                        .Right = {static_cast<float>(_all.Right), 0},
                        .Down = {0, static_cast<float>(_all.Bottom)},
                        .Bounds = _all});
}

void Painter::Draw(const Sprite& sprite, const Rect& box, const Visual& visual, const Color& color, float border) {
    Stroke stroke;
    stroke.Color = ToPixel({color.R * visual.Tint.R, color.G * visual.Tint.G, color.B * visual.Tint.B,
                            color.A * visual.Tint.A * visual.Alpha});
    const PixelBox clip = NearestPixels(_screenToPixels.Bounds(visual.Clip)).Overlap(_all);
    if (stroke.Color.A == 0 || box.IsEmpty() || visual.Clip.IsEmpty() || clip.IsEmpty()) return;
    if (sprite && (sprite->Size().X < 1 || sprite->Size().Y < 1)) return;

    const Matrix toPixels = _screenToPixels * visual.ToScreen;
    const bool isUpright = toPixels.XAxis.Y == 0 && toPixels.YAxis.X == 0;
    stroke.Corner = toPixels * Vector2{box.Min.X, box.Max.Y};
    stroke.Right = toPixels.XAxis * box.Size().X;
    stroke.Down = toPixels.YAxis * -box.Size().Y;
    if (isUpright) {
        const Vector2 opposite = NearestPixel(toPixels * Vector2{box.Max.X, box.Min.Y});
        stroke.Corner = NearestPixel(stroke.Corner);
        stroke.Right = {opposite.X - stroke.Corner.X, 0};
        stroke.Down = {0, opposite.Y - stroke.Corner.Y};
        // A hairline must not come and go with its place.
        if (!sprite && stroke.Right.X == 0) stroke.Right.X = 1;
        if (!sprite && stroke.Down.Y == 0) stroke.Down.Y = 1;
    } else if (sprite) {
        for (Vector2* way : {&stroke.Corner, &stroke.Right, &stroke.Down}) *way = WithoutUnseenMotion(*way);
    }

    Rect touched{{0, 0}, {1, 1}};
    if (sprite) {
        const int width = NearestPixel(stroke.Right.Length()), height = NearestPixel(stroke.Down.Length());
        if (width == 0 || height == 0) return;
        const Vector2 scale{toPixels.XAxis.Length(), toPixels.YAxis.Length()};
        stroke.Source = border > 0 ? Frame(sprite, width, height, scale, border)
                                   : _rasters.Get(sprite, width, height, MayStretch());
        const std::uint32_t tint = stroke.Color.R << 16 | stroke.Color.G << 8 | stroke.Color.B;
        if (tint != Variation{}.Tint) stroke.Source = _rasters.Get(stroke.Source, {.Tint = tint});
        stroke.Color = {0, 0, 0, stroke.Color.A};
        // Soft edges reach half a pixel of the source further.
        if (!isUpright) touched = touched.Grown({0.5f / stroke.Source->Width, 0.5f / stroke.Source->Height});
    }
    stroke.Bounds = AllPixelsOf(Matrix{stroke.Right, stroke.Down, stroke.Corner}.Bounds(touched)).Overlap(clip);
    if (!stroke.Bounds.IsEmpty()) _strokes.push_back(std::move(stroke));
}

RasterRef Painter::Frame(const Sprite& sprite, int width, int height, Vector2 scale, float border) {
    // A drawing is rasterised at the scale of the screen, so that its corners are copied pixel for pixel.
    const Vector2 size = sprite->Size() * scale;
    const RasterRef whole = _rasters.Get(sprite, NearestPixel(size.X), NearestPixel(size.Y), MayStretch());
    const auto rimOf = [border](int pixels, float units) {
        return std::min(NearestPixel(border * pixels / units), (pixels - 1) / 2);
    };
    width = std::min(width, LongestFrameSide);
    height = std::min(height, LongestFrameSide);
    return _rasters.Get(
        whole, {.Middle = MiddleOf(whole->Width, whole->Height, rimOf(whole->Width, sprite->Size().X),
                                   rimOf(whole->Height, sprite->Size().Y)),
                .MiddleTo = MiddleOf(width, height, NearestPixel(border * scale.X), NearestPixel(border * scale.Y)),
                .All = {0, 0, width, height}});
}

void Painter::Keep(const Sprite& sprite) { _rasters.Keep(sprite); }

void Painter::LetGoOf(const Sprite& sprite) { _rasters.LetGoOf(sprite); }

}  // namespace Engine
