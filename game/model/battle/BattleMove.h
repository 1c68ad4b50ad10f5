#pragma once
#include "framework/net/mirror/Array.h"
#include "game/model/battle/RollSlotType.h"

namespace Velmora::Bridge {

class CritResult : public Entity {
public:
    Plain<int> Blocked;  // not 0 if the blow was blocked
    Plain<std::int64_t> OpponentId;
    Plain<std::int64_t> Score;
    Plain<int> OpponentShieldsLeft;
    Plain<std::int64_t> Xp;
    Plain<std::int64_t> XpKill;  // for crushing the last shield

protected:
    void List(Members& members) override;
};

// The result of the player's last roll.
class BattleMove : public Entity {
public:
    void Clear();  // does nothing while a tutorial is active

    // Each roll resets both.
    bool WasLevelUp = false;                   // set by the root
    bool ChangedGuildRankingPosition = false;  // set by whoever shows that change

    Array<RollSlotType> Slots;
    Primitive<RollSlotType> Type;  // the winning symbol
    Primitive<std::int64_t> Amount;
    Bridge::CritResult CritResult;  // of an earlier roll, unless Type is Crit

protected:
    void List(Members& members) override;
    void OnUpdate(Change) override;
};

}  // namespace Velmora::Bridge
