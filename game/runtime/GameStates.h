// The states of the start, the login and the reloads. See framework/net/connection/GameState.h for how to hear them.
#pragma once
#include "framework/net/connection/GameState.h"

namespace Velmora {

class GameStateStartup final : public GameState {};  // after a full restart: the root is empty, the start begins anew
class GameStateStartRefused final : public GameState {};  // a text has said why; the game tries again in a while
class GameStateStaticDataDownloading final : public GameState {};
class GameStateStaticDataDownloaded final : public GameState {};  // also when they were up to date
class GameStateCreatePlayer final : public GameState {};          // no token is stored
class GameStatePlayerCreated final : public GameState {};
class GameStatePlayerLoggedIn final : public GameState {};  // not after a soft reload or a background restore

// A finished state comes when the connection is open or the server is found down. That of a soft reload or a
// background restore comes a second time when the player is back in the game.
class GameStateSoftReloadStarted final : public GameState {};  // a full restart begins with it too
class GameStateSoftReloadFinished final : public GameState {};
class GameStateHardReloadFinished final : public GameState {};
class GameStateBackgroundRestoreStarted final : public GameState {};
class GameStateBackgroundRestoreFinished final : public GameState {};

}  // namespace Velmora
