#pragma once
#include "client/hero/profile/HistoryNumber.h"
#include "client/hero/profile/ProfileHead.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"

namespace Velmora {

// What a player has won: in all, and season by season.
class HeroHistoryPanel : public GamePanel {
public:
    struct Config {
        std::int64_t HeroId = 0;
    };
    PanelType Type() const override { return PanelType::HeroHistory; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void SwitchIndividualTooltip(bool state);  // tells the player's own trophies apart, if there are any

private:
    void OnEnable() override;
    void ShowHistory();

    Ref<ProfileHead> _head = Field("_head");
    HistoryNumber _wonLines{Field("_wonLines"), Field("_wonLinesSwitch")};
    HistoryNumber _wonBattles{Field("_wonBattles"), Field("_wonBattlesSwitch")};
    HistoryNumber _seasons{Field("_seasons"), Field("_seasonsSwitch")};
    HistoryNumber _bosses{Field("_bosses"), Field("_bossesSwitch")};
    HistoryNumber _tanks{Field("_tanks"), Field("_tanksSwitch")};
    HistoryNumber _playerTrophies{Field("_playerTrophies"), Field("_playerTrophiesSwitch")};
    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<MultiSwitch> _hasSeasonsSwitch = Field("_hasSeasonsSwitch");
    Ref<MultiSwitch> _tooltipSwitchBroadcast = Field("_tooltipSwitchBroadcast", Optional);
    HistoryNumber _wonSeasonPass{Field("_wonSeasonPass", Optional), Field("_wonSeasonPassSwitch", Optional)};
    HistoryNumber _wonGoldRush{Field("_wonGoldRush", Optional), Field("_wonGoldRushSwitch", Optional)};
    HistoryNumber _wonChestRush{Field("_wonChestRush", Optional), Field("_wonChestRushSwitch", Optional)};
    std::int64_t _heroId = 0;
};

}  // namespace Velmora
