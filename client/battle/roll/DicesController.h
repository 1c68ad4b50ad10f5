#pragma once
#include "client/battle/BattleEvents.h"
#include "engine/scene/Component.h"

namespace Tessane {
class PlayAudio;
}

namespace Velmora {

class Dice;
class ShowRollResultRequirements;

// Spins the three dice when a roll is sent, and stops them on the server's move. It says when the result is to be
// shown, and when all is over. Switched off, it releases what the roll holds back in the top bar.
class DicesController : public Component {
public:
    // What the dice report.
    void RollAnimationFinished();
    void PostRollAnimationFinished();
    void ShowRollResult1();
    void ShowRollResult2();

protected:
    virtual void OnAllRollAnimationsFinished();  // all three lie still, and nothing is announced yet

    void OnEnable() override;  // overrides call these
    void OnDisable() override;

private:
    enum class Stage { None, Stopping, ShowingResult };  // None until there is a move; then each die reports its end

    void OnDiceRoll(const DiceRollEventData& roll);
    void OnBattleMove(const Bridge::BattleMove& move);
    void ShowOneByOne(const std::vector<RollSlotType>& symbols);
    void Begin(Stage stage);
    void OnDieEnded(Stage stage);
    void Finish();
    void ResetDices();
    bool IsLineFinished() const;

    std::vector<Ref<Dice>> _dices = Field("Dices");
    Ref<PlayAudio> _throwSound = Field("_throwSound");
    Ref<PlayAudio> _bigWinSound = Field("BigWinSound"), _normalWinSound = Field("NormalWinSound");
    Ref<ShowRollResultRequirements> _requirements = Field("Requirements", SameObject);

    Stage _stage = Stage::None;
    int _diceUnderWay = 0;  // of this stage
    bool _isWin = false;
    const Bridge::BattleMove* _move = nullptr;  // the root's; kept after the end, for its result is shown later
    std::optional<std::int64_t> _battleId;
    std::optional<int> _lineIndex;
};

}  // namespace Velmora
