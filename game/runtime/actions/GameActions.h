#pragma once
#include "framework/core/events/EventsHub.h"
#include "game/runtime/actions/Actions.h"

#include <optional>

namespace Velmora {

class IShell;

// The way into the game and back into it, and the requests that belong to no feature.
class GameActions final : public Actions {
public:
    class BattleActions;  // BattleActions.h
    using Actions::Actions;

    // Brings the static data up to date, waits for the hook before login, and goes on with CreateOrLoginPlayer. A
    // player who was not in the game yet waits for the first assets, too. If a step is refused or the connection is
    // replaced, the start ends there without calling back, and the game makes another one.
    void Start(std::optional<AnyEvent> finishEvent = {}, Callback<> onFinish = {});
    // Fetches what was missed during a pause, and the static data if they have changed. It needs no new login.
    void BackgroundRestore(std::optional<AnyEvent> finishEvent, Callback<> onFinish);
    void CreateOrLoginPlayer(std::optional<AnyEvent> finishEvent = {}, Callback<> onFinish = {});  // see PlayerActions

    // The same as in Game.
    void Restart();
    void RetryLater();
    void StopTutorial();
    void SetupCommands(IShell* shell);

    void ResetNetworkSettings();  // connects to the server that is chosen now; open requests are dropped

    void GetStartupConfig(Callback<Verdict> onFinished);
    void SendPushNotificationToken(std::string_view token, Callback<Verdict> onFinished);
    void SaveTutorialStep(std::optional<int> restoreState = {});
    void RateGame(std::string_view email, std::string_view message, int stars, Callback<Verdict> onFinished);

private:
    void AbandonStart();

    Latest _start;
};

}  // namespace Velmora
