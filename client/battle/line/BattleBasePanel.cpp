#include "client/battle/line/BattleBasePanel.h"

#include "client/battle/line/ScoringUsers.h"
#include "client/shell/GameServices.h"
#include "client/shell/stats/StatsAnimator.h"
#include "engine/canvas/Window.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Bridge::Player& Me() { return GameServices::Data()->Player; }

}  // namespace

void BattleBasePanel::OnDisable() {
    GamePanel::OnDisable();
    if (const auto game = GameServices::TryGetService<Gameplay>()) game->BattleActions.ClearPreviousMoveRequestId();
}

std::shared_ptr<const Bridge::Battle> BattleBasePanel::FindBattle() const {
    return GameServices::Data()->BattleLog.GetBattle(BattleId);
}

bool BattleBasePanel::IsMyBattle() const {
    const auto battle = FindBattle();
    return battle && battle->Actions().IsMyBattle(Me().GuildId.Value);
}

bool BattleBasePanel::IsLineFinished() const {
    const auto battle = FindBattle();
    return battle && battle->Actions().IsLineFinished(LineIndex, GameServices::GetCurrentTimestamp());
}

LineScore BattleBasePanel::GetLineScore() const {
    const auto battle = FindBattle();
    return battle ? battle->Actions().GetLineScore(Me().GuildId.Value, LineIndex) : LineScore();
}

void BattleBasePanel::KeepScreenAwake(bool keepsAwake) {
    Services::Log("BattlePanel").Info(keepsAwake ? "sleep timeout: never sleep" : "sleep timeout: system settings");
    Window::Current().SetKeepsScreenAwake(keepsAwake);
}

// ---- Moves

std::int64_t BattleBasePanel::DelayedScore() const {
    return DataUpdate ? DataUpdate->TryGetLinePlayerScoreChange(LineIndex, Me().Id.Value).value_or(0) : 0;
}

void BattleBasePanel::OnBattleAction(const BattleActionEventData& event) {
    const BattleData& data = event.Data;
    if (data.BattleId != BattleId || data.LineIndex != LineIndex || !data.TryGetLineScoreChange(LineIndex)) return;

    if (data.IsMyPlayerData && event.ForceUpdate)
        Services::Log("BattlePanel").Info("My player data but is forced move");
    if (data.IsMyPlayerData && !event.ForceUpdate && _holdsOwnMoves)
        DataUpdate = data;
    else
        UpdateBattleData(data, true);
}

void BattleBasePanel::OnScoreUpdateExecute(const ScoreUpdateExecute& event) {
    const std::optional<BattleData> move = std::exchange(DataUpdate, std::nullopt);
    if (!move) return;
    UpdateHeroes(IsMyBattle(), ShownTeams(&*move), false, TeamWon(IsLineFinished()));
    _scoreAnimator->Animate(event.AnimationStart, LateUntilDisabled([this, move] { UpdateBattleData(*move, false); }));
}

void BattleBasePanel::ShowRoll(bool isShown) {
    _playButtonSwitch->SetState(isShown);
    _dicesSwitch->SetState(isShown);
    _holdsOwnMoves = isShown;
    if (isShown) return;
    if (const auto move = std::exchange(DataUpdate, std::nullopt)) UpdateBattleData(*move, true);
}

void BattleBasePanel::UpdateBattleData(const BattleData& data, bool updateHeroes) {
    const BattleData::FullTeams teams = ShownTeams(&data);
    if (data.CritAttackerId != 0 && data.CritOpponentId != 0)
        ScheduleHeroAttack(data.CritAttackerId, data.CritOpponentId);
    UpdateScore(GetLineScore(), teams, false);
    if (updateHeroes) UpdateHeroes(IsMyBattle(), teams, false, TeamWon(IsLineFinished()));
}

void BattleBasePanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool /*instant*/) {
    if (_scoringUsers) {
        for (const BattleData::Fighter& fighter : fighters.Team1)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam1(fighter.Id, fighter.ScoreDiff());
        for (const BattleData::Fighter& fighter : fighters.Team2)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam2(fighter.Id, fighter.ScoreDiff());
    }
    GameServices::Rise(ScoreUpdatedEventData{score.Team1, score.Team2});
}

// ---- Heroes

void BattleBasePanel::ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId) {
    Services::Log("BattlePanel")
        .Info(fmt::format("Schedule hero attack - attacker: {0}, opponent: {1}", attackerId, opponentId));
    GameServices::Rise(ScheduleHeroAttackEventData{attackerId, opponentId});
}

int BattleBasePanel::TeamWon(bool isLineFinished) const {
    const LineScore score = GetLineScore();
    if (!isLineFinished || score.Team1 == score.Team2) return 0;
    return score.Team1 > score.Team2 ? 1 : 2;
}

// Not as `news` has them: another move may have come since.
BattleData::FullTeams BattleBasePanel::ShownTeams(const BattleData* news) const {
    const auto battle = FindBattle();
    auto [team1, team2] =
        battle ? battle->Actions().GetTeams(Me().GuildId.Value, LineIndex).value_or(Teams()) : Teams();
    const auto show = [&](FighterList& fighters) {
        SortFighters(fighters, Me().Id.Value, DelayedScore());
        BattleData::Team team;
        for (const auto& log : fighters) {
            auto& fighter = team.emplace_back(BattleData::Fighter::CreateFrom(BattleId, LineIndex, *log));
            if (news) fighter.PreviousScore -= news->TryGetLinePlayerScoreChange(LineIndex, fighter.Id).value_or(0);
        }
        return team;
    };
    return {show(team1), show(team2)};
}

void BattleBasePanel::UpdateHeroes(bool isLineFinished) {
    UpdateHeroes(IsMyBattle(), ShownTeams(nullptr), false, TeamWon(isLineFinished));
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
