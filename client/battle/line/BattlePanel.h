#pragma once
#include "client/battle/line/LiveBattlePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

class AssetImageLoader;
class AttackPointsTooltip;
class BattlePlayButton;
class BattleScores;
class BattlegroundNameSetter;
class EmojiTooltip;
class GuildBanner;
class LineOutcome;
class TimerWithThresholdsBehaviour;

// One line of a battle between two guilds, on which the player rolls. The screen of a tournament battle takes the same
// Config.
class BattlePanel : public LiveBattlePanel {
public:
    struct Config {
        std::int64_t BattleId = 0;
        int Line = 0;
        bool IsPreview = false;  // over the former screen, without menu and share button
    };
    PanelType Type() const override { return PanelType::Battle; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;
    bool ShouldPlayMusic() const override { return FindBattle() && !IsLineFinished(); }

    void OnTapToClose();  // of a preview, and the screen below it
    void ShareLineInChat();
    void HideTimerNearEnd();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) override;

private:
    void ShowLinePoints();
    void Begin();
    void WatchLine();
    void FetchBattle();
    void InitialSetup();
    void ShowGuilds();
    void OnBattleLog();
    void UpdateBattleState();
    void ShowOutcome(bool isShown);
    void StopCountdown();
    void OnLineEnd();
    void AskForLineState();
    void UpdateTotalScore();
    Routine WatchSkirmish();
    void UpdateAttackBonus();

    Ref<BattlePlayButton> _playButton = Field("_playButton");
    Ref<TimerWithThresholdsBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _nearEndSwitch = Field("_nearEndSwitch");
    Ref<GenericTimerBehaviour> _startTimer = Field("_startTimer");  // until the battle begins
    Ref<BattleScores> _battleScores = Field("_battleScores");
    Ref<GuildBanner> _guildBanner1 = Field("_guildBanner1"), _guildBanner2 = Field("_guildBanner2");
    Ref<TextSetter> _totalScore1 = Field("_totalScore1"), _totalScore2 = Field("_totalScore2");
    Ref<MultiSwitch> _totalScoreSwitch = Field("_totalScoreSwitch");
    Ref<TextSetter> _linePointsText = Field("_linePointsText");
    Ref<MultiSwitch> _linePointsSwitch = Field("_linePointsSwitch");
    Ref<MultiSwitch> _lineTierSwitch = Field("_lineTierSwitch", Optional);
    int _showLinePointsThreshold = Field("_showLinePointsThreshold", 1);
    Ref<MultiSwitch> _attackBonusSwitch = Field("_attackBonusSwitch");
    Ref<TextSetter> _attackBonusValue = Field("_attackBonusValue");
    Ref<MultiSwitch> _horseActiveSwitch = Field("_horseActiveSwitch");
    Ref<AssetImageLoader> _horseIconLoader = Field("_horseIconLoader");
    Ref<MultiSwitch> _isPreviewSwitch = Field("_isPreviewSwitch");
    Ref<MultiSwitch> _isWatchedOnlySwitch = Field("_isWatchedOnlySwitch", Optional);  // without a roll
    Ref<LineOutcome> _outcome = Field("_outcome");
    Ref<SceneObject> _shareInfo = Field("_shareInfo");
    Ref<AttackPointsTooltip> _attackPoints = Field("_attackPoints");
    Ref<BattlegroundNameSetter> _battlegroundName = Field("_battlegroundName", Optional);
    Ref<EmojiTooltip> _emojiTooltip = Field("_emojiTooltip", Optional);

    bool _isPreview = false;
    bool _isWatching = false;  // from the frame after the enabling
    bool _isCountingDown = false;
    EventThrottler _throttler;
    Latest _beginning, _linePoll, _skirmishWatch;
};

}  // namespace Velmora
