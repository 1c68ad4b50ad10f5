/*
 * Runs the screen of one training line and counts its scores in the shared TrainingData. Setup
 * binds the widgets to that data, and Begin redraws everything from it whenever the panel is
 * enabled or set up while enabled. The player's own rolls arrive as BattleMove, wait in
 * _heldScores and enter the data once ScoreUpdateExecute releases them, while other fighters score
 * through Attack or the skirmish's callback. UpdateBattleState moves the screen between not
 * started, running and finished, and its timer calls it again at the end.
 */
#include "client/tutorial/training/TrainingPanel.h"

#include "client/battle/line/AttackPointsTooltip.h"
#include "client/battle/line/BattleScores.h"
#include "client/battle/scene/BattleLocationBase.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/rewards/ItemSlot.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/TutorialManager.h"
#include "client/tutorial/training/Pulse.h"
#include "client/tutorial/training/TrainingBehaviour.h"
#include "client/tutorial/training/TrainingPlayButton.h"
#include "client/tutorial/training/TrainingSkirmishBehaviour.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/routines/RoutineRunner.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"

#include <algorithm>

namespace Velmora {

namespace {

using GameServices::GetCurrentTimestamp;

constexpr double HintSeconds = 10, WarningSeconds = 2;
// In a skirmish's last seconds, the next roll is sent as the step that the server answers with a crit.
constexpr std::int64_t CritSeconds = 10;
constexpr int CritStepNo = 5;

const Registered<TrainingPanel> registered{{"OnClickRoll", &TrainingPanel::OnClickRoll},
                                           {"OnGiftAnimationFinished", &TrainingPanel::OnGiftAnimationFinished}};

const Bridge::Player& Me() { return GameServices::Data()->Player; }

Routine At(std::int64_t timestamp, std::function<void()> action) {
    co_await WaitForTimestamp(timestamp, GetCurrentTimestamp, 1);
    action();
}

}  // namespace

// ---- Opening and closing

void TrainingPanel::Setup(const PanelConfig& config, int tabIndex) {
    BattleBasePanel::Setup(config, tabIndex);
    // A config of another type looks up id 0. _data may be null from here on, so the methods below
    // check it or go through Skirmish().
    _data = Trainings::Find(config.Is<Config>() ? config.As<Config>().TrainingId : 0);
    BattleId = _data ? _data->Id : 0;
    LineIndex = _data ? _data->LineIndex : 0;
    // TakeHeldScore sums by update number and does not ask for the training, so leftovers would be
    // credited to the new one.
    _heldScores.clear();

    _playButton->Setup(BattleId);
    _location->Setup(BattleId, LineIndex);
    _trainingBehaviour->Setup(_data);
    _attackPoints->Setup(BattleId, LineIndex, true);
    _guildBanner1->Setup(Me().GuildId.Value);
    _guildBanner2->Setup(Skirmish() ? Skirmish()->Guild2Id : InitialTutorial_ServerData::EnemyGuildId);
    ShowLinePoints(LineIndex);
    ShowGoal();
    PlaceSpeech();
    // A tutorial that was stopped may have left these on.
    HideWarningAndHint();
    ChangeDarkVisible(false);
    _isRollDeadSwitch->SetState(false);
    _giftAnimationSwitch->SetState(false);
    // An enabled panel gets no further OnEnable, so Setup has to begin by itself. A disabled one
    // is begun by OnEnable.
    if (IsEnabled()) Begin();
}

void TrainingPanel::ShowGoal() {
    const TrainingGoal* goal = _data && _data->Goal ? &*_data->Goal : nullptr;
    _goalReward->Setup(goal ? goal->Reward.get() : nullptr);
    _goalLabel->SetText(goal ? goal->Points : 0);
    _goalClaimedSwitch->SetState(false);
    // The goal stays off until the tutorial calls ChangeGoalActive. Whether it is claimed is
    // worked out again by the next UpdateScore.
    _goalSwitch->SetState(false);
    _isCollectableSwitch->SetState(goal != nullptr);
}

void TrainingPanel::PlaceSpeech() {
    const auto master = OwnGuildMaster();
    // Without data or a guild master this is false, and the separate message is shown.
    const bool isOnLine = _data && master && std::ranges::count(_data->Team1, master->Id, &BattleData::Fighter::Id) > 0;
    _messagePositionSwitch->SetState(isOnLine);
    _guildMasterMessage->SetActive(!isOnLine);
}

void TrainingPanel::OnEnable() {
    BattleBasePanel::OnEnable();
    Listen<ScoreUpdateExecute>(&TrainingPanel::ReleaseOwnScore);
    Listen<Bridge::BattleMove>(&TrainingPanel::OnBattleMove);
    // StepNo catches up only when the result is shown. After the server accepts the roll of step
    // 3, PlayButtonStepNo is 4 while StepNo stays 3 until this event, so readers of StepNo don't
    // run ahead of the screen.
    Listen<ShowRollResultEventData>([this] {
        if (_data) _data->StepNo = _data->PlayButtonStepNo;
    });
    Listen<TutorialBlockedInputClicked>(&TrainingPanel::OnBlockedTap);
    Listen<TutorialStepChangedDataSet>(&TrainingPanel::OnStepChanged);
    Begin();
}

void TrainingPanel::OnDisable() {
    // Rolls whose result was still to be shown go into the data now, so their points are kept and
    // the next Begin draws them.
    CountHeldScore();
    _timer->StopAndHideTimer();
    BattleBasePanel::OnDisable();
}

// Runs too when the screen comes back from behind another one, which has emptied the scene.
void TrainingPanel::Begin() {
    // A result event may have been missed while the panel was off, so the step is brought level
    // here.
    if (_data) _data->StepNo = _data->PlayButtonStepNo;
    const BattleData::FullTeams teams = TeamsAtRest();
    UpdateScore(Score(), teams, true);
    UpdateHeroes({.Teams = teams, .InitialSetup = true, .TeamWon = TeamWon()});
    UpdateBattleState();
    SetupSkirmish();
}

// ---- The training's data

TrainingSkirmish* TrainingPanel::Skirmish() const { return _data && _data->Skirmish ? &*_data->Skirmish : nullptr; }

// False for a training without a skirmish, so TeamWon stays 0 there.
bool TrainingPanel::IsFinished() const { return Skirmish() && Skirmish()->HasEnded(GetCurrentTimestamp()); }

LineScore TrainingPanel::Score() const {
    return _data ? LineScore{_data->CurrentScore(), _data->EnemyScore()} : LineScore();
}

BattleData::FullTeams TrainingPanel::ChangeScore(std::int64_t id, std::int64_t score) {
    return _data ? _data->ChangeScore(id, score) : BattleData::FullTeams();
}

// ---- Scores

void TrainingPanel::Attack(std::int64_t id, std::int64_t score) { UpdateBattle(ChangeScore(id, score)); }

// The teams must come from a ChangeScore that has already run: Score() is read here, after the
// change, and so includes the new points.
void TrainingPanel::UpdateBattle(const BattleData::FullTeams& teams) {
    UpdateScore(Score(), teams, false);
    UpdateHeroes({.Teams = teams, .InitialSetup = IsFinished(), .TeamWon = TeamWon()});
}

void TrainingPanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) {
    // FlyingScore is left out of what is shown. With 120 points in the data and 20 flying, 100 is
    // drawn and kept as DisplayedScore, and a goal of 120 stays unclaimed until a later call finds
    // nothing flying.
    score.Team1 -= FlyingScore();
    BattleBasePanel::UpdateScore(score, fighters, instant);
    _battleScores->SetScores(score.Team1, score.Team2, instant);
    if (!_data) return;
    _data->DisplayedScore = score.Team1;
    const auto& goal = _data->Goal;
    if (goal) _scoreProgress->SetValue(static_cast<float>(score.Team1) / static_cast<float>(goal->Points));
    _goalClaimedSwitch->SetState(goal && score.Team1 >= goal->Points);
}

// Only attacks and crits are held. A second move with the same update number replaces the first
// instead of adding to it.
void TrainingPanel::OnBattleMove(const Bridge::BattleMove& move) {
    if (!_data) return;
    if (move.Type.Value == RollSlotType::Attack) _heldScores[move.UpdateNumber()] = move.Amount.Value;
    if (move.Type.Value == RollSlotType::Crit) _heldScores[move.UpdateNumber()] = move.CritResult.Score.Value;
}

void TrainingPanel::ReleaseOwnScore(const ScoreUpdateExecute& event) {
    // Zero means that no roll of the player was waiting for this update, so there is nothing to
    // count or animate.
    const std::int64_t gain = TakeHeldScore(event.UpdateNumber);
    if (gain <= 0) return;
    // The data gets the points at once and the heroes follow below, but the score display waits
    // for the flight's callback. If the panel is disabled before that, the points are already
    // counted.
    const BattleData::FullTeams teams = ChangeScore(Me().Id.Value, gain);
    FlyIntoScore(gain, event.AnimationStart, LateUntilDisabled([this, teams] { UpdateScore(Score(), teams, false); }));
    UpdateHeroes({.Teams = teams, .TeamWon = TeamWon()});
}

// The map is ordered by update number, so taking from the front stops at the first later roll.
// With 4:10, 6:25 and 9:5 held, a lastUpdate of 6 returns 35 and leaves 9:5. Extracting the
// entries keeps a roll from being counted twice; the default argument takes them all.
std::int64_t TrainingPanel::TakeHeldScore(int lastUpdate) {
    std::int64_t sum = 0;
    while (!_heldScores.empty() && _heldScores.begin()->first <= lastUpdate)
        sum += _heldScores.extract(_heldScores.begin()).mapped();
    return sum;
}

// Changes the data only. A caller that stays on screen has to redraw, as UpdateBattleState does
// with its closing UpdateBattle.
void TrainingPanel::CountHeldScore() {
    if (const std::int64_t score = TakeHeldScore(); score > 0) ChangeScore(Me().Id.Value, score);
}

// ---- The skirmish

void TrainingPanel::StartSkirmish() {
    if (!Skirmish()) return;
    // Must be set first: UpdateBattleState picks its branch by it, and the skirmish behaviour
    // returns early without it.
    Skirmish()->IsStarted = true;
    UpdateBattleState();
    SetupSkirmish();
    RestartHint();
}

void TrainingPanel::SetupSkirmish() {
    _trainingSkirmish->Setup(_data, LateUntilDisabled(&TrainingPanel::UpdateBattle));
}

// Can be called in any state and as often as needed, because it stops the timer and the forced
// step before choosing again. Without a skirmish it only shows the roll and leaves the rest off.
void TrainingPanel::UpdateBattleState() {
    const bool isFinished = IsFinished();
    ShowRoll(!isFinished);
    _finishedLabelSwitch->SetState(isFinished);
    _timer->StopAndHideTimer();
    _forceLastStep.Stop();
    TrainingSkirmish* skirmish = Skirmish();
    if (!skirmish) return;

    if (isFinished) {
        HideWarningAndHint();
        // With the dice gone, nobody would release the roll that they were showing.
        CountHeldScore();
    } else if (skirmish->IsStarted) {
        const std::int64_t end = skirmish->EndTimestamp(GetCurrentTimestamp());
        // At the end this method runs again and takes the finished branch.
        _timer->SetTimer(GetCurrentTimestamp, end, Late(&TrainingPanel::UpdateBattleState));
        // With an end at 1000, the button is given step 5 at 990. It sends that once in place of
        // StepNo and then clears it, so later rolls use the normal step again.
        RunUntilDisabled(_forceLastStep, At(end - CritSeconds, [this] { _playButton->ForceCritAttack = CritStepNo; }));
    } else {
        _timerLabel->SetText(TimeFormatter::FormatToHumanReadable(skirmish->Duration, 2, FindLocalization()));
    }
    UpdateBattle(TeamsAtRest());
}

// ---- Hint and warning

void TrainingPanel::OnClickRoll() {
    // Before the start a roll leaves warning and hint untouched. During the skirmish it clears
    // both and begins a new wait of ten seconds.
    if (!Skirmish() || !Skirmish()->IsStarted) return;
    HideWarningAndHint();
    RestartHint();
}

void TrainingPanel::OnBlockedTap() {
    if (!Skirmish() || IsFinished()) return;
    ShowWarning("TUTORIAL_10_2");
    _tutorialHandHintSwitch->SetState(false);
    // The warning goes after 2 seconds and the hint comes after 10. As both use the same label and
    // switch, the hiding has to be over before the hint appears.
    Run(_hideWarning, After(WarningSeconds, [this] { _warningMessageSwitch->SetState(false); }));
    RestartHint();
}

void TrainingPanel::RestartHint() {
    Run(_showHint, After(HintSeconds, [this] {
            // Callers have checked that there is a skirmish, and Setup stops this routine when it
            // changes the data, so Skirmish() is not tested for null here.
            if (!Skirmish()->IsStarted) return;
            ShowWarning("TUTORIAL_10_HELP");
            _tutorialHandHintSwitch->SetState(true);
        }));
}

void TrainingPanel::ShowWarning(std::string_view tag) {
    const ILocalization* localization = FindLocalization();
    _warningLabel->SetText(localization ? localization->Translate(tag) : "");
    _warningMessageSwitch->SetState(true);
}

void TrainingPanel::HideWarningAndHint() {
    // Both routines stop before the switches go off, since a pending one would otherwise change
    // them again later.
    _hideWarning.Stop();
    _showHint.Stop();
    _warningMessageSwitch->SetState(false);
    _tutorialHandHintSwitch->SetState(false);
}

// ---- What the tutorial points out

void TrainingPanel::ChangeGoalActive(bool state) { _goalSwitch->SetState(state); }

Vector2 TrainingPanel::GoalRewardPosition() const { return _goalTransform->WorldPosition(); }

void TrainingPanel::ChangeDarkVisible(bool state) {
    _darkSwitch->SetState(state);
    _dicesCanvas->OverrideSorting = _guildMasterCanvas->OverrideSorting = state;
}

// A step between two taps leaves the button as it is.
void TrainingPanel::OnStepChanged() {
    const auto* step = GameServices::TutorialManager()->CurrentStep();
    // A blocking step with a tag makes the button dead, and a step that does not block revives it.
    // A blocking step without a tag, or no step at all, changes nothing.
    if (step && !(step->BlockInput && step->Tag.empty())) _isRollDeadSwitch->SetState(step->BlockInput);
}

void TrainingPanel::BumpPlayButton(int times, Callback<> onFinish) {
    // The button is revived even if the current step had made it dead.
    _isRollDeadSwitch->SetState(false);
    Run(Pulse(_playButtonTransform, 1.1f, 0.25, times, std::move(onFinish)));
}

void TrainingPanel::BumpDices(int times, Callback<> onFinish) {
    Run(Pulse(_dicesTransform, 1.2f, 0.35, times, std::move(onFinish)));
}

void TrainingPanel::PlayGiftAnimation(Callback<> onFinish) {
    // Kept until the content reports the animation's end through OnGiftAnimationFinished. A second
    // call before then replaces the first callback, which is not called.
    _giftAnimationFinished = std::move(onFinish);
    _giftAnimationSwitch->SetState(true);
}

void TrainingPanel::OnGiftAnimationFinished() {
    _giftAnimationSwitch->SetState(false);
    _giftAnimationFinished();
}

}  // namespace Velmora
