#pragma once
#include "client/hero/portrait/HeroImage.h"
#include "client/shell/panels/LetterPanel.h"
#include "client/shell/players/UserAvatar.h"

namespace Velmora {

// Asks for the words that go with an invitation to the guild. Whoever opens it sends the invitation.
class PlayerInvitationMessagePanel : public LetterPanel {
public:
    struct Config {
        std::int64_t PlayerId = 0;
        Callback<const std::string&> InviteAction = {};
    };
    PanelType Type() const override { return PanelType::PlayerInvitationMessagePanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Send();

private:
    void OnEnable() override;
    void ShowPlayer();

    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<HeroImage> _heroImage = Field("_heroImage");
    Ref<Label> _playerName = Field("_playerName");
    Config _config;
};

}  // namespace Velmora
