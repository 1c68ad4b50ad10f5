/*
 * Leads the player into the game in a chain: static data, then the first assets, then the login.
 * Each step starts the next from its callback, and the login hangs on `_start`, which a replaced
 * connection stops. `BackgroundRestore` is the shorter way back after a pause. The rest passes
 * calls on to `Game` or sends single requests.
 */
#include "game/runtime/actions/GameActions.h"

#include "framework/assets/InitialAssetsPreloader.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/messages/ServerMessages.h"

namespace Velmora {

void GameActions::Start(std::optional<AnyEvent> finishEvent, Callback<> onFinish) {
    // Set up before the first request, so that a connection replaced during the chain stops the
    // login at its end.
    Listen<WebSocketClientRecreateEventData>(&GameActions::AbandonStart);
    const Callback<> logIn = Late(_start, [=, this] { CreateOrLoginPlayer(finishEvent, onFinish); });
    _gameplay.ServerActions.DownloadStaticData(Late([logIn, this] {
        const auto preloader = Services::Core()->TryGetService<InitialAssetsPreloader>();
        // A player who was in the game already has the assets, or plays without them.
        if (preloader && !_gameplay.PlayerLoggedIn)
            preloader->PreloadAssets(logIn);
        else
            logIn();
    }));
}

// The wait for the assets outlives a connection. Its login would run beside the new start, and without static data.
void GameActions::AbandonStart() { _start.Stop(); }

void GameActions::BackgroundRestore(std::optional<AnyEvent> finishEvent, Callback<> onFinish) {
    // The caller's `onFinish` has run by the time the listeners hear of `finishEvent`.
    const Callback<> finish = Late([=, this] {
        onFinish();
        if (finishEvent) Events().Rise(*finishEvent);
    });
    _gameplay.ServerActions.BackgroundRestore(
        Late([this, finish] { _gameplay.ServerActions.DownloadStaticDataInternal(finish); }));
}

void GameActions::CreateOrLoginPlayer(std::optional<AnyEvent> finishEvent, Callback<> onFinish) {
    _gameplay.PlayerActions.CreateOrLoginPlayer(std::move(finishEvent), std::move(onFinish));
}

void GameActions::Restart() { _game.Restart(); }

void GameActions::RetryLater() { _game.RetryLater(); }

void GameActions::StopTutorial() { _game.StopTutorial(); }

void GameActions::SetupCommands(IShell* shell) { _game.SetupCommands(shell); }

void GameActions::ResetNetworkSettings() {
    // The settings are reset first, since the new client is to connect with them.
    _game.NetworkClient.NetworkSettings().Reset();
    _game.NetworkClient.RecreateClient("resetting network settings");
}

void GameActions::GetStartupConfig(Callback<Verdict> onFinished) {
    Send(Messages::StartupConfigMessage(), std::move(onFinished));
}

void GameActions::SendPushNotificationToken(std::string_view token, Callback<Verdict> onFinished) {
    Send(Messages::PlayerSendNotificationTokenMessage(token), std::move(onFinished));
}

void GameActions::SaveTutorialStep(std::optional<int> restoreState) {
    Send(Messages::SaveTutorialStepMessage(restoreState));
}

void GameActions::RateGame(std::string_view email, std::string_view message, int stars, Callback<Verdict> onFinished) {
    // If the answer is lost, the player's flag in the fresh root tells whether the rating arrived,
    // so it need not be given twice.
    const auto isRated = [this] { return Data().Player.GameWasRated.Value; };
    Send(Messages::RateGameMessage(email, message, stars), IfLost(isRated, onFinished));
}

}  // namespace Velmora
