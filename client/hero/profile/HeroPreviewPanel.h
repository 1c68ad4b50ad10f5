#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class HeroRenderer;
class ProfileHead;
class SkarrowDataLoader;

// Any player's profile. It shows what the model knows at once, and asks the server for the rest.
class HeroPreviewPanel : public GamePanel {
public:
    struct Config {
        std::int64_t HeroId = 0;
    };
    PanelType Type() const override { return PanelType::HeroPreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void OpenHistory();
    void InviteToGuild();

private:
    void OnEnable() override;
    void Refresh();
    void ShowFigure();
    void ShowInviteButton();
    void SendInvitation(const std::string& message);

    Ref<ProfileHead> _head = Field("_head");
    Ref<Label> _message = Field("_message");
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    Ref<SkarrowDataLoader> _skarrowRenderer = Field("_skarrowRenderer", Optional);
    Ref<MultiSwitch> _inviteButtonSwitch = Field("_inviteButtonSwitch");
    Ref<MultiSwitch> _inviteButtonEnabledSwitch = Field("_inviteButtonEnabledSwitch");

    std::int64_t _heroId = 0;
    bool _hasInvited = false;  // in this opening, and was not refused
};

}  // namespace Velmora
