#pragma once
#include "client/shell/panels/GamePanel.h"
#include "game/model/season/LeaguePreview.h"

namespace Tessane {
class MultiSwitch;
class ScrolledSlots;
}  // namespace Tessane

namespace Velmora {

class SeasonDayInfoSlot;

// The whole ranking of the own division on one tab, and its battles day by day on the other.
class SeasonBattlesPanel : public GamePanel {
public:
    static constexpr int RankingTab = 0, ScheduleTab = 1;

    PanelType Type() const override { return PanelType::SeasonBattles; }
    void RequestRefreshedData() override;

    void OnClickTab(int index);
    void SetShowingDay(const Ref<SeasonDayInfoSlot>& slot, bool centerDay);
    void DisableRewardsTooltip(int slotNo);  // of all rows but that one

protected:
    void OnEnable() override;

private:
    void Refresh();
    void RefreshBattles();
    void RefreshDays();
    void RefreshRanking();
    Routine SetCurrentDay();

    Ref<ScrolledSlots> _slots = Field("_slots"), _days = Field("_days"), _ranking = Field("_ranking");
    Ref<ScrollRect> _daysScroll = Field("_daysScroll");
    std::vector<Ref<MultiSwitch>> _tabs = Field("_tabs"), _bottomButtons = Field("_bottomButtons");

    Bridge::LeaguePreview::Day _showingDay{};
    bool _firstEnter = true;  // the current day has not been centred yet
    Latest _centring;
};

}  // namespace Velmora
