#pragma once
#include "client/battle/BattleEvents.h"
#include "client/shell/panels/GamePanel.h"
#include "game/model/battle/Battle.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class BattleLocationBase;
class ScoringUsers;
class StatsAnimator;

// The base of the screens that show one line of one battle. It decides when a score is seen to change: another
// player's move at once, the player's own when its result releases it.
class BattleBasePanel : public GamePanel {
public:
    std::int64_t DelayedScore() const;  // what the held move has gained on this line
    Ref<StatsAnimator> ScoreAnimator() const { return _scoreAnimator; }
    void ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId);

    std::int64_t BattleId = 0;
    int LineIndex = 0;  // from 0

protected:
    void OnDisable() override;

    std::shared_ptr<const Bridge::Battle> FindBattle() const;  // or null
    bool IsMyBattle() const;                                   // these three are false and 0 for an unknown battle
    bool IsLineFinished() const;
    LineScore GetLineScore() const;
    int TeamWon(bool isLineFinished) const;  // 1, 2, or 0 for neither
    static void KeepScreenAwake(bool keepsAwake);

    // For the derived screen to listen with.
    void OnBattleAction(const BattleActionEventData& event);
    void OnScoreUpdateExecute(const ScoreUpdateExecute& event);
    // Roll button and dice. Without them nobody would release the player's move: the held one is applied, and later
    // ones at once.
    void ShowRoll(bool isShown);

    // Shows who has scored, and moves the view. The scores are those to show.
    virtual void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant);
    void UpdateHeroes(bool isLineFinished);  // as the battle has them: nobody attacks
    void UpdateHeroes(bool isMyBattle, BattleData::FullTeams teams, bool initialSetup, int teamWon);
    static void AddOurFighter(BattleData::Team& team, std::int64_t battleId, int lineIndex);  // unless he is there

    Ref<BattleLocationBase> _location = Field("_location");
    bool HasBattleData = false;            // the last full set-up found fighters on both sides
    std::optional<BattleData> DataUpdate;  // the player's own move, until it is released

private:
    void UpdateBattleData(const BattleData& data, bool updateHeroes);
    // All who are on the line, without the held move. Who has gained by `news`, which may be null, will attack.
    BattleData::FullTeams ShownTeams(const BattleData* news) const;

    Ref<ScoringUsers> _scoringUsers = Field("_scoringUsers", Optional);
    Ref<StatsAnimator> _scoreAnimator = Field("_scoreAnimator");
    Ref<MultiSwitch> _playButtonSwitch = Field("_playButtonSwitch"), _dicesSwitch = Field("_dicesSwitch");
    bool _holdsOwnMoves = true;
};

}  // namespace Velmora
