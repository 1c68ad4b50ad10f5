#pragma once
#include "client/battle/line/LiveBattlePanel.h"

namespace Velmora {

class BossEventRankingPreview;
class BossEventStreakBehaviour;
class Qmark;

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

private:
    void Begin() override;
    void FetchBattle() override;
    void ShowAll() override;
    bool HasFighters() const override;
    void OnBattleChanged() override;
    void OnOwnResult() override { UpdateAttackBonus(/*animateStreak=*/true); }
    void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) override;

    void ShowGoldBonusAndHelp();
    void ShowHeroesAtRest(bool hasWon);
    void UpdateBattleState();
    void UpdateRanking(bool initialSetup);
    Routine WatchSkirmish();
    void UpdateAttackBonus(bool animateStreak);

    Ref<MultiSwitch> _isOverSwitch = Field("_isOverSwitch");
    Ref<MultiSwitch> _goldBonusSwitch = Field("_goldBonusSwitch");
    std::vector<Ref<TextSetter>> _goldBonusValues = Field("_goldBonusValues");
    Ref<BossEventStreakBehaviour> _streak = Field("_streak");
    Ref<TextSetter> _ranking = Field("_ranking");
    Ref<BossEventRankingPreview> _rankingPreview = Field("_rankingPreview");
    Ref<Qmark> _qmark = Field("_qmark");

    bool _wasLocationSetUpWithBattle = false;
    Latest _skirmishWatch;
};

}  // namespace Velmora
