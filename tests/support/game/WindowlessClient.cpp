/*
 * Reacts to the game's states with the calls that lead from start-up to a logged-in player.
 */
#include "tests/support/game/WindowlessClient.h"

#include "game/runtime/GameStates.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

void WindowlessClient::Initialize() {
    GameInitializer::Initialize();
    // Listening comes before the start, so that no state raised by it is missed.
    Listen<GameStateEventData>(&WindowlessClient::OnGameState);
    StartGame();
}

void WindowlessClient::OnGameState(const GameStateEventData& state) {
    if (state.Is<GameStateStartup>()) StartGame();
    if (state.Is<GameStateCreatePlayer>()) _game->Gameplay.PlayerActions.CreatePlayer();
    if (state.Is<GameStatePlayerCreated>()) Run(LogInNewPlayer());
}

void WindowlessClient::StartGame() {
    _game->Gameplay.GameActions.GetStartupConfig(Late([this] { _game->Gameplay.GameActions.Start(); }));
}

Routine WindowlessClient::LogInNewPlayer() {
    // The created state alone is not enough: the login waits until local data holds a token.
    co_await Until([this] { return !_game->LocalData->Token.Get().empty(); });
    _game->Gameplay.GameActions.CreateOrLoginPlayer();
}

}  // namespace Velmora
