#include "engine/canvas/Painter.h"

#include "engine/canvas/RasterCache.h"

namespace Engine {

namespace {

constexpr int LongestFrameSide = 4096;

int Whole(float place) {  // however far away
    constexpr float farAway = 1 << 20;
    return static_cast<int>(std::fmin(std::fmax(place, -farAway), farAway));
}

int NearestPixel(float place) {
    // Centred things often lie exactly between two pixels. Rounding errors must not decide those, or a text would be
    // stretched by a pixel.
    constexpr float tieBreaker = 1.0f / 64;
    return Whole(std::floor(place + 0.5f + tieBreaker));
}

PixelBox NearestPixels(const Rect& rect) {
    return {NearestPixel(rect.Min.X), NearestPixel(rect.Min.Y), NearestPixel(rect.Max.X), NearestPixel(rect.Max.Y)};
}

PixelBox AllPixelsOf(const Rect& rect) {
    return {Whole(std::floor(rect.Min.X)), Whole(std::floor(rect.Min.Y)), Whole(std::ceil(rect.Max.X)),
            Whole(std::ceil(rect.Max.Y))};
}

// Where a rim leaves the middle.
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
    const Matrix place{{static_cast<float>(_all.Right), 0}, {0, static_cast<float>(_all.Bottom)}, {}};
    _strokes.push_back({nullptr, ToPixel({color.R, color.G, color.B, 1}), place, _all});
}

void Painter::Draw(const Sprite& sprite, const Rect& box, const Visual& visual, const Color& color, float border) {
    const Pixel tint = ToPixel({color.R * visual.Tint.R, color.G * visual.Tint.G, color.B * visual.Tint.B,
                                color.A * visual.Tint.A * visual.Alpha});
    const PixelBox clip = NearestPixels(_screenToPixels.Bounds(visual.Clip)).Overlap(_all);
    if (tint.A == 0 || box.IsEmpty() || visual.Clip.IsEmpty() || clip.IsEmpty()) return;

    const Matrix toPixels = _screenToPixels * visual.ToScreen;
    const Vector2 upperLeft = toPixels * Vector2{box.Min.X, box.Max.Y};
    Matrix place{toPixels.XAxis * box.Size().X, toPixels.YAxis * -box.Size().Y, upperLeft};
    Rect touched{{0, 0}, {1, 1}};  // of the place
    const bool isUpright = place.XAxis.Y == 0 && place.YAxis.X == 0;
    if (isUpright) {
        const Vector2 lowerRight = toPixels * Vector2{box.Max.X, box.Min.Y};
        const int left = NearestPixel(upperLeft.X), top = NearestPixel(upperLeft.Y);
        place = {{static_cast<float>(NearestPixel(lowerRight.X) - left), 0},
                 {0, static_cast<float>(NearestPixel(lowerRight.Y) - top)},
                 {static_cast<float>(left), static_cast<float>(top)}};
        // A hairline must not come and go with its place.
        if (!sprite && place.XAxis.X == 0) place.XAxis.X = 1;
        if (!sprite && place.YAxis.Y == 0) place.YAxis.Y = 1;
    }

    RasterRef source;
    if (sprite) {
        const int width = NearestPixel(place.XAxis.Length()), height = NearestPixel(place.YAxis.Length());
        if (width == 0 || height == 0) return;
        const Vector2 scale{toPixels.XAxis.Length(), toPixels.YAxis.Length()};
        source = border > 0 ? Frame(sprite, width, height, scale, border)
                            : _rasters.Get(sprite, width, height, MayStretch());
        const std::uint32_t colour = tint.R << 16 | tint.G << 8 | tint.B;
        if (colour != Variation{}.Tint) source = _rasters.Get(source, {.Tint = colour});
        // Soft edges reach half a pixel of the source further.
        if (!isUpright) touched = touched.Grown({0.5f / source->Width, 0.5f / source->Height});
    }
    const PixelBox bounds = AllPixelsOf(place.Bounds(touched)).Overlap(clip);
    if (bounds.IsEmpty()) return;
    _strokes.push_back({std::move(source), sprite ? Pixel{0, 0, 0, tint.A} : tint, place, bounds});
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
