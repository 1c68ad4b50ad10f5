#include "engine/canvas/Image.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Image> registered{{"SetSprite", &Image::SetSprite}};

void Image::Draw(Painter& painter, const Visual& visual) { painter.Draw(_sprite, visual.Box, visual, GetColor()); }

}  // namespace Engine
