#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class TournamentBattlesCalendarTab;

// The bracket of the running tournament, stage by stage. The screen keeps its stage between two showings.
class TournamentBattlesCalendarPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::TournamentBattlesCalendar; }
    void Refresh();
    void OnClickTab(int stage);

protected:
    void OnEnable() override;

private:
    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<TextSetter> _stageTitle = Field("_stageTitle"), _date = Field("_date");
    std::vector<Ref<TournamentBattlesCalendarTab>> _tabs = Field("_tabs");  // from stage 1 on

    int _stage = 1;
};

}  // namespace Velmora
