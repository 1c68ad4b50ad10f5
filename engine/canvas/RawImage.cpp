#include "engine/canvas/RawImage.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<RawImage> registered;

void RawImage::Draw(Painter& painter, const Visual& visual) {
    if (Texture) painter.Draw(Texture, visual.Box, visual, GetColor());
}

}  // namespace Engine
