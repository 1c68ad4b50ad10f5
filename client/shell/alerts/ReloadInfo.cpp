/*
 * Switches a cover over the game on and off as the connection changes its state. OnPause measures
 * the stay in the background, and OnGameState uses that time to decide about the cover. After a
 * restore or soft reload, the login starts UnblockWhenIdle, which waits for the open requests. The
 * check runs in _checking, and SetBlocking stops it before it changes the cover.
 */
#include "client/shell/alerts/ReloadInfo.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<ReloadInfo> registered;

void Log(std::string_view text) { Services::Log().Info(fmt::format("reload info: {}", text)); }

double Now() { return Services::Core()->TimestampGenerator.GetSecondsFromStartup(); }

bool IsAnyoneWaiting() {
    const auto game = GameServices::TryGetService<Gameplay>();
    return game && game->IsAnyoneWaiting();
}

// Without the game service this is false, so a check goes on waiting rather than uncover too
// early.
bool IsGameIdle() {
    const auto game = GameServices::TryGetService<Gameplay>();
    return game && game->RequestsInProgressCount() == 0 && !game->IsAnyoneWaiting();
}

}  // namespace

void ReloadInfo::OnWake() {
    Listen<GameStateEventData>(&ReloadInfo::OnGameState);
    Listen(Services::Core()->ApplicationController.PauseEvent, &ReloadInfo::OnPause);
}

void ReloadInfo::OnPause(bool isPaused) {
    // The length must be taken before the next line clears the start. It stays for OnGameState,
    // which reads it when the restore begins.
    if (!isPaused) _lastTimeInBackground = _inBackgroundSince ? Now() - *_inBackgroundSince : 0;
    _inBackgroundSince = isPaused ? std::optional(Now()) : std::nullopt;
    Log(isPaused ? "stopwatch restart" : "stopwatch stop");
}

void ReloadInfo::OnGameState(const GameStateEventData& event) {
    if (event.Is<GameStateBackgroundRestoreStarted>()) {
        Log(fmt::format("last time in background: {}, min: {}", _lastTimeInBackground, _blockerMinSeconds));
        // The limit itself is still a short stay: with the default of 10, a stay of 10 seconds
        // brings the cover only if someone is waiting, and 10.5 seconds always does.
        if (_lastTimeInBackground > _blockerMinSeconds || IsAnyoneWaiting()) SetBlocking(true, "enable");
    } else if (event.Is<GameStateSoftReloadStarted>()) {
        SetBlocking(true, "enable");
    } else if (event.Is<GameStateBackgroundRestoreFinished>() || event.Is<GameStateSoftReloadFinished>()) {
        // The login is of interest only while the cover is on; OnPlayerLoggedIn ends this
        // listening again, so it serves one login.
        if (IsBlocking()) Listen<PlayerLoggedInEventData>(&ReloadInfo::OnPlayerLoggedIn);
    } else if (event.Is<GameStateHardReloadFinished>()) {
        SetBlocking(false, "disable (hard reload)");
    } else if (event.Is<GameStateCritical>()) {
        SetBlocking(false, "disable (critical)");
    } else if (event.Is<GameStateMaintenance>() || event.Is<GameStateUpdateRequired>()) {
        // No login follows these, and their screens must be seen and tapped.
        if (IsBlocking()) SetBlocking(false, "disable (no login)");
    } else if (event.Is<GameStateStaticDataDownloading>()) {
        // A cover that is already on is left alone, since SetBlocking would also stop a check that
        // is to lift it.
        if (!IsBlocking()) SetBlocking(true, "static data downloading");
    } else if (event.Is<GameStateStaticDataDownloaded>()) {
        // Starts checking at once; there is no login to wait for on this path.
        Run(_checking, UnblockWhenIdle(0));
    }
}

void ReloadInfo::OnPlayerLoggedIn() {
    StopListening<PlayerLoggedInEventData>(&ReloadInfo::OnPlayerLoggedIn);
    Run(_checking, UnblockWhenIdle(_checkDelayFrames));
}

void ReloadInfo::SetBlocking(bool isOn, std::string_view logText) {
    // A check started earlier must not lift a cover that is put up now.
    _checking.Stop();
    Log(logText);
    _blocker->SetState(isOn);
}

Routine ReloadInfo::UnblockWhenIdle(int firstDelayFrames) {
    co_await Frames(firstDelayFrames);
    // The cover may have gone during the first delay, and then there is nothing to lift.
    if (!IsBlocking()) co_return;
    while (!IsGameIdle()) co_await Frames(std::max(_checkDelayFrames, 1));
    Log("disable");
    // Sets the switch directly, because SetBlocking would stop _checking, the very routine that
    // runs here.
    _blocker->SetState(false);
}

}  // namespace Velmora
