#pragma once
#include "client/battle/home/BattleSlots.h"
#include "client/shell/panels/GamePanel.h"
#include "client/shell/widgets/EventThrottler.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

// The home screen: the battles of the player's guild that are running or to come, and the one that ended last.
class MainPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Main; }
    void Refresh();

protected:
    void OnEnable() override;

private:
    Routine AskForBattlesAt(std::int64_t timestamp);

    Ref<BattleSlots> _slots = Field("_slots");
    Ref<BattleSlots> _finishedBattles = Field("_finishedBattles", Optional);
    Ref<MultiSwitch> _hasBattlesSwitch = Field("_hasBattlesSwitch");
    Ref<MultiSwitch> _hasFinishedBattlesSwitch = Field("_hasFinishedBattlesSwitch", Optional);

    EventThrottler _throttler;
    Latest _listRefresh;
};

}  // namespace Velmora
