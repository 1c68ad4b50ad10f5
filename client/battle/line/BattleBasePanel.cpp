#include "client/battle/line/BattleBasePanel.h"

#include "client/battle/line/ScoringUsers.h"
#include "client/battle/scene/Location.h"
#include "client/shell/GameServices.h"
#include "client/shell/stats/StatsAnimator.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

void BattleBasePanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _flight.Stop();
    _flyingScore = 0;
}

void BattleBasePanel::OnDisable() {
    GamePanel::OnDisable();
    if (const auto game = GameServices::TryGetService<Gameplay>()) game->BattleActions.ClearPreviousMoveRequestId();
}

void BattleBasePanel::ShowLinePoints(int lineIndex) {
    const int points = Location::PointsOfLine(lineIndex);
    _linePointsSwitch->SetState(points > _showLinePointsThreshold);
    _lineTierSwitch->SetState(points);
    if (points > _showLinePointsThreshold) _linePointsText->SetText(points);
}

void BattleBasePanel::ShowRoll(bool isShown) {
    _playButtonSwitch->SetState(isShown);
    _dicesSwitch->SetState(isShown);
}

bool BattleBasePanel::IsRollShown() const { return _dicesSwitch->State() > 0; }

void BattleBasePanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool /*instant*/) {
    if (_scoringUsers) {
        for (const BattleData::Fighter& fighter : fighters.Team1)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam1(fighter.Id, fighter.ScoreDiff());
        for (const BattleData::Fighter& fighter : fighters.Team2)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam2(fighter.Id, fighter.ScoreDiff());
    }
    GameServices::Rise(ScoreUpdatedEventData{score.Team1, score.Team2});
}

void BattleBasePanel::UpdateHeroes(Heroes heroes) {
    GameServices::Rise(BattleHeroesEventData{.BattleId = BattleId,
                                             .Team1 = std::move(heroes.Teams.Team1),
                                             .Team2 = std::move(heroes.Teams.Team2),
                                             .InitialSetup = heroes.InitialSetup,
                                             .TeamWon = heroes.TeamWon});
}

void BattleBasePanel::FlyIntoScore(std::int64_t gain, Vector2 from, Callback<> onLanded) {
    if (gain == 0) return onLanded();
    _flyingScore += gain;
    _scoreAnimator->OnFinished();
    _scoreAnimator->Animate(from, Late(_flight, [this, gain, onLanded] {
                                _flyingScore -= gain;
                                onLanded();
                            }));
}

}  // namespace Velmora
