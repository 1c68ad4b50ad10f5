#include "game/runtime/Game.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/DeveloperConsole.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/GameVersion.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/messages/PlayerMessages.h"
#include "game/runtime/rules/GiftsInventory.h"
#include "game/runtime/rules/PlayerChests.h"
#include "game/runtime/rules/PlayerHandler.h"
#include "game/runtime/rules/PlayerInventory.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

namespace Velmora {

namespace {

// A platform may tell of a resume while the application is starting, which is no return from the background.
constexpr int FirstFrameOfResumes = 10;
constexpr double RetrySeconds = 5;  // long enough to read why

EventsHub& Events() { return Services::Core()->EventsHub; }

void AddTutorialParams(NetworkMessage& message) {
    const auto tutorial = Services::Core()->TryGetService<ITutorialState>();
    const std::optional<TutorialProgress> progress = tutorial ? tutorial->Progress() : std::nullopt;
    if (!progress || (!progress->SaveOnEndpoint.empty() && progress->SaveOnEndpoint != message.Name())) return;

    message.Add("tut_ver", progress->Version);
    message.Add("step_no", progress->StepNo);
    message.Add("step_all", progress->TotalSteps);
    message.Add("step_name", progress->StepName);
    message.AddIf("return_to_step", progress->ReturnToStep);
}

}  // namespace

Game::Game()
    : _logger(Services::Log("GAME")),
      DataProvider(std::make_shared<Bridge::Root>()),
      BattleDataHandler(&_logger, &Events()),
      WholeWorld(*DataProvider.Data, BattleDataHandler),
      BattleLogic(*DataProvider.Data),
      Gameplay(*this),
      DeepLinks(Late([this] { Gameplay.SocialActions.SendDeepLinks(); })),
      NetworkClient(ConnectionSettings::Get(), Late(&Game::Restart)) {}

Game::~Game() = default;

void Game::Initialize(JsonFileLocalDataStorage& localDataStorage) {
    ServiceLocator& core = *Services::Core();
    core.AddService(this);
    LocalData = std::make_unique<LocalDataManager>(_logger, localDataStorage, core.EventsHub);
    core.AddService(LocalData.get());
    core.AddService(&DataProvider);

    const Bridge::Root& root = *DataProvider.Data;
    PlayerInventory = std::make_unique<Velmora::PlayerInventory>(root, *LocalData, _logger);
    PlayerSeasonPass = std::make_unique<Velmora::PlayerSeasonPass>(root, *LocalData);
    PlayerOffers = std::make_unique<Velmora::PlayerOffers>(root, *LocalData);
    PlayerChests = std::make_unique<Velmora::PlayerChests>(root, *LocalData);
    GiftsInventory = std::make_unique<Velmora::GiftsInventory>(DataProvider.Data);

    Gameplay.Initialize(_logger);
    core.AddService(&Gameplay);
    Listen(core.ApplicationController.PauseEvent, &Game::OnAppPause);
    core.AddService(&_analyticsParameters);
    core.AddService(&DeepLinks);
    _playerHandler = std::make_unique<PlayerHandler>(root, Late(&Game::UpdatePlayerData));

    NetworkClient.Initialize(_logger, {.Data = DataProvider.Data,
                                       .AnalyticsParameters = &_analyticsParameters,
                                       .Restart = Late(&Game::RestoreCommunication),
                                       .ServerTypeProvider = [this] { return LocalData->ServerType.Get(); },
                                       .UnLoggedMessageParamsProvider = Late(&Game::AddMessageParamsUnLogged),
                                       .LoggedMessageParamsProvider = Late(&Game::AddMessageParamsLogged),
                                       .DataUpdateListener = &WholeWorld});
    Listen<Bridge::ForceInit>([this](const Bridge::ForceInit& forceInit) {
        if (forceInit.Value != 1) return;
        // A guild may take players in by itself, such as after their application. It greets them like one they joined.
        const auto& guildId = DataProvider.Data->Player.GuildId;
        if (guildId.Value != 0 && guildId.CameWith(forceInit)) LocalData->ShowWelcomeInGuildAnimation = true;
        Restart();
    });
    Listen<WebSocketClientRecreateEventData>([this] {
        DataProvider.Data->Chat.ExpectGap();
        // The answers that a roll and a purchase wait for are dropped with the connection.
        BattleDataHandler.ClearPreviousMoveRequestId();
        Events().Rise(PaymentEventData{PaymentEventData::StateType::Finished});
    });
}

bool Game::IsPlayerLoggedIn() const {
    return Gameplay.PlayerLoggedIn && DataProvider.Data->Player.Id.Value != 0 && !LocalData->Token.Get().empty();
}

void Game::UpdatePlayerData() {
    if (IsPlayerLoggedIn()) NetworkClient.SendMessage(Messages::PlayerVoidMessage());
}

void Game::StopTutorial() { Events().Rise(StopTutorialEventData{}); }

// ---- Getting back in

void Game::Restart() {
    _isRestartDue = true;
    _logger.Info("game restart");
    _logger.Info("reload internal, full reload: True");
    LocalData->ReadMissedFile();  // before it connects: the file names the server too
    Reconnect<GameStateSoftReloadStarted, GameStateHardReloadFinished>("game restart", &Game::StartAnew);
}

void Game::Reload() {
    if (_isRestartDue) return Restart();
    _logger.Info("game reload");
    _logger.Info("reload internal, full reload: False");
    Reconnect<GameStateSoftReloadStarted, GameStateSoftReloadFinished>("game restart", &Game::LogInAgain);
}

void Game::RestoreCommunication() { IsPlayerLoggedIn() ? Reload() : Restart(); }

void Game::RetryLater() {
    _logger.Info("the way in is refused, it will be tried again");
    RiseGameState<GameStateStartRefused>();
    Run(_retry, AfterRealSeconds(RetrySeconds, [this] {
            // These have screens of their own, which know when to go on.
            const Bridge::Root& data = *DataProvider.Data;
            if (data.MaintenanceOn.Value <= 0 && data.VersionRequired.Value.empty()) RestoreCommunication();
        }));
}

void Game::OnAppPause(bool paused) {
    _wasEverPaused |= paused;
    const bool isStarting = Services::Core()->FrameCountProvider.GetFrameCount() < FirstFrameOfResumes;
    if (paused || (isStarting && !_wasEverPaused)) return;
    if (_isRestartDue || !IsPlayerLoggedIn()) return Restart();

    _logger.Info("background restore internal");
    Reconnect<GameStateBackgroundRestoreStarted, GameStateBackgroundRestoreFinished>("background restore",
                                                                                     &Game::RestoreFromBackground);
}

template <class Started, class Finished>
void Game::Reconnect(const std::string& reason, void (Game::*onConnected)()) {
    _retry.Stop();
    if (const auto& guild = DataProvider.Data->Player.GuildId; guild.Present() && !_guildBeforeLoss)
        _guildBeforeLoss = guild.Value;
    RiseGameState<Started>();
    const auto connected = [this, onConnected] {
        RiseGameState<Finished>();
        (this->*onConnected)();
    };
    NetworkClient.RecreateClient(reason, Late(connected), [] { RiseGameState<Finished>(); });
}

void Game::StartAnew() {
    _isRestartDue = false;
    _guildBeforeLoss.reset();
    Gameplay.PlayerLoggedIn = false;
    Gameplay.TellOfLosses();
    // The clearing takes its turn between the two events: the tutorial still finds the data, the new start does not.
    StopTutorial();
    Services::Core()->Dispatcher.TryExecuteOnMainThreadAsync([root = DataProvider.Data] { root->Clear(); });
    RiseGameState<GameStateStartup>();
}

void Game::LogInAgain() {
    Listen<PlayerLoggedInEventData>(&Game::OnPlayerLoggedIn);
    Gameplay.GameActions.Start(std::make_shared<PlayerLoggedInEventData>(),
                               [] { RiseGameState<GameStateSoftReloadFinished>(); });
}

void Game::RestoreFromBackground() {
    Listen<PlayerLoggedInEventData>(&Game::OnPlayerLoggedIn);
    Gameplay.GameActions.BackgroundRestore(std::make_shared<PlayerLoggedInEventData>(),
                                           [] { RiseGameState<GameStateBackgroundRestoreFinished>(); });
}

void Game::OnPlayerLoggedIn() {
    StopListening<PlayerLoggedInEventData>(&Game::OnPlayerLoggedIn);
    const std::int64_t guild = DataProvider.Data->Player.GuildId.Value;
    const std::int64_t former = std::exchange(_guildBeforeLoss, {}).value_or(guild);
    if (_isRestartDue) return;
    if (guild == former || guild == 0 || IsAnyTutorialActive()) return Events().Rise(RefreshDataEventData{});
    // A guild has taken the player in meanwhile, and the news of it went with the connection.
    LocalData->ShowWelcomeInGuildAnimation = true;
    Restart();
}

// ---- What every request carries

void Game::AddMessageParamsUnLogged(NetworkMessage& message) const {
    message.Add("version", GameVersion::VersionString());
}

void Game::AddMessageParamsLogged(NetworkMessage& message) const {
    AddMessageParamsUnLogged(message);
    const std::string& token = LocalData->Token.Get();
    message.Add("token", token.empty() ? std::nullopt : std::optional(token));  // none is a Warning
    AddTutorialParams(message);
}

// ---- The developer console

void Game::SetupCommands(IShell* shell) {
    if (!DevTools::Enabled) return;
    if (!shell) return _logger.Warning("empty shell, no commands created");
    CommandShell = shell;
    if (const auto creator = Services::Core()->TryGetService<ICommandsCreator>()) creator->Create(*this, *shell);
}

void Game::ConnectConsoleOutput() {
    const auto creator = Services::Core()->TryGetService<ICommandsCreator>();
    if (creator && CommandShell) _severCommandResponseConnector = creator->ConnectServerResponses(*CommandShell);
}

}  // namespace Velmora
