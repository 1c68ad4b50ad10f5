#include "engine/canvas/Image.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Image> registered{{"SetSprite", &Image::SetSprite}};

void Image::SetMaterial(std::optional<Material> material) {
    if (material == _material) return;
    _material = std::move(material);
    _shaded = nullptr;
}

void Image::Draw(Painter& painter, const Visual& visual) {
    if (_material && (!_shaded || !_sprite || _shadedFrom.lock() != _sprite)) {
        _shaded = _material->Apply(_sprite);
        _shadedFrom = _sprite;
    }
    painter.Draw(_material ? _shaded : _sprite, visual.Box, visual, GetColor(), _border);
}

}  // namespace Engine
