#pragma once
#include "client/battle/line/BattleBasePanel.h"

namespace Velmora {

// The base of the screens whose battle is fought on the server. It decides when a score is seen to change: another
// player's move at once, the player's own when its result releases it.
class LiveBattlePanel : public BattleBasePanel {
public:
    std::int64_t DelayedScore() const;  // what the held move has gained on this line
    void ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId);

protected:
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

    using BattleBasePanel::UpdateHeroes;
    void UpdateHeroes(bool isLineFinished);  // as the battle has them: nobody attacks

    bool HasBattleData = false;            // the last full set-up found fighters on both sides
    std::optional<BattleData> DataUpdate;  // the player's own move, until it is released

private:
    void UpdateBattleData(const BattleData& data, bool updateHeroes);
    // All who are on the line, without the held move. Who has gained by `news`, which may be null, will attack.
    BattleData::FullTeams ShownTeams(const BattleData* news) const;

    bool _holdsOwnMoves = true;
};

}  // namespace Velmora
