#pragma once
#include "client/battle/GuildPair.h"
#include "client/season/league/LeagueRules.h"
#include "client/shell/panels/PanelType.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/ScheduledBattle.h"

namespace Velmora {

// One battle of a schedule: its time until it has begun, then its score. Its template is Widgets/ScheduledBattle.
class ScheduledBattleSlot : public Component {
public:
    void Setup(const Bridge::ScheduledBattle& battle, BattlePhase phase);
    void ShowBattle();  // over the schedule; one that has no id does not open

protected:
    virtual PanelType PreviewType() const { return PanelType::BattlePreview; }

private:
    Ref<GuildPair> _guilds = Field("_guilds");
    Ref<TextSetter> _time = Field("_time"), _debug = Field("_debug", Optional);  // the start's time and date
    Ref<MultiSwitch> _switch = Field("_switch");                                 // 1: it has started
    Ref<MultiSwitch> _phaseSwitch = Field("_phaseSwitch");                       // a BattlePhase
    Ref<MultiSwitch> _myBattleSwitch = Field("_myBattleSwitch"), _enterBattle = Field("_enterBattle");

    std::int64_t _battleId = 0;
    bool _isItMyBattle = false;
};

}  // namespace Velmora
