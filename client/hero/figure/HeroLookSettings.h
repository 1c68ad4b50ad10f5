#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Template.h"
#include "engine/effects/SpriteLibrary.h"

namespace Velmora {

// What a rigged figure wears where its look has no item, or one that cannot be had.
struct HeroLookSettings {
    using Library = std::shared_ptr<const SpriteLibrary>;

    Library DefaultArmor = Field("_defaultArmor");
    Library DefaultHair = Field("_defaultHair");
    Color DefaultHairColor = Field("_defaultHairColor");
    Library DefaultFaceAdd = Field("_defaultFaceAdd");
    Color DefaultFaceAddColor = Field("_defaultFaceAddColor");
    Library DefaultEyes = Field("_defaultEyes");
    Template DefaultWeapon = Field("_defaultWeapon");
    Color DefaultSkinColor1 = Field("_defaultSkinColor1"), DefaultSkinColor2 = Field("_defaultSkinColor2");
};

// All that makes up one item, for designers. A kind of asset.
struct HeroLookItem {
    Sprite Icon = Field("_icon");
    std::shared_ptr<const Engine::SpriteLibrary> SpriteLibrary = Field("_spriteLibrary");
    Template Prefab = Field("_prefab");
    Color Color1 = Field("_color1"), Color2 = Field("_color2");
};

}  // namespace Velmora
