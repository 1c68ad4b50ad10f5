#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/content/Field.h"

namespace Engine {

// `Product.json` in a product's folder in `content/`.
struct Product {
    std::string Name = Field("name");    // of the window and of the data folder
    std::string Scene = Field("scene");  // the template that the program starts with
    Sprite Icon = Field("icon");         // a drawing, for the window
};

}  // namespace Engine
