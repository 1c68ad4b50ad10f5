#pragma once
#include "client/battle/BattleEvents.h"
#include "client/shell/panels/PanelsManager.h"

#include <set>

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class RollMultiplier;

// The base of the roll buttons. A press rolls once; holding it rolls on until something stops it. The button is locked
// while a roll runs. A roll without energy does not lock it. A press on the locked button rolls once more afterwards.
class PlayButton : public Component {
public:
    void Setup(std::optional<std::int64_t> battleId, std::optional<int> lineNo);

    bool IsAutoMode() const { return _autoMode == AutoMode::On; }
    void SetAutoMode(bool isAuto);
    bool IsFree() const { return _stage == Stage::Idle; }
    bool AwaitsAnswer() const { return _stage == Stage::Sent; }
    RollMultiplier& Multiplier() const;

    bool OnPointer(const PointerEvent& event) override;

protected:
    virtual bool Run() = 0;  // rolls, and is true when the dice have started; hides the component's own Run
    virtual RollResultEventData ResultOf(const Bridge::BattleMove& move) const;

    void OnRollSent();   // locks the button and starts the dice
    void OnRollError();  // frees it and stops them
    void RiseRollResultEvent(const std::optional<RollResultEventData>& result);

    void OnEnable() override;  // overrides call these
    void OnDisable() override;
    void OnApplicationPause(bool isPaused) override;

    std::optional<std::int64_t> BattleId;
    std::optional<int> LineNo;

private:
    // The stages of a roll. Each follows the one above it, and whatever breaks the roll off leads back to Idle.
    enum class Stage {
        Idle,               // the button is free
        Sent,               // the dice spin
        Answered,           // they stop on the server's move, and show its result
        WaitingForScreens,  // they have ended, but a screen of the result is still open
    };
    enum class AutoMode {
        Off,
        On,
        Interrupted,  // by the screens of a result: it goes on once they are closed, also after a pause
    };

    void ChangeAutoMode(AutoMode mode);
    void Press();
    void OnBattleMove(const Bridge::BattleMove& move);
    void OnShowRollResult(const ShowRollResultEventData& event);
    void OnDiceFinished(const DiceAnimationFinishedEventData& event);
    void OnPanelClosed(const PanelsManager::Panel& panel);
    void RollOn();

    RollResultEvent _rollResultEvent = Field("_rollResultEvent");
    Ref<RollMultiplier> _multiplier = Field("_multiplier");
    float _holdDelaySec = Field("_holdDelaySec");  // 0: only a press on the free button rolls
    Ref<MultiSwitch> _autoModeSwitch = Field("_autoModeSwitch");
    float _autoRunDelaySec = Field("_autoRunDelaySec");  // after a roll that was no win
    Ref<Button> _button = Field("_button", SameObject);

    Stage _stage = Stage::Idle;
    std::set<PanelType> _screens;  // of the shown result, and not closed yet
    AutoMode _autoMode = AutoMode::Off;
    bool _rollsOnceMore = false;  // the button was pressed during this roll
    Latest _autoRun, _holdWatch;
};

}  // namespace Velmora
