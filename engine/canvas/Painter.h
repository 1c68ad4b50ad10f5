#pragma once
#include "engine/canvas/Display.h"
#include "engine/canvas/Sprite.h"
#include "engine/canvas/Stroke.h"

#include <utility>

namespace Engine {

class RasterCache;

// Notes the strokes of one picture, from the back to the front. `middle` is the point of the screen space that lies in
// the picture's middle.
class Painter {
public:
    enum class Quality { Fast, Exact };  // Fast: a drawing may be a little soft while its size changes
    Painter(RasterCache& rasters, Vector2 pixelSize, float scale, Quality quality, Vector2 middle = {});

    // Pixels for one canvas unit. A picture that has that many for each unit of its box is copied pixel for pixel.
    float Scale() const { return _scale; }
    bool MayStretch() const { return _quality == Quality::Fast; }

    void Clear(const Color& color);
    // Stretches the sprite over `box`, which is in the element's own space, and multiplies it by the colour. Without
    // a sprite: the colour alone. Upright edges go to the nearest pixel, so neighbours leave no gap.
    // A rim of the sprite, `border` wide, is not stretched; it shrinks only where the box has no room for it.
    void Draw(const Sprite& sprite, const Rect& box, const Visual& visual, const Color& color, float border = 0);

    // For a picture that is cheap to make again: see RasterCache::Keep.
    void Keep(const Sprite& sprite);
    void LetGoOf(const Sprite& sprite);

    std::vector<Stroke> TakeStrokes() { return std::exchange(_strokes, {}); }

private:
    RasterRef Frame(const Sprite& sprite, int width, int height, Vector2 scale, float border);

    RasterCache& _rasters;
    float _scale;
    Quality _quality;
    PixelBox _all;
    Matrix _screenToPixels;
    std::vector<Stroke> _strokes;
};

}  // namespace Engine
