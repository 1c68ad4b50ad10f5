/*
 * Draws a sprite at its sheet size, recoloured if tones are set. The setters only drop the toned
 * copy; ShownSprite gets a new one when it is next needed, from a list that all renderers share.
 */
#include "engine/effects/SpriteRenderer.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<SpriteRenderer> registered;

namespace {

Sprite Recolour(const Picture& greys, const SpriteRenderer::Tones& tones) {
    // All 256 greys are mixed once, so a pixel costs one look into the table. Green is read as the
    // grey, and alpha is kept.
    Pixel ramp[256];
    for (int grey = 0; grey < 256; ++grey) ramp[grey] = ToPixel(Lerp(tones.Shadow, tones.Highlight, grey / 255.0f));
    Pixels pixels = greys.ToPixels();
    for (Pixel *pixel = pixels.Data.data(), *end = pixel + pixels.Data.size(); pixel != end; ++pixel) {
        const Pixel& tone = ramp[pixel->G];
        *pixel = {tone.R, tone.G, tone.B, pixel->A};
    }
    return MakeSprite(std::move(pixels));
}

// `greys` must not be null. The list holds weak pointers only, so a toned sprite lives as long as
// somebody uses it.
Sprite SharedInTones(const Sprite& greys, const SpriteRenderer::Tones& tones) {
    struct Known {
        Sprite::weak_type Greys;
        SpriteRenderer::Tones Tones;
        Sprite::weak_type Toned;
    };
    static std::vector<Known> all;
    // With the expired ones gone first, a match below cannot return null.
    std::erase_if(all, [](const Known& known) { return known.Toned.expired(); });
    for (const Known& known : all)
        if (known.Tones == tones && known.Greys.lock() == greys) return known.Toned.lock();
    const Sprite toned = Recolour(*greys, tones);
    all.push_back({greys, tones, toned});
    return toned;
}

}  // namespace

void SpriteRenderer::SetSprite(Sprite sprite) {
    if (sprite != _sprite) _toned = nullptr;
    _sprite = std::move(sprite);
}

void SpriteRenderer::SetTones(std::optional<Tones> tones) {
    if (tones != _tones) _toned = nullptr;
    _tones = tones;
}

const Sprite& SpriteRenderer::ShownSprite() {
    if (!_sprite || !_tones) return _sprite;
    if (!_toned) _toned = SharedInTones(_sprite, *_tones);
    return _toned;
}

Rect SpriteRenderer::Box() const {
    if (!_sprite) return {};
    const Rect place = _sprite->Place();
    const Vector2 pivot = _pivot.value_or(place.Center());
    // Y runs down on the sheet but up in the object, so top and bottom change places. A piece from
    // (10, 20) to (30, 60) with pivot (20, 60) gives a box from (-10, 0) to (10, 40).
    return {{place.Min.X - pivot.X, pivot.Y - place.Max.Y}, {place.Max.X - pivot.X, pivot.Y - place.Min.Y}};
}

Rect SpriteRenderer::ScreenBounds(const Visual& visual) const { return visual.ToScreen.Bounds(Box()); }

void SpriteRenderer::Draw(Painter& painter, const Visual& visual) {
    painter.Draw(ShownSprite(), Box(), visual, GetColor());
}

}  // namespace Engine
