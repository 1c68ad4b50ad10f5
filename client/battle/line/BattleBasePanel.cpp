#include "client/battle/line/BattleBasePanel.h"

#include "client/battle/line/ScoringUsers.h"
#include "client/shell/GameServices.h"
#include "client/shell/stats/StatsAnimator.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Bridge::Player& Me() { return GameServices::Data()->Player; }

void BattleBasePanel::OnDisable() {
    GamePanel::OnDisable();
    if (const auto game = GameServices::TryGetService<Gameplay>()) game->BattleActions.ClearPreviousMoveRequestId();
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

void BattleBasePanel::UpdateHeroes(bool isMyBattle, BattleData::FullTeams teams, bool initialSetup, int teamWon) {
    if (isMyBattle) AddOurFighter(teams.Team1, BattleId, LineIndex);
    GameServices::Rise(
        BattleHeroesEventData{BattleId, std::move(teams.Team1), std::move(teams.Team2), initialSetup, teamWon});
}

void BattleBasePanel::AddOurFighter(BattleData::Team& team, std::int64_t battleId, int lineIndex) {
    if (std::ranges::count(team, Me().Id.Value, &BattleData::Fighter::Id) == 0)
        team.push_back({.Id = Me().Id.Value, .BattleId = battleId, .LineIndex = lineIndex, .Name = Me().Name.Value});
}

}  // namespace Velmora
