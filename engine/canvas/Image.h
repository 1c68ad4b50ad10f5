#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sprite.h"

namespace Engine {

// Fills its rectangle with a sprite, multiplied by the colour. Without a sprite: with the colour alone.
class Image : public Graphic {
public:
    const Sprite& GetSprite() const { return _sprite; }
    virtual void SetSprite(Sprite sprite) { _sprite = std::move(sprite); }

    void Draw(Painter& painter, const Visual& visual) override;

private:
    Sprite _sprite = Field("_sprite");
};

}  // namespace Engine
