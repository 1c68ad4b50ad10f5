#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sprite.h"

namespace Engine {

// Fills its rectangle with a picture that the program makes, such as the target of a camera. Without one it shows
// nothing.
class RawImage : public Graphic {
public:
    void Draw(Painter& painter, const Visual& visual) override;

    Sprite Texture;
};

}  // namespace Engine
