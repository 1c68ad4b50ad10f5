#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Material.h"
#include "engine/canvas/Sprite.h"

namespace Engine {

// Fills its rectangle with a sprite, multiplied by the colour. Without a sprite: with the colour alone.
//
// A "_border" makes a frame of it: a rim of that many units of the sprite keeps its width, and the rest is stretched.
// With "_keepsProportions" the sprite is as large as fits, in the middle; the whole rectangle still catches the
// pointer.
class Image : public Graphic {
public:
    const Sprite& GetSprite() const { return _sprite; }
    virtual void SetSprite(Sprite sprite) { _sprite = std::move(sprite); }
    const std::optional<Material>& GetMaterial() const { return _material; }
    void SetMaterial(std::optional<Material> material);  // its shader changes the sprite, before the colour does

    void Draw(Painter& painter, const Visual& visual) override;

private:
    Sprite _sprite = Field("_sprite");
    float _border = Field("_border", 0.0f);
    bool _keepsProportions = Field("_keepsProportions", false);
    std::optional<Material> _material = Field("_material").As<std::optional<Material>>();
    Sprite _shaded;  // what the material has made of `_shadedFrom`
    std::weak_ptr<const Picture> _shadedFrom;
};

}  // namespace Engine
