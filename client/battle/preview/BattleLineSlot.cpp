#include "client/battle/preview/BattleLineSlot.h"

#include "client/battle/line/BattlePanel.h"
#include "client/battle/line/BattlegroundNameSetter.h"
#include "client/battle/line/ScoringUsers.h"
#include "client/battle/preview/BattleLineHeroSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "engine/text/Label.h"
#include "framework/core/routines/RoutineRunner.h"
#include "framework/core/utils/RomanNumerals.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<BattleLineSlot> registered{{"EnterBattle", &BattleLineSlot::EnterBattle}};

void BattleLineSlot::Setup(const Bridge::Battle& battle, int lineIndex, bool isMyLine, std::int64_t myGuildId,
                           bool isPreview, std::span<const BattleData> battleUpdates) {
    BattleId = battle.Id;
    LineIndex = lineIndex;
    IsPreview = isPreview;
    _isMyBattle = battle.Actions().IsMyBattle(myGuildId);
    _isMyLine = isMyLine;
    _battleStart = battle.Actions().GetStartTimestamp();
    _times = battle.Actions().GetLineTimestamps(lineIndex);
    _score = battle.Actions().GetLineScore(myGuildId, lineIndex);

    _leftSwitch->SetState(lineIndex % 2 == 0);
    _lineNumber->SetText(RomanNumerals::ToRoman(lineIndex + 1));
    if (_battlegroundName) _battlegroundName->Setup(lineIndex);
    _isMyLineSwitch->SetState(isMyLine);
    ShowPoints();
    UpdateTimer();
    ShowTeams(battle.Actions().GetLineFightersWithCounts(myGuildId, lineIndex));
    UpdateResult();
    ShowScorers(battleUpdates);
}

void BattleLineSlot::EnterBattle() {
    PanelsManager::Show(PanelType::Battle,
                        BattlePanel::Config{.BattleId = BattleId, .Line = LineIndex, .IsPreview = IsPreview});
}

void BattleLineSlot::OnEnable() {
    Listen<Model::ServerTimestamp>(
        [this] { _throttler.OncePerFrame<Model::ServerTimestamp>(LateUntilDisabled(&BattleLineSlot::UpdateTimer)); });
}

void BattleLineSlot::OnUpdate() {
    if (!_isMyLine) return;
    const Ref<ScrollRect> scroll = Object().GetAbove<ScrollRect>();
    if (!scroll) return;
    const bool isInView = !Object().WorldBounds().Overlap(scroll->View().WorldBounds()).IsEmpty();
    if (std::exchange(_isOnViewport, isInView) != isInView) OnEnteredViewport(isInView);
}

void BattleLineSlot::ShowPoints() {
    const int points = GameServices::Data()->Setup.GetLinePoints(LineIndex);
    for (const Ref<TextSetter>& text : _linePointsReward) text->SetText(points);
    _postSwitch->SetState(points);
}

void BattleLineSlot::ShowTeams(const TeamsWithCounts& teams) {
    _team1.Score->SetText(_score.Team1);
    _team2.Score->SetText(_score.Team2);
    const double sum = static_cast<double>(_score.Team1) + static_cast<double>(_score.Team2);
    _scoreProgressBar->SetValue(sum > 0 ? static_cast<float>(static_cast<double>(_score.Team1) / sum) : 0.5f);

    const auto faceOf = [result = CurrentResult()](Result victory) {
        if (result == Result::Running) return AvatarEmotion::Normal;
        return result == victory ? AvatarEmotion::Happy : AvatarEmotion::Crying;
    };
    _team1.Show(teams.Team1, teams.AddTeam1, faceOf(Result::Won));
    _team2.Show(teams.Team2, teams.AddTeam2, faceOf(Result::Lost));
}

void BattleLineSlot::Side::Show(FighterList owners, int others, AvatarEmotion emotion) const {
    // Only two are in sight. The player is always one of them.
    if (owners.size() > 2) {
        const auto own = std::ranges::find(owners, GameServices::Data()->Player.Id.Value,
                                           [](const auto& owner) { return owner->Id.Value; });
        if (own != owners.end() && own > owners.begin() + 1) std::iter_swap(own, owners.begin() + 1);
        others += static_cast<int>(owners.size()) - 2;
    }
    More->SetText(others > 0 ? "+" + std::to_string(others) : "");
    Hero1->Setup(owners.size() > 0 ? owners[0].get() : nullptr, emotion);
    Hero2->Setup(owners.size() > 1 ? owners[1].get() : nullptr, emotion);
}

void BattleLineSlot::ShowScorers(std::span<const BattleData> battleUpdates) {
    for (const BattleData& update : battleUpdates) {
        const auto teams = update.LineIndex == LineIndex ? update.TryGetFullTeams(LineIndex) : std::nullopt;
        if (!teams) continue;
        for (const BattleData::Fighter& fighter : teams->Team1)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam1(fighter.Id, fighter.ScoreDiff());
        for (const BattleData::Fighter& fighter : teams->Team2)
            if (fighter.ScoreDiff() > 0) _scoringUsers->AddScoreTeam2(fighter.Id, fighter.ScoreDiff());
    }
}

void BattleLineSlot::UpdateTimer() {
    _scheduledUpdate.Stop();
    _timerNearEndSwitch->SetState(false);
    UpdateResult();  // a correction of the clock may have passed the end, which the countdown then never reaches
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    _isOpenSwitch->SetState(_isMyBattle && now >= _battleStart);
    if (now <= _times.Start) {
        _timer->StopAndHideTimer();
        return RunUntilDisabled(_scheduledUpdate, UpdateTimerOnceBegun());
    }
    _timer->SetTimer(GameServices::GetCurrentTimestamp, _times.End, Late(&BattleLineSlot::UpdateResult));
    const int margin = GameServices::Data()->StaticGameSettings.BattleEndSecondsMargin.Value;
    if (now < _times.End && margin > 0) _timer->AddThreshold(margin, Late(&BattleLineSlot::HideTimerNearEnd));
}

Routine BattleLineSlot::UpdateTimerOnceBegun() {
    const bool isToCome = GameServices::GetCurrentTimestamp() < _battleStart;
    co_await WaitForTimestamp(isToCome ? _battleStart : _times.Start + 1, GameServices::GetCurrentTimestamp, 0);
    UpdateTimer();
}

BattleLineSlot::Result BattleLineSlot::CurrentResult() const {
    if (GameServices::GetCurrentTimestamp() < _times.End) return Result::Running;
    return _score.Team1 > _score.Team2 ? Result::Won : _score.Team1 == _score.Team2 ? Result::Draw : Result::Lost;
}

}  // namespace Velmora
