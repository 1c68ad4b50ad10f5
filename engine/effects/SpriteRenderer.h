#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sprite.h"

namespace Engine {

// Shows a sprite in its own size around the object's pivot, whatever the rectangle is. Without a sprite it shows
// nothing. The pointer goes through.
//
// A piece of a drawing has the size that it has on its sheet. With a "_pivot", the point of the sheet that lies at the
// object's pivot, it also has its place.
class SpriteRenderer : public Graphic {
public:
    struct Tones {
        Color Shadow, Highlight;  // what black and white become
        bool operator==(const Tones&) const = default;
    };

    SpriteRenderer() { SetCatchesPointer(false); }

    const Sprite& GetSprite() const { return _sprite; }
    void SetSprite(Sprite sprite);
    void SetTones(std::optional<Tones> tones);  // for a sprite drawn in greys
    const Sprite& ShownSprite();                // in those tones; all with the same sprite and tones share one

    Rect ScreenBounds(const Visual& visual) const override;
    void Draw(Painter& painter, const Visual& visual) override;

private:
    Rect Box() const;

    Sprite _sprite = Field("_sprite");
    std::optional<Vector2> _pivot = Field("_pivot").As<std::optional<Vector2>>();
    std::optional<Tones> _tones;
    Sprite _toned;  // made when it is first shown
};

}  // namespace Engine
