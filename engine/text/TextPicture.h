#pragma once
#include "engine/canvas/Sprite.h"

namespace Engine {

class Painter;
class TextLayout;
struct Visual;

// The picture of one TextLayout, kept from frame to frame. Moving, turning or fading it takes no new one. While the
// scale changes it is made anew only now and then, and once the scale rests it is exact to the pixel. The painter keeps
// the pixels, and lets them go when they have not been drawn for some time.
class TextPicture {
public:
    // `origin` is the layout's upper left corner, in the element's own space.
    void Draw(Painter& painter, const Visual& visual, const TextLayout& layout, Vector2 origin, const Color& color);

private:
    std::weak_ptr<const Picture> _sprite;
    Rect _area;  // of the layout
    Color _color;
    float _density = 0, _densityLastWanted = 0;  // pixels for one unit
};

}  // namespace Engine
