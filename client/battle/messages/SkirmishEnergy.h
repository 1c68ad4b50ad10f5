#pragma once
#include "engine/scene/Routine.h"
#include "game/model/battle/BattleLog.h"

#include <array>

namespace Velmora {

namespace Bridge {
class Player;
class Root;
}  // namespace Bridge

// The energy that a player may claim once in a battle of one kind.
struct SkirmishEnergy {
    // The battle whose skirmish has begun or is still to begin. None once the energy has been claimed.
    Skirmish FindUnclaimed(const Bridge::Root& data, std::int64_t now) const;
    bool CanBeClaimed(const Bridge::Player& player) const;  // true also while the server has not told

    const char *Key, *Tag;  // of its bubble
    Primitive<int> Bridge::Player::*Counter;
    Skirmish (*Find)(const Bridge::Root& data, std::int64_t now);
    void (*Claim)(std::int64_t battleId);
};

extern const std::array<SkirmishEnergy, 3> SkirmishEnergies;  // of guild battle, boss event and tournament

Wait UntilSkirmishStarts(const Bridge::Battle& battle);

}  // namespace Velmora
