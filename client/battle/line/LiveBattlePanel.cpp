#include "client/battle/line/LiveBattlePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/stats/StatsAnimator.h"
#include "engine/canvas/Window.h"
#include "game/model/Root.h"

#include <fmt/format.h>

namespace Velmora {

static const Bridge::Player& Me() { return GameServices::Data()->Player; }

std::shared_ptr<const Bridge::Battle> LiveBattlePanel::FindBattle() const {
    return GameServices::Data()->BattleLog.GetBattle(BattleId);
}

bool LiveBattlePanel::IsMyBattle() const {
    const auto battle = FindBattle();
    return battle && battle->Actions().IsMyBattle(Me().GuildId.Value);
}

bool LiveBattlePanel::IsLineFinished() const {
    const auto battle = FindBattle();
    return battle && battle->Actions().IsLineFinished(LineIndex, GameServices::GetCurrentTimestamp());
}

LineScore LiveBattlePanel::GetLineScore() const {
    const auto battle = FindBattle();
    return battle ? battle->Actions().GetLineScore(Me().GuildId.Value, LineIndex) : LineScore();
}

int LiveBattlePanel::TeamWon(bool isLineFinished) const {
    const LineScore score = GetLineScore();
    if (!isLineFinished || score.Team1 == score.Team2) return 0;
    return score.Team1 > score.Team2 ? 1 : 2;
}

void LiveBattlePanel::KeepScreenAwake(bool keepsAwake) {
    Services::Log("BattlePanel").Info(keepsAwake ? "sleep timeout: never sleep" : "sleep timeout: system settings");
    Window::Current().SetKeepsScreenAwake(keepsAwake);
}

// ---- Moves

std::int64_t LiveBattlePanel::DelayedScore() const {
    return DataUpdate ? DataUpdate->TryGetLinePlayerScoreChange(LineIndex, Me().Id.Value).value_or(0) : 0;
}

void LiveBattlePanel::OnBattleAction(const BattleActionEventData& event) {
    const BattleData& data = event.Data;
    if (data.BattleId != BattleId || data.LineIndex != LineIndex || !data.TryGetLineScoreChange(LineIndex)) return;

    if (data.IsMyPlayerData && event.ForceUpdate)
        Services::Log("BattlePanel").Info("My player data but is forced move");
    if (data.IsMyPlayerData && !event.ForceUpdate && _holdsOwnMoves)
        DataUpdate = data;
    else
        UpdateBattleData(data, true);
}

void LiveBattlePanel::OnScoreUpdateExecute(const ScoreUpdateExecute& event) {
    const std::optional<BattleData> move = std::exchange(DataUpdate, std::nullopt);
    if (!move) return;
    UpdateHeroes(IsMyBattle(), ShownTeams(&*move), false, TeamWon(IsLineFinished()));
    ScoreAnimator()->Animate(event.AnimationStart, LateUntilDisabled([this, move] { UpdateBattleData(*move, false); }));
}

void LiveBattlePanel::ShowRoll(bool isShown) {
    BattleBasePanel::ShowRoll(isShown);
    _holdsOwnMoves = isShown;
    if (isShown) return;
    if (const auto move = std::exchange(DataUpdate, std::nullopt)) UpdateBattleData(*move, true);
}

void LiveBattlePanel::UpdateBattleData(const BattleData& data, bool updateHeroes) {
    const BattleData::FullTeams teams = ShownTeams(&data);
    if (data.CritAttackerId != 0 && data.CritOpponentId != 0)
        ScheduleHeroAttack(data.CritAttackerId, data.CritOpponentId);
    UpdateScore(GetLineScore(), teams, false);
    if (updateHeroes) UpdateHeroes(IsMyBattle(), teams, false, TeamWon(IsLineFinished()));
}

void LiveBattlePanel::ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId) {
    Services::Log("BattlePanel")
        .Info(fmt::format("Schedule hero attack - attacker: {0}, opponent: {1}", attackerId, opponentId));
    GameServices::Rise(ScheduleHeroAttackEventData{attackerId, opponentId});
}

// ---- Heroes

// Not as `news` has them: another move may have come since.
BattleData::FullTeams LiveBattlePanel::ShownTeams(const BattleData* news) const {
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

void LiveBattlePanel::UpdateHeroes(bool isLineFinished) {
    UpdateHeroes(IsMyBattle(), ShownTeams(nullptr), false, TeamWon(isLineFinished));
}

}  // namespace Velmora
