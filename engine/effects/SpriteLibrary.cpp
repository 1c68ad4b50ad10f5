/*
 * Looks a piece up as "category.label" first and then by its category alone, so "Eyes" serves each
 * label that has no entry.
 */
#include "engine/effects/SpriteLibrary.h"

#include "engine/content/AssetBundle.h"

namespace Engine {

static const RegisteredAssetKind<SpriteLibrary> registered;

Sprite SpriteLibrary::Get(const std::string& category, const std::string& label) const {
    auto found = Sprites.find(category + "." + label);
    if (found == Sprites.end()) found = Sprites.find(category);
    return found == Sprites.end() ? nullptr : found->second;
}

}  // namespace Engine
