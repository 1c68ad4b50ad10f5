/*
 * Draws a text layout as one picture that is kept between frames. Each Draw works out which part
 * of the ink the clip leaves and how many pixels per unit the screen wants, then compares both
 * with what the kept picture was made for. If that picture is gone, too coarse, of another color
 * or lacks a visible part, a new one is rasterized before drawing.
 */
#include "engine/text/TextPicture.h"

#include "engine/canvas/Painter.h"
#include "engine/text/TextLayout.h"

namespace Engine {

namespace {

constexpr float LongestSide = 4000;  // pixels
constexpr float MarginOfPart = 500;  // pixels by which a text can scroll before another part of it is needed
constexpr float MostStretch = 1.5f;

float LongerSide(const Rect& rect) { return std::max(rect.Size().X, rect.Size().Y); }

bool IsSame(float density, float other) { return std::abs(density - other) <= density * 1e-4f; }

// The part of the element's own space that the clip leaves.
Rect VisiblePart(const Visual& visual) {
    const Matrix& toScreen = visual.ToScreen;
    // Where the screen's origin falls in the element's space. The matrix of the bare axes below
    // has no shift, so its inverse yields pure directions; joined with this point they map the
    // clip back.
    const Vector2 origin = toScreen.Inverse({});
    const Matrix directions{toScreen.XAxis, toScreen.YAxis, {}};
    return Matrix{directions.Inverse({1, 0}), directions.Inverse({0, 1}), origin}.Bounds(visual.Clip);
}

// With a pixel to spare all around, for the soft edges.
Rect OnWholePixels(const Rect& area, float density) {
    const Vector2 min = area.Min * density, max = area.Max * density;
    return {Vector2{std::floor(min.X) - 1, std::floor(min.Y) - 1} * (1 / density),
            Vector2{std::ceil(max.X) + 1, std::ceil(max.Y) + 1} * (1 / density)};
}

}  // namespace

void TextPicture::Draw(Painter& painter, const Visual& visual, const TextLayout& layout, Vector2 origin,
                       const Color& color) {
    const Rect ink = layout.InkBounds();
    const Rect seen = ink.Overlap(VisiblePart(visual).Moved(-origin));
    if (seen.IsEmpty() || color.A * visual.Alpha <= 0) return;

    const float scale = std::max(visual.ToScreen.XAxis.Length(), visual.ToScreen.YAxis.Length());
    // The cap keeps the visible part within LongestSide: 200 units at a density of 30 would take
    // 6000 pixels, so 20 is wanted instead.
    const float wanted = std::min(painter.Scale() * scale, LongestSide / LongerSide(seen));
    const float before = std::exchange(_densityLastWanted, wanted);
    const bool isChanging = painter.MayStretch() && before > 0 && !IsSame(wanted, before);
    // While the scale changes, a picture of density 2 serves until more than 3 is wanted, and
    // shrinking alone asks for no new one. At rest the two must agree.
    const bool isDenseEnough = isChanging ? wanted <= _density * MostStretch : IsSame(wanted, _density);
    const Color opaque{color.R, color.G, color.B, 1};

    Sprite sprite = _sprite.lock();
    if (!sprite || !isDenseEnough || opaque != _color || _area.Overlap(seen) != seen) {
        painter.LetGoOf(sprite);
        // What grows from nothing is on its way to its natural size.
        _density = isChanging ? std::max(wanted, std::min(painter.Scale(), LongestSide / LongerSide(seen))) : wanted;
        _color = opaque;
        const Rect part = ink.Overlap(seen.Grown(Vector2{MarginOfPart, MarginOfPart} * (1 / _density)));
        const auto fits = [this](const Rect& area) { return LongerSide(area) * _density <= LongestSide; };
        // The whole ink is preferred, since scrolling then needs no other picture. The seen part
        // is the last resort and fits because the density was capped by its size.
        _area = OnWholePixels(fits(ink) ? ink : fits(part) ? part : seen, _density);
        _sprite = sprite = MakeSprite(layout.Rasterize(_area, _density, opaque));
    }
    painter.Keep(sprite);
    // The picture itself is opaque, so a fade changes nothing but this tint.
    painter.Draw(sprite, _area.Moved(origin), visual, {1, 1, 1, color.A});
}

}  // namespace Engine
