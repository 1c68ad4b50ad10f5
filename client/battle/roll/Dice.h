#pragma once
#include "client/battle/roll/RollRules.h"
#include "engine/scene/Component.h"

namespace Tessane {
class PlayAudio;
}

namespace Velmora {

// One die. It tells its animator what to play; the clips decide how long that takes, and report back at their moments.
class Dice : public Component {
public:
    void StartRoll(int diceId);
    virtual void FinishRoll(RollSlotType result, RollFinish finish);
    virtual void FinishAlmostWinRoll(RollSlotType result, RollSlotType almostWinType);
    void ShowWin(bool isWin);
    void ResetState();

    // Moments of the clips.
    void RollAnimationFinished() { _rollAnimationFinishedEvent(); }
    void PostRollAnimationFinished() { _postRollAnimationFinishedEvent(); }
    void ShowReward1() { _showReward1Event(); }
    void ShowReward2() { _showReward2Event(); }
    void PlaySlowAnimationSound();
    void PlayFastAnimationSound();

private:
    void ResetTriggers();

    Ref<Animator> _animator = Field("_animator", SameObject);
    Event<> _rollAnimationFinishedEvent = Field("_rollAnimationFinishedEvent");
    Event<> _postRollAnimationFinishedEvent = Field("_postRollAnimationFinishedEvent");
    Event<> _showReward1Event = Field("_showReward1Event");
    Event<> _showReward2Event = Field("_showReward2Event");
    Ref<PlayAudio> _slowAnimationSound = Field("_slowAnimationSound");
    Ref<PlayAudio> _fastAnimationSound = Field("_fastAnimationSound");
    Vector2 _defaultPosition = Field("_defaultPosition");
};

}  // namespace Velmora
