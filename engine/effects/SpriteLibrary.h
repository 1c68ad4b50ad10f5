#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/content/Field.h"

namespace Engine {

// The pieces of a drawing, by category and label. A kind of asset, which pack_bundles makes:
//
//     { "_sprites": { "Torso": "scout/scout.Torso", "Eyes.Closed": "scout/scout.Eyes.Closed" } }
struct SpriteLibrary {
    // A piece without a label stands for all labels of its category. None when there is no such piece.
    Sprite Get(const std::string& category, const std::string& label) const;

    std::map<std::string, Sprite> Sprites = Field("_sprites");
};

}  // namespace Engine
