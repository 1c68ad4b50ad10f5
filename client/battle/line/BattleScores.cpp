#include "client/battle/line/BattleScores.h"

#include "client/battle/line/InertProgressBar.h"
#include "client/battle/line/TeamScore.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

float BattleScores::ShareOf(std::int64_t myTeamScore, std::int64_t enemyTeamScore) {
    const double sum = static_cast<double>(myTeamScore) + static_cast<double>(enemyTeamScore);
    return sum == 0 ? 0.5f : static_cast<float>(static_cast<double>(myTeamScore) / sum);
}

// Numbers and bar change at once.
class BasicBattleScores final : public BattleScores {
public:
    void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool /*instant*/) override {
        _scoreTeam1->SetText(myTeamScore);
        _scoreTeam2->SetText(enemyTeamScore);
        _scoreProgress->SetValue(ShareOf(myTeamScore, enemyTeamScore));
    }

private:
    Ref<TextSetter> _scoreTeam1 = Field("_scoreTeam1"), _scoreTeam2 = Field("_scoreTeam2");
    Ref<ProgressBar> _scoreProgress = Field("_scoreProgress");
};

// The numbers count up and the bar glides, each when the clip of a TeamScore says so.
class AnimatedBattleScores final : public BattleScores {
public:
    void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool instant) override {
        if (instant) {
            _myTeamScore->ForceSetScore(myTeamScore);
            _enemyTeamScore->ForceSetScore(enemyTeamScore);
            _progressBar->ForceSetValue(ShareOf(myTeamScore, enemyTeamScore));
        } else {
            _myTeamScore->SetScore(myTeamScore);
            _enemyTeamScore->SetScore(enemyTeamScore);
        }
    }

    void OnAnimateProgressBar() { _progressBar->SetValue(ShareOf(_myTeamScore->Score(), _enemyTeamScore->Score())); }

private:
    Ref<InertProgressBar> _progressBar = Field("_progressBar");
    Ref<TeamScore> _myTeamScore = Field("_myTeamScore"), _enemyTeamScore = Field("_enemyTeamScore");
};

static const Registered<BattleScores> registered{Unnamed};
static const Registered<BasicBattleScores> basic;
static const Registered<AnimatedBattleScores> animated{
    {"OnAnimateProgressBar", &AnimatedBattleScores::OnAnimateProgressBar}};

}  // namespace Velmora
