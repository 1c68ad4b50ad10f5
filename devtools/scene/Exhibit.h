// What a command puts on show: an object in the middle of the screen, over the game and below the console. It takes no
// taps, and stays until the program ends.
#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/scene/Component.h"

namespace Velmora::Exhibit {

SceneObject& Make(std::string name);
void Show(SceneObject& exhibit, const Sprite& picture);  // whole, in its own size

}  // namespace Velmora::Exhibit
