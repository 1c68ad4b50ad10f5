#pragma once

namespace Server {

enum class Symbol { Attack = 1, Crit, Energy, Xp, BigXp, Shield, Gift };  // on the dice

}  // namespace Server
