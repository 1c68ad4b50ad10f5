#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/panels/LetterPanel.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Lets the player add some words to their application. If that is refused, the words are still there.
class GuildApplicationMessagePanel : public LetterPanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
        // Gets the guild, the text, and what follows when the server has taken the application.
        Callback<std::int64_t, const std::string&, const Callback<>&> ApplyAction = {};
    };
    PanelType Type() const override { return PanelType::GuildApplicationMessagePanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Send();

protected:
    void OnEnable() override;

private:
    void ShowGuild();

    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<Label> _guildName = Field("_guildName");
    Ref<TextSetter> _guildMembersCounter = Field("_guildMembersCounter");
    Ref<MultiSwitch> _guildFullSwitch = Field("_guildFullSwitch");

    Config _config;
};

}  // namespace Velmora
