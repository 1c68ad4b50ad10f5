/*
 * Draws a sprite in its box, through a material if there is one, and keeps the shaded result
 * between draws.
 */
#include "engine/canvas/Image.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Image> registered{{"SetSprite", &Image::SetSprite}};

static Rect LargestIn(const Rect& box, Vector2 shape) {
    // A 50 by 50 shape in a 200 by 100 box gets scale 2 and becomes 100 by 100.
    const float scale = std::min(box.Size().X / shape.X, box.Size().Y / shape.Y);
    return Rect{}.Grown(shape * (scale / 2)).Moved(box.Center());
}

void Image::SetMaterial(std::optional<Material> material) {
    if (material == _material) return;
    _material = std::move(material);
    _shaded = nullptr;
}

void Image::Draw(Painter& painter, const Visual& visual) {
    // Without a sprite the comparison proves nothing, since an expired _shadedFrom also locks to
    // null, so the material is applied at each draw.
    if (_material && (!_shaded || !_sprite || _shadedFrom.lock() != _sprite)) {
        _shaded = _material->Apply(_sprite);
        _shadedFrom = _sprite;
    }
    const Rect box = _keepsProportions && _sprite ? LargestIn(visual.Box, _sprite->Size()) : visual.Box;
    painter.Draw(_material ? _shaded : _sprite, box, visual, GetColor(), _border);
}

}  // namespace Engine
