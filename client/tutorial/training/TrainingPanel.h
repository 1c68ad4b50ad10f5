#pragma once
#include "client/battle/line/BattleBasePanel.h"
#include "client/tutorial/training/TrainingData.h"

#include <limits>
#include <map>

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class ProgressBar;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class AttackPointsTooltip;
class BattleScores;
class GuildBanner;
class HeroRenderer;
class ItemSlot;
class TrainingBehaviour;
class TrainingPlayButton;
class TrainingSkirmishBehaviour;

// The line of a training. The dice are the server's; all scores are counted here, in the training's data.
class TrainingPanel : public BattleBasePanel {
public:
    struct Config {
        std::int64_t TrainingId = 0;
    };
    PanelType Type() const override { return PanelType::TrainingPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    // For the tutorial.
    void Attack(std::int64_t id, std::int64_t score);  // that fighter scores
    void StartSkirmish();
    void ChangeGoalActive(bool state);
    void ChangeDarkVisible(bool state);  // dice and guild master stay above the dark
    void BumpPlayButton(int times, Callback<> onFinish);
    void BumpDices(int times, Callback<> onFinish);
    void PlayGiftAnimation(Callback<> onFinish);
    Vector2 GoalRewardPosition() const;
    Ref<AttackPointsTooltip> AttackPoints() const { return _attackPoints; }
    // The first two owners of the line. Missing in Kestrow.
    Ref<HeroRenderer> OurHero() const { return _ourHero; }
    Ref<HeroRenderer> GmHero() const { return _gmHero; }

    void OnClickRoll();
    void OnGiftAnimationFinished();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) override;

private:
    void ShowGoal();
    void PlaceSpeech();
    void Begin();
    void SetupSkirmish();

    TrainingSkirmish* Skirmish() const;  // or null
    bool IsFinished() const;
    int TeamWon() const { return IsFinished() ? 1 : 0; }  // the player never loses
    LineScore Score() const;
    BattleData::FullTeams ChangeScore(std::int64_t id, std::int64_t score);
    BattleData::FullTeams TeamsAtRest() { return ChangeScore(0, 0); }  // nobody has just scored

    void UpdateBattleState();
    void UpdateBattle(const BattleData::FullTeams& teams);
    void OnBattleMove(const Bridge::BattleMove& move);
    void ReleaseOwnScore(const ScoreUpdateExecute& event);
    std::int64_t TakeHeldScore(int lastUpdate = std::numeric_limits<int>::max());
    void CountHeldScore();

    void OnStepChanged();
    void RestartHint();
    void OnBlockedTap();
    void ShowWarning(std::string_view tag);
    void HideWarningAndHint();

    Ref<MultiSwitch> _isCollectableSwitch = Field("_isCollectableSwitch");  // there is a goal
    Ref<TrainingPlayButton> _playButton = Field("_playButton");
    // The button takes no taps during a speech, nor while the tutorial waits for a tap elsewhere.
    Ref<MultiSwitch> _isRollDeadSwitch = Field("_isRollDeadSwitch");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<Label> _timerLabel = Field("_timerLabel");  // the skirmish's length, before its start
    Ref<BattleScores> _battleScores = Field("_battleScores");
    Ref<GuildBanner> _guildBanner1 = Field("_guildBanner1"), _guildBanner2 = Field("_guildBanner2");
    Ref<ProgressBar> _scoreProgress = Field("_scoreProgress");
    Ref<MultiSwitch> _goalSwitch = Field("_goalSwitch"), _goalClaimedSwitch = Field("_goalClaimedSwitch");
    Ref<ItemSlot> _goalReward = Field("_goalReward");
    Ref<TextSetter> _goalLabel = Field("_goalLabel");
    Ref<SceneObject> _goalTransform = Field("_goalTransform"), _playButtonTransform = Field("_playButtonTransform");
    Ref<SceneObject> _dicesTransform = Field("_dicesTransform");
    Ref<MultiSwitch> _darkSwitch = Field("_darkSwitch");
    Ref<Canvas> _dicesCanvas = Field("_dicesCanvas"), _guildMasterCanvas = Field("_guildMasterCanvas");
    Ref<SceneObject> _guildMasterMessage = Field("_guildMasterMessage");  // off while he fights on the line himself
    Ref<TrainingBehaviour> _trainingBehaviour = Field("_trainingBehaviour");
    Ref<TrainingSkirmishBehaviour> _trainingSkirmish = Field("_trainingSkirmish");
    Ref<MultiSwitch> _finishedLabelSwitch = Field("_finishedLabelSwitch");
    Ref<MultiSwitch> _messagePositionSwitch = Field("_messagePositionSwitch");
    Ref<AttackPointsTooltip> _attackPoints = Field("_attackPoints");
    Ref<HeroRenderer> _ourHero = Field("_ourHero", Optional), _gmHero = Field("_gmHero", Optional);
    Ref<MultiSwitch> _warningMessageSwitch = Field("_warningMessageSwitch");
    Ref<Label> _warningLabel = Field("_warningLabel");
    Ref<MultiSwitch> _giftAnimationSwitch = Field("_giftAnimationSwitch");
    Ref<MultiSwitch> _tutorialHandHintSwitch = Field("_tutorialHandHintSwitch");

    std::shared_ptr<TrainingData> _data;
    std::map<int, std::int64_t> _heldScores;  // of the player's rolls, by update number, until their result is shown
    Latest _hideWarning, _showHint, _forceLastStep;
    Callback<> _giftAnimationFinished;
};

}  // namespace Velmora
