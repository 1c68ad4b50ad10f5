#pragma once
#include "client/battle/line/LineState.h"
#include "client/battle/line/LiveBattlePanel.h"

namespace Velmora {

class AttackPointsTooltip;
class BattleScores;
class BattlegroundNameSetter;
class GuildBanner;
class LineOutcome;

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

    void OnTapToClose();  // closes a preview, and the screen below it
    void ShareLineInChat();

protected:
    void OnDisable() override;
    void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) override;

private:
    void Begin() override;
    void FetchBattle() override;
    void ShowAll() override;
    bool HasFighters() const override;
    void OnBattleChanged() override;

    void AskForBattle();
    void ShowGuilds();
    void ShowHeroesAtRest();
    void UpdateTotalScore();

    void UpdateLineState();
    void ShowOutcome(bool isShown);
    void AskForLineState();

    Routine WatchSkirmish();
    void UpdateAttackBonus();

    Ref<BattleScores> _battleScores = Field("_battleScores");
    Ref<GuildBanner> _guildBanner1 = Field("_guildBanner1"), _guildBanner2 = Field("_guildBanner2");
    Ref<TextSetter> _totalScore1 = Field("_totalScore1"), _totalScore2 = Field("_totalScore2");
    Ref<MultiSwitch> _totalScoreSwitch = Field("_totalScoreSwitch");
    Ref<MultiSwitch> _isPreviewSwitch = Field("_isPreviewSwitch");
    Ref<MultiSwitch> _isWatchedOnlySwitch = Field("_isWatchedOnlySwitch", Optional);  // without a roll
    Ref<LineOutcome> _outcome = Field("_outcome");
    Ref<SceneObject> _shareInfo = Field("_shareInfo");
    Ref<AttackPointsTooltip> _attackPoints = Field("_attackPoints");
    Ref<BattlegroundNameSetter> _battlegroundName = Field("_battlegroundName", Optional);

    bool _isPreview = false;
    LineState _lineState = LineState::Unknown;  // as it was last shown
    Latest _linePoll, _skirmishWatch;
};

}  // namespace Velmora
