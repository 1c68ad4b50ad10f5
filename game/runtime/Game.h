#pragma once
#include "framework/net/connection/GameNetworkClient.h"
#include "game/model/DataProvider.h"
#include "game/model/DeepLinks.h"
#include "game/model/battle/BattleDataHandler.h"
#include "game/model/battle/BattleLogic.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/WholeWorld.h"

namespace Tessane {
class JsonFileLocalDataStorage;
}

namespace Velmora {

class IShell;
class PlayerHandler;

// Runs the game for the whole life of the application: it owns the connection, the root, the stored settings, the
// actions and the rules, and brings the player back after a lost connection or a pause. How far it has got is told by
// the states of GameStates.h. Screens use Gameplay; those few who need the game itself find it as a service.
//
// The framework must outlive it. Main thread only.
class Game final : public Owner {
    const LoggerWrapper _logger;  // first, because other members are made from it

public:
    Game();
    ~Game() override;

    // Once. Makes and registers the game's services, and begins to connect. The storage must outlive the game.
    void Initialize(JsonFileLocalDataStorage& localDataStorage);

    bool IsPlayerLoggedIn() const;
    void UpdatePlayerData();  // asks the server for the player's values; does nothing before the login

    // Each drops the connection with all requests, and takes the place of a reload that is still connecting. A
    // restart stays due until it has connected: meanwhile a reload and a resume are restarts too.
    void Restart();               // clears the root and ends with GameStateStartup
    void Reload();                // keeps the root and the screens, and logs in again
    void RestoreCommunication();  // Reload for a player who is logged in, else Restart
    void RetryLater();            // the server has refused a step of the way in: restores the communication in a while

    void StopTutorial();

    // The developer console; a production build has none.
    void SetupCommands(IShell* shell);
    void ConnectConsoleOutput();  // from here on the shell shows what the server's console answers

    // In the order of their making: each may use those above it. The pointers are set by Initialize.
    std::unique_ptr<LocalDataManager> LocalData;
    Velmora::DataProvider DataProvider;
    Velmora::BattleDataHandler BattleDataHandler;
    Velmora::WholeWorld WholeWorld;
    std::unique_ptr<Velmora::PlayerInventory> PlayerInventory;
    std::unique_ptr<Velmora::PlayerSeasonPass> PlayerSeasonPass;
    std::unique_ptr<Velmora::PlayerOffers> PlayerOffers;
    std::unique_ptr<Velmora::PlayerChests> PlayerChests;
    std::unique_ptr<Velmora::GiftsInventory> GiftsInventory;
    const Velmora::BattleLogic BattleLogic;
    Velmora::Gameplay Gameplay;
    Velmora::DeepLinks DeepLinks;
    GameNetworkClient NetworkClient;
    Ref<IShell> CommandShell;

private:
    template <class Started, class Finished>
    void Reconnect(const std::string& reason, void (Game::*onConnected)());
    void StartAnew();
    void LogInAgain();
    void RestoreFromBackground();
    void OnPlayerLoggedIn();
    void OnAppPause(bool paused);

    void AddMessageParamsUnLogged(NetworkMessage& message) const;
    void AddMessageParamsLogged(NetworkMessage& message) const;

    Latest _retry;
    bool _isRestartDue = false;
    std::optional<std::int64_t> _guildBeforeLoss;  // the player's, until they are back in
    bool _wasEverPaused = false;
    AnalyticsParameters _analyticsParameters;
    std::unique_ptr<PlayerHandler> _playerHandler;
    std::unique_ptr<Owner> _severCommandResponseConnector;
};

}  // namespace Velmora
