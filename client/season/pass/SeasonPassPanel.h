#pragma once
#include "client/season/pass/SeasonPassTierSlot.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora {

// The season's ladder of tiers, and on its second tab the ranking of the players. Opening it counts as having seen the
// tiers that wait.
class SeasonPassPanel : public GamePanel {
public:
    static constexpr int TiersTab = 0, RankingTab = 1;

    PanelType Type() const override { return PanelType::SeasonPassPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;
    void Refresh();

    void ShowTiers() { ShowTab(TiersTab); }
    void ShowRanking() { ShowTab(RankingTab); }
    void OnClickBuyPass();
    void OnSpecialTierClick();

protected:
    void OnEnable() override;

private:
    void ShowTab(int tab);
    void UpdateSpecialTierSlot();
    bool IsVisibleSlot(const Component& slot) const;  // or scrolled past

    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<ScrollRect> _scroll = Field("_scroll");
    Ref<TextSetter> _points = Field("_points");
    Ref<TextSetter> _specialTierLabel = Field("_specialTierLabel");  // gets the points and the kind of reward
    Ref<ItemSlot> _specialTierReward = Field("_specialTierReward");
    Ref<MultiSwitch> _specialTierSwitch = Field("_specialTierSwitch");
    Ref<MultiSwitch> _havePremiumPassSwitch = Field("_havePremiumPassSwitch");
    Ref<SceneObject> _progressBarBackground = Field("_progressBarBackground");  // the piece before the first tier
    Ref<SceneObject> _progressBarForeground = Field("_progressBarForeground");
    Ref<MultiSwitch> _tabs = Field("_tabs");

    std::vector<Ref<SeasonPassTierSlot>> _tiers;
    int _currentSpecialTierIndex = -1;
    Latest _specialTierUpdate;
};

}  // namespace Velmora
