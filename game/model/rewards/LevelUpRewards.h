#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

struct LevelUpStatChange {
    std::int64_t Previous = 0, Current = 0;
    static constexpr auto Positions = std::tuple{&LevelUpStatChange::Previous, &LevelUpStatChange::Current};
};

// What the latest level-up gave.
class LevelUpRewards : public Entity {
public:
    void Clear();  // does nothing while a tutorial is active

    bool WasBattleMove = false;  // it came in one update with a roll; set by the root
    Primitive<std::int64_t> Energy, Gems;
    Primitive<LevelUpStatChange> Attack, Crit;

protected:
    void List(Members& members) override;
    void OnUpdate(Change) override { WasBattleMove = false; }
};

}  // namespace Velmora::Bridge
