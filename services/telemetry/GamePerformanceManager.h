#pragma once
#include "engine/scene/Owner.h"

namespace Velmora {

// The service that is told when the game and a battle begin and finish loading. It measures nothing yet.
class GamePerformanceManager final : public Owner {
public:
    Routine Initialize() { return {}; }

    void BeginGameLoading() {}  // each time the loading screen is switched on
    void EndGameLoading() {}    // once for each of these
    void BeginBattleLoading(bool /*panelInCache*/) {}
    void EndBattleLoading() {}
};

}  // namespace Velmora
