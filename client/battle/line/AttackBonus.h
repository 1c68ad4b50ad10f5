// The parts of the attack bonus that every kind of battle has, in per cent.
#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class Battle;
}
class AssetImageLoader;

float SkirmishBonus(const Bridge::Battle* battle, int lineIndex);  // 0 outside the skirmish, and without a battle
// Gives the bonus of the mount that the player rides. The switch tells whether there is one.
float ShowMountBonus(MultiSwitch& hasBonus, AssetImageLoader& icon);

}  // namespace Velmora
