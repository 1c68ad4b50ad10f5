#pragma once
#include "client/battle/line/LiveBattlePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class AssetImageLoader;
class BattlePlayButton;
class BossEventRankingPreview;
class BossEventStreakBehaviour;
class EmojiTooltip;
class Qmark;
class TimerWithThresholdsBehaviour;

// The fight against the boss of an event. It has one line.
class BossEventPanel final : public LiveBattlePanel {
public:
    struct Config {
        std::int64_t BossEventId = 0;  // of its battle
    };
    PanelType Type() const override { return PanelType::BossEvent; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void OpenRanking();
    void HideTimerNearEnd() { _nearEndSwitch->SetState(1); }

private:
    void OnEnable() override;
    void OnDisable() override;
    void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) override;

    void Begin();
    void WatchEvent();
    void InitialSetup();
    void OnBattleLog();
    void OnOwnResult(const ScoreUpdateExecute& event);
    void ShowGoldBonusAndHelp();
    void ShowHeroesAtRest(bool hasWon);
    void UpdateBattleState();
    void UpdateRanking(bool initialSetup);
    Routine WatchSkirmish();
    void UpdateAttackBonus(bool animateStreak);

    Ref<BattlePlayButton> _playButton = Field("_playButton");
    Ref<TimerWithThresholdsBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _nearEndSwitch = Field("_nearEndSwitch");
    Ref<MultiSwitch> _attackBonusSwitch = Field("_attackBonusSwitch");
    Ref<TextSetter> _attackBonusValue = Field("_attackBonusValue");
    Ref<MultiSwitch> _horseActiveSwitch = Field("_horseActiveSwitch");
    Ref<AssetImageLoader> _horseIconLoader = Field("_horseIconLoader");
    Ref<MultiSwitch> _goldBonusSwitch = Field("_goldBonusSwitch");
    std::vector<Ref<TextSetter>> _goldBonusValues = Field("_goldBonusValues");
    Ref<BossEventStreakBehaviour> _streak = Field("_streak");
    Ref<TextSetter> _ranking = Field("_ranking");
    Ref<BossEventRankingPreview> _rankingPreview = Field("_rankingPreview");
    Ref<Qmark> _qmark = Field("_qmark");
    Ref<EmojiTooltip> _emojiTooltip = Field("_emojiTooltip", Optional);

    bool _isWatching = false;       // from the frame after the enabling
    bool _isSceneKnown = false;     // it was set up with the battle at hand
    std::int64_t _flyingScore = 0;  // of the own move that is released, and has not landed
    EventThrottler _throttler;
    Latest _beginning, _skirmishWatch;
};

}  // namespace Velmora
