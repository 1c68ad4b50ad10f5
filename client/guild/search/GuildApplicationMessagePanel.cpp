#include "client/guild/search/GuildApplicationMessagePanel.h"

#include "client/guild/search/JoinRules.h"
#include "client/guild/search/Joining.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildApplicationMessagePanel> registered{{"Send", &GuildApplicationMessagePanel::Send}};

void GuildApplicationMessagePanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    ShowGuild();
}

void GuildApplicationMessagePanel::OnEnable() {
    Listen<Bridge::Guilds>(&GuildApplicationMessagePanel::ShowGuild);
    LetterPanel::OnEnable();
}

void GuildApplicationMessagePanel::ShowGuild() {
    const auto guild = KnownGuild(_config.GuildId);
    _guildBanner->Setup(_config.GuildId);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildMembersCounter->SetText(guild ? guild->MembersCount.Value : 0, GuildMemberLimit());
    _guildFullSwitch->SetState(guild && IsFull(*guild, GuildMemberLimit()));
}

void GuildApplicationMessagePanel::Send() {
    if (_config.GuildId > 0)
        _config.ApplyAction(_config.GuildId, _inputField->Text(), LateUntilDisabled([this] { Close(); }));
}

}  // namespace Velmora
