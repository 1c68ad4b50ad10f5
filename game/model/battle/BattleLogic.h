#pragma once
#include <cstdint>

namespace Velmora {

namespace Bridge {
class Root;
}

class BattleLogic {
public:
    explicit BattleLogic(const Bridge::Root& data) : _data(data) {}  // which must outlive it

    // Whether the player's attack points go to this line: his own one, in the earliest battle of his guild in which
    // that is not finished. A training battle, which has a negative id, always shows them; a boss event never does.
    bool ShowAttackPoints(std::int64_t battleId, int lineIndex) const;

private:
    const Bridge::Root& _data;
};

}  // namespace Velmora
