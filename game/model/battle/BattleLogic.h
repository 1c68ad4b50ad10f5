#pragma once
#include <cstdint>

namespace Velmora {

namespace Bridge {
class Root;
}

class BattleLogic {
public:
    explicit BattleLogic(const Bridge::Root& data) : _data(data) {}  // which must outlive it

    // Whether the player can use attack points on this line. They go to the player's own line, in the guild's earliest
    // battle where that line is not finished. A training battle, which has a negative id, always shows them; a boss
    // event never does.
    bool ShowAttackPoints(std::int64_t battleId, int lineIndex) const;

private:
    const Bridge::Root& _data;
};

}  // namespace Velmora
