#include "client/battle/line/LiveBattlePanel.h"

#include "client/battle/emoji/EmojiTooltip.h"
#include "client/battle/line/AttackBonus.h"
#include "client/battle/roll/BattlePlayButton.h"
#include "client/battle/scene/BattleLocationBase.h"
#include "client/shell/GameServices.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "engine/canvas/Window.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {

static const Bridge::Player& Me() { return GameServices::Data()->Player; }

// ---- Watching the battle

void LiveBattlePanel::SetupLine(std::int64_t battleId, int lineIndex) {
    BattleId = battleId;
    LineIndex = lineIndex;
    _playButton->Setup(BattleId != 0 ? std::optional(BattleId) : std::nullopt, LineIndex);
    _location->Setup(BattleId, LineIndex);
    if (_emojiTooltip) _emojiTooltip->Setup(BattleId, LineIndex);
    if (IsEnabled()) Begin();
}

void LiveBattlePanel::OnEnable() {
    BattleBasePanel::OnEnable();
    Listen<ScoreUpdateExecute>(&LiveBattlePanel::OnScoreUpdateExecute);
    Listen<BattleActionEventData>(&LiveBattlePanel::OnBattleAction);
    Listen<Bridge::BattleLog>([this] {
        if (_watch != Watch::NotYet)
            _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&LiveBattlePanel::OnBattleLog));
    });
    Begin();
}

void LiveBattlePanel::OnDisable() {
    KeepScreenAwake(false);
    StopTimers();
    BattleBasePanel::OnDisable();
}

void LiveBattlePanel::Begin() {
    _watch = Watch::NotYet;
    _heldMoves.clear();
    // A frame later, so that the screen that goes has stopped watching its own battle.
    RunUntilDisabled(_beginning, AfterFrames(1, [this] {
                         GameServices::Game()->BattleActions.ListenToBattle(BattleId, LineIndex);
                         _watch = Watch::Incomplete;
                         FetchBattle();
                     }));
}

void LiveBattlePanel::ShowBattle() {
    ShowAll();
    _watch = HasFighters() ? Watch::Complete : Watch::Incomplete;
}

void LiveBattlePanel::OnBattleLog() {
    if (_watch != Watch::Complete)
        ShowBattle();
    else if (FindBattle())
        OnBattleChanged();
    else
        RequestRefreshedData();
}

void LiveBattlePanel::RequestRefreshedData() {
    _heldMoves.clear();
    if (_watch == Watch::Complete) _watch = Watch::Incomplete;
}

// ---- The battle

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

int LiveBattlePanel::TeamWon() const {
    const LineScore score = GetLineScore();
    if (!IsLineFinished() || score.Team1 == score.Team2) return 0;
    return score.Team1 > score.Team2 ? 1 : 2;
}

void LiveBattlePanel::KeepScreenAwake(bool keepsAwake) {
    Services::Log("BattlePanel").Info(keepsAwake ? "sleep timeout: never sleep" : "sleep timeout: system settings");
    Window::Current().SetKeepsScreenAwake(keepsAwake);
}

// ---- Moves

std::int64_t LiveBattlePanel::DelayedScore() const {
    std::int64_t score = 0;
    for (const auto& [update, move] : _heldMoves) score += GainOf(move);
    return score;
}

std::int64_t LiveBattlePanel::GainOf(const BattleData& ownMove) const {
    return ownMove.TryGetLinePlayerScoreChange(LineIndex, Me().Id.Value).value_or(0);
}

void LiveBattlePanel::OnBattleAction(const BattleActionEventData& event) {
    const BattleData& data = event.Data;
    if (_watch == Watch::NotYet) return;
    if (data.BattleId != BattleId || data.LineIndex != LineIndex || !data.TryGetLineScoreChange(LineIndex)) return;

    if (data.IsMyPlayerData && event.ForceUpdate)
        Services::Log("BattlePanel").Info("My player data but is forced move");
    if (data.IsMyPlayerData && !event.ForceUpdate && IsRollShown()) {
        const int result = GameServices::Data()->BattleMove.UpdateNumber();
        _heldMoves.emplace(std::min(result, data.UpdateNumbers().back()), data);
        // The server may tell the scores in an update of their own, which comes when the result is shown already.
        const bool isLate = _shownResult && _shownResult->UpdateNumber == result && !_playButton->AwaitsAnswer();
        if (isLate) OnScoreUpdateExecute(ScoreUpdateExecute(*_shownResult));
        return;
    }
    // The battle counts an own move that has come together with this one: that is held first.
    const Callback<> show = LateUntilDisabled([this, data] { UpdateBattleData(data, /*updateHeroes=*/true); });
    Services::Core()->Dispatcher.TryExecuteOnMainThreadAsync([show] { show(); });
}

// A player who rolls quickly has the next answer before this result is shown. A gift's move waits for the next result,
// since its own screen releases no score.
void LiveBattlePanel::OnScoreUpdateExecute(const ScoreUpdateExecute& event) {
    _shownResult = event;
    while (!_heldMoves.empty() && _heldMoves.begin()->first <= event.UpdateNumber) {
        const BattleData move = _heldMoves.extract(_heldMoves.begin()).mapped();
        UpdateHeroes({.Teams = ShownTeams(&move), .TeamWon = TeamWon()});
        FlyIntoScore(GainOf(move), event.AnimationStart,
                     LateUntilDisabled([this, move] { UpdateBattleData(move, /*updateHeroes=*/false); }));
        OnOwnResult();
    }
}

void LiveBattlePanel::ShowHeldMoves() {
    for (const auto& [update, move] : std::exchange(_heldMoves, {})) UpdateBattleData(move, /*updateHeroes=*/true);
}

void LiveBattlePanel::UpdateBattleData(const BattleData& data, bool updateHeroes) {
    const BattleData::FullTeams teams = ShownTeams(&data);
    if (data.CritAttackerId != 0 && data.CritOpponentId != 0)
        ScheduleHeroAttack(data.CritAttackerId, data.CritOpponentId);
    UpdateScore(GetLineScore(), teams, false);
    if (updateHeroes) UpdateHeroes({.Teams = teams, .TeamWon = TeamWon()});
}

void LiveBattlePanel::ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId) {
    Services::Log("BattlePanel")
        .Info(fmt::format("Schedule hero attack - attacker: {0}, opponent: {1}", attackerId, opponentId));
    GameServices::Rise(ScheduleHeroAttackEventData{attackerId, opponentId});
}

// ---- Heroes

// The scores are the battle's, and not those in `news`, since another move may have come after it.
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
    BattleData::FullTeams teams{show(team1), show(team2)};
    AddOurFighter(teams.Team1);
    return teams;
}

void LiveBattlePanel::AddOurFighter(BattleData::Team& team) const {
    if (!IsMyBattle() || std::ranges::count(team, Me().Id.Value, &BattleData::Fighter::Id) > 0) return;
    team.push_back({.Id = Me().Id.Value, .BattleId = BattleId, .LineIndex = LineIndex, .Name = Me().Name.Value});
}

// ---- Timers and attack bonus

void LiveBattlePanel::StartTimers(const Callback<>& onEnd) {
    const auto battle = FindBattle();
    if (!battle) return;
    const Bridge::BattleActionsBase& rules = battle->Actions();
    _startTimer->SetTimer(GameServices::GetCurrentTimestamp, rules.GetStartTimestamp(), onEnd);
    _nearEndSwitch->SetState(0);
    _timer->SetTimer(GameServices::GetCurrentTimestamp, rules.GetLineTimestamps(LineIndex).End, onEnd);
    if (const int margin = GameServices::Data()->StaticGameSettings.BattleEndSecondsMargin.Value; margin > 0)
        _timer->AddThreshold(margin, Late(&LiveBattlePanel::HideTimerNearEnd));
}

void LiveBattlePanel::StopTimers() {
    _startTimer->StopAndHideTimer();
    _timer->StopAndHideTimer();
}

void LiveBattlePanel::ShowAttackBonus(float streak) {
    const float bonus =
        streak + SkirmishBonus(FindBattle().get(), LineIndex) + ShowMountBonus(*_horseActiveSwitch, *_horseIconLoader);
    _attackBonusSwitch->SetState(bonus > 0);
    if (bonus > 0) _attackBonusValue->SetText(bonus);
}

void LiveBattlePanel::HideAttackBonus() { _attackBonusSwitch->SetState(false); }

}  // namespace Velmora
