#pragma once
#include "framework/net/connection/GameState.h"
#include "tests/support/game/GameInitializer.h"

namespace Velmora {

// The client without a window. It stands in for the screen flow, and answers the game's states as a player would who
// wants to get in as a guest: it starts the game, also after each full restart, creates a player and logs him in.
class WindowlessClient final : public GameInitializer {
    void Initialize() override;

    void OnGameState(const GameStateEventData& state);
    void StartGame();
    Routine LogInNewPlayer();
};

}  // namespace Velmora
