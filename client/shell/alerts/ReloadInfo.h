#pragma once
#include "framework/net/connection/GameState.h"
#include "framework/ui/switches/MultiSwitch.h"

#include <optional>

namespace Velmora {

// Covers the game during a soft reload, the download of the static data, and the restore after a long stay in the
// background. After a short stay it does so if an answer is still missing: what the player tapped may have been done,
// and must not be tapped again. The cover goes when the player is logged in again and every request is answered.
class ReloadInfo final : public Component {
protected:
    void OnWake() override;

private:
    void OnPause(bool isPaused);
    void OnGameState(const GameStateEventData& event);
    void OnPlayerLoggedIn();
    bool IsBlocking() const { return _blocker->State() == 1; }
    void SetBlocking(bool isOn, std::string_view logText);
    Routine UnblockWhenIdle(int firstDelayFrames);

    Ref<MultiSwitch> _blocker = Field("_blocker");
    int _checkDelayFrames = Field("_checkDelayFrames", 10);
    int _blockerMinSeconds = Field("_blockerMinSeconds", 10);
    Latest _checking;
    std::optional<double> _inBackgroundSince;
    double _lastTimeInBackground = 0;
};

}  // namespace Velmora
