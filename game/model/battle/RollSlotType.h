#pragma once
#include <string_view>

namespace Velmora {

// A symbol of a roll. The server may send numbers that have no name here.
enum class RollSlotType { None, Attack, Crit, Energy, Xp, BigXp, Shield, Gift };
constexpr std::string_view NamesOf(RollSlotType) { return "None Attack Crit Energy Xp BigXp Shield Gift"; }

}  // namespace Velmora
