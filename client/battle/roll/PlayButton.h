#pragma once
#include "client/battle/BattleEvents.h"
#include "client/shell/panels/PanelsManager.h"

#include <set>

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class RollMultiplier;

// The base of the roll buttons. A press rolls once; holding it rolls on until something stops it. It is locked from the
// sending of a roll until the dice have ended and each screen of the result is closed.
class PlayButton : public Component {
public:
    void Setup(std::optional<std::int64_t> battleId, std::optional<int> lineNo);

    bool IsAutoMode() const { return _isAutoMode; }
    void SetAutoMode(bool isAuto);
    bool IsFree() const { return CanRun; }
    RollMultiplier& Multiplier() const;

    bool OnPointer(const PointerEvent& event) override;

protected:
    virtual bool CanPlay() = 0;
    virtual bool Run() = 0;  // true when the dice have started
    virtual RollResultEventData ResultOf(const Bridge::BattleMove& move) const;

    void OnRollSent();   // locks the button and starts the dice
    void OnRollError();  // frees it and stops them
    void RiseRollResultEvent(const std::optional<RollResultEventData>& result);

    void OnEnable() override;  // overrides call these
    void OnDisable() override;
    void OnApplicationPause(bool isPaused) override;

    std::optional<std::int64_t> BattleId;
    std::optional<int> LineNo;
    bool CanRun = true;
    bool ReceivedBattleMove = true;  // no roll is on its way

private:
    void Press();
    void OnBattleMove(const Bridge::BattleMove& move);
    void OnShowRollResult(const ShowRollResultEventData& event);
    void OnDiceFinished(const DiceAnimationFinishedEventData& event);
    void OnPanelClosed(const PanelsManager::Panel& panel);

    RollResultEvent _rollResultEvent = Field("_rollResultEvent");
    Ref<RollMultiplier> _multiplier = Field("_multiplier");
    float _holdDelaySec = Field("_holdDelaySec");  // 0: holding does nothing
    Ref<MultiSwitch> _autoModeSwitch = Field("_autoModeSwitch");
    float _autoRunDelaySec = Field("_autoRunDelaySec");  // after a roll that was no win
    Ref<Button> _button = Field("_button", SameObject);

    bool _isAutoMode = false;
    bool _wasAutoModeActive = false;  // when the screens stopped it
    bool _sendStatsUpdateDelay = false;
    bool _haveDiceEnded = true;
    std::set<PanelType> _screens;  // of this result, and not closed yet
    Latest _autoRun, _holdWatch;
};

}  // namespace Velmora
