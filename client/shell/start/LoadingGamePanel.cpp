/*
 * Leads from the first frame to the start of the game in one routine: server choice, tracking
 * consent, privacy policy, startup config, assets, then the game itself or the login. Each
 * question suspends the routine until its callback comes. Showing the panel begins a performance
 * measurement beside it, which ends once per showing, as soon as the player has something to read
 * or fill in, or at the latest when the panel goes off.
 */
#include "client/shell/start/LoadingGamePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/start/AppTracking.h"
#include "client/shell/start/PrivacyPolicyPanel.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/ui/audio/IAudioManager.h"
#include "game/model/Root.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/ServerType.h"
#include "services/telemetry/GamePerformanceManager.h"

namespace Velmora {
namespace {

using GameServices::LocalData;

const Registered<LoadingGamePanel> registered{{"ServerChosen", &LoadingGamePanel::ServerChosen}};

// ServerChosen clears ChangeServer and so makes this false, which is what the wait in
// ServerChosenByPlayer looks for. A player who already holds a token is not asked.
bool IsServerToBeChosen() {
    const auto localData = LocalData();
    return !DeviceInfo::IsProdBuild && localData && localData->Token.Get().empty() && localData->ChangeServer.Get();
}

// A production build ignores the button. Elsewhere 1 gives DEV, 2 gives TIME_SHIFT, and any other
// number, such as 0 or 7, gives PROD.
const char* ServerTypeOf(int button) {
    if (DeviceInfo::IsProdBuild) return ServerType::PROD;
    return button == 2 ? ServerType::TIME_SHIFT : button == 1 ? ServerType::DEV : ServerType::PROD;
}

Routine AssetsInstalled() {
    const auto loader = GameServices::TryGetService<AssetsLoader>();
    return loader ? loader->Install() : Routine();
}

}  // namespace

void LoadingGamePanel::OnEnable() {
    if (const auto performance = GameServices::TryGetService<GamePerformanceManager>()) performance->BeginGameLoading();
    // FinishMeasurement does its work only while this is false. The field begins as true, so
    // switching off a panel that was never shown ends no measurement.
    _performanceMeasurementFinished = false;
    _chooseServer->SetState(false);
    // Cleared before Start runs, because Start reads it at its very end to decide whether it may
    // still start the game.
    _isRestarting = false;
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateSoftReloadStarted>()) _isRestarting = true;
    });
    Run(Start());
    PlayLoadingSound();
}

Routine LoadingGamePanel::Start() {
    const ILogger& log = Services::Log();
    // Comes before the server choice, which writes into the same local data. Missing local data
    // passes here and is caught before the privacy question.
    if (LocalData() && !LocalData()->IsReadable()) {
        ErrorNotifier::ShowAlert("I_PROGRESS_UNREADABLE");
        co_return GameServices::Game()->GameActions.RetryLater();
    }
    if (IsServerToBeChosen()) co_await ServerChosenByPlayer();
    co_await Frames(2);

    log.Info("checking app transparency settings");
    AppTracking* tracking = Scene::Current().FindFirst<AppTracking>().Get();
    if (!tracking) co_return log.Error("cannot find app tracking!");
    co_await AnswerTo([tracking](Callback<> answer) { tracking->ExecuteAfterUserResponse(answer); });

    log.Info("checking privacy policy settings");
    if (!LocalData()) co_return log.Error("cannot load the game, local data manager is null");
    // From here on local data is used without a further null test, in StartGame too.
    if (!LocalData()->PrivacyPolicyAccepted.Get()) co_await PrivacyAccepted();

    log.Info("getting startup game config");
    co_await AnswerTo([this](Callback<> answer) {
        GameServices::Game()->GameActions.GetStartupConfig(Late([answer] { answer(); }));
    });

    log.Info("installing assets");
    co_await Frames(2);
    co_await AssetsInstalled();
    // A restart that is still connecting would carry this start along, and then show the screen again for another
    // start.
    if (!_isRestarting) StartGame();
}

Routine LoadingGamePanel::ServerChosenByPlayer() {
    _chooseServer->SetState(true);
    // The wait watches the stored values and not the button, so a token that turns up meanwhile
    // ends it as well.
    co_await Until([] { return !IsServerToBeChosen(); });
}

void LoadingGamePanel::ServerChosen(int serverType) {
    _chooseServer->SetState(false);
    // The type is stored before the network settings are reset, so the reset finds the new choice
    // in place.
    LocalData()->ServerType.Set(ServerTypeOf(serverType));
    LocalData()->ChangeServer.Set(false);
    GameServices::Game()->GameActions.ResetNetworkSettings();
}

Routine LoadingGamePanel::PrivacyAccepted() {
    FinishMeasurement();  // the time that a player takes to read is no loading time
    co_await AnswerTo([](Callback<> answer) {
        PanelsManager::ShowWithoutFail(PanelType::PrivacyPolicy, PrivacyPolicyPanel::Config{.OnAccepted = answer});
    });
}

void LoadingGamePanel::StartGame() {
    Services::Log().Info("starting the game");
    if (GameServices::Data()->MaintenanceOn.Value > 0) return;  // its screen is on its way, and restarts the game
    // With a token the measurement runs on until OnDisable; without one it ends here, before the
    // login panel opens.
    if (!LocalData()->Token.Get().empty()) return GameServices::Game()->GameActions.Start();
    FinishMeasurement();  // as for the privacy policy
    PanelsManager::ShowWithoutFail(PanelType::SocialLogin);
}

// An answer that was meant for an earlier showing of the screen does not count.
Routine LoadingGamePanel::AnswerTo(std::function<void(Callback<> answer)> ask) {
    // Lives in the routine's own frame, so it outlasts the suspension and goes when the routine
    // goes. It counts as running until the answer bound to it is called; the empty function has
    // nothing to do but end it.
    Latest question;
    ask(Late(question, [] {}));
    co_await Until([&question] { return !question.IsRunning(); });
}

void LoadingGamePanel::PlayLoadingSound() {
    if (const auto audio = GameServices::TryGetService<IAudioManager>()) audio->PlaySound(*_soundEmitter, this);
}

void LoadingGamePanel::FinishMeasurement() {
    // Only the first call after OnEnable gets past this. For a new player that is the privacy
    // policy; the calls from StartGame and OnDisable then do nothing.
    if (std::exchange(_performanceMeasurementFinished, true)) return;
    if (const auto localData = GameServices::TryGetService<LocalDataManager>()) {
        localData->FirstGameLoadingPanel = false;
        localData->FirstGameStartEver.Set(false);
    }
    if (const auto performance = GameServices::TryGetService<GamePerformanceManager>()) performance->EndGameLoading();
}

}  // namespace Velmora
