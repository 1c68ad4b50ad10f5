#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sprite.h"

namespace Engine {

// Shows a sprite in its own size around the object's pivot, whatever the rectangle is. Without a sprite it shows
// nothing. The pointer goes through.
class SpriteRenderer : public Graphic {
public:
    SpriteRenderer() { SetCatchesPointer(false); }

    const Sprite& GetSprite() const { return _sprite; }
    void SetSprite(Sprite sprite) { _sprite = std::move(sprite); }

    Rect ScreenBounds(const Visual& visual) const override;
    void Draw(Painter& painter, const Visual& visual) override;

private:
    Rect Box() const;

    Sprite _sprite = Field("_sprite");
};

}  // namespace Engine
