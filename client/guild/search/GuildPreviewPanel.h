#pragma once
#include "client/guild/members/GuildAchivements.h"
#include "client/guild/members/GuildMemberList.h"
#include "client/guild/members/GuildSummary.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Another guild, with its members and its history.
class GuildPreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
        bool JoinEnabled = false;
    };
    PanelType Type() const override { return PanelType::GuildPreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void JoinGuild();
    void ApplyToGuild();
    void OnClickTab(int index) { _tabs->SetState(index); }

protected:
    void OnEnable() override;

private:
    void ShowGuild();
    void Refresh();

    Ref<GuildSummary> _summary = Field("_summary");
    Ref<GuildMemberList> _members = Field("_members");
    Ref<GuildAchivements> _achivements = Field("_achivements");
    Ref<MultiSwitch> _buttonsSwitch = Field("_buttonsSwitch");
    Ref<MultiSwitch> _isJoinDull = Field("_isJoinDull");  // while the guild would refuse the player
    Ref<MultiSwitch> _tabs = Field("_tabs");

    std::int64_t _guildId = 0;
    bool _joinEnabled = false;
};

}  // namespace Velmora
