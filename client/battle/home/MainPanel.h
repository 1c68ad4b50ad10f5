#pragma once
#include "client/battle/home/BattleSlots.h"
#include "client/shell/panels/GamePanel.h"
#include "client/shell/widgets/EventThrottler.h"

namespace Tessane {
class MultiSwitch;
class Slots;
}  // namespace Tessane

namespace Velmora {

class DrevikRanking;
class NewSeasonBanner;

// The home screen: the battles of the player's guild that are running or to come, the results that wait to be claimed,
// and the battle that ended last.
class MainPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Main; }
    void RequestRefreshedData() override;
    void Refresh();

protected:
    void OnEnable() override;

private:
    Routine AskForBattlesAt(std::int64_t timestamp);

    Ref<BattleSlots> _slots = Field("_slots");
    Ref<BattleSlots> _finishedBattles = Field("_finishedBattles", Optional);
    Ref<SceneObject> _season = Field("_season", Optional);
    Ref<Slots> _battleRewards = Field("_battleRewards");
    Ref<NewSeasonBanner> _newSeasonBanner = Field("_newSeasonBanner");
    Ref<DrevikRanking> _ranking = Field("_ranking", Optional);
    Ref<MultiSwitch> _hasBattlesSwitch = Field("_hasBattlesSwitch");
    Ref<MultiSwitch> _hasFinishedBattlesSwitch = Field("_hasFinishedBattlesSwitch", Optional);

    EventThrottler _throttler;
    Latest _listRefresh;
};

}  // namespace Velmora
