#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class GuildAchivements;
class GuildMemberList;
class GuildSummary;

// The player's guild with its members and its history, and what its leaders may do with it. Without a guild, the way to
// one.
class GuildPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
    };
    PanelType Type() const override { return PanelType::Guild; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void OnClickTab(int index);
    void ShowGmMenu();  // or hides it
    void EditDetails();
    void EditBanner();
    void ShowGuildApplications();
    void OnTapMove();

protected:
    void OnEnable() override;

private:
    void Refresh();
    void CloseGmMenu();
    void CloseLeadersScreens();  // which the menu has opened
    void ShowTips();

    Ref<GuildSummary> _summary = Field("_summary");
    Ref<GuildMemberList> _members = Field("_members");
    Ref<GuildAchivements> _achivements = Field("_achivements");
    Ref<MultiSwitch> _tabs = Field("_tabs");
    Ref<MultiSwitch> _hasGuildSwitch = Field("_hasGuildSwitch");
    Ref<MultiSwitch> _controlMenuSwitch = Field("_controlMenuSwitch");  // 1 for the master and the deputies
    Ref<MultiSwitch> _guildMasterButtonsSwitch = Field("_guildMasterButtonsSwitch");
    Ref<MultiSwitch> _gmMenuSwitch = Field("_gmMenuSwitch");
    std::vector<Ref<SceneObject>> _gmTipsPositions = Field("_gmTipsPositions");  // the third: where a row has its menu

    std::int64_t _guildId = 0;
    Latest _tips;
};

}  // namespace Velmora
