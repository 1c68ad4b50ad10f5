#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/content/Template.h"
#include "game/model/player/PlayerGender.h"

namespace Velmora {

enum class SkarrowWeaponType { Undefined, Pistol, Shotgun, SMG, Melee };
constexpr std::string_view NamesOf(SkarrowWeaponType) { return "Undefined Pistol Shotgun SMG Melee"; }

enum class RenderContext { GeneralView, BattleMiniature };  // the flat picture; the figure that moves
constexpr std::string_view NamesOf(RenderContext) { return "GeneralView BattleMiniature"; }

// One of Kestrow's characters. A kind of asset: the file of a look's skin colour.
struct SkarrowRendererData {
    Sprite GeneralView = Field("GeneralView");
    Template BattleMiniature = Field("BattleMiniature");  // with a BattleSkarrowAnimator on its root
    SkarrowWeaponType WeaponType = Field("WeaponType");
    PlayerGender Gender = Field("Gender");
};

}  // namespace Velmora
