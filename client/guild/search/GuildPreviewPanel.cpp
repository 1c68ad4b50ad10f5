#include "client/guild/search/GuildPreviewPanel.h"

#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

enum class Buttons { None, Join, Apply, ApplicationSent, Invited };

Buttons ButtonsFor(const std::shared_ptr<const Bridge::Guild>& guild) {
    if (!guild || guild == OwnGuild()) return Buttons::None;
    if (guild->ApplicationSent.Value > 0) return Buttons::ApplicationSent;
    if (guild->InvitationExists.Value > 0) return Buttons::Invited;
    return guild->GuildType() == GuildType::Open ? Buttons::Join : Buttons::Apply;
}

const Registered<GuildPreviewPanel> registered{{"JoinGuild", &GuildPreviewPanel::JoinGuild},
                                               {"ApplyToGuild", &GuildPreviewPanel::ApplyToGuild},
                                               {"OnClickTab", &GuildPreviewPanel::OnClickTab}};

}  // namespace

void GuildPreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _guildId = config.As<Config>().GuildId;
    _joinEnabled = config.As<Config>().JoinEnabled;
    ShowGuild();
}

void GuildPreviewPanel::RequestRefreshedData() {
    GameServices::Game()->GuildActions.GetGuildHistory(_guildId);
    ShowGuild();
}

void GuildPreviewPanel::OnEnable() {
    _tabs->SetState(0);
    Listen<Bridge::Guilds>(&GuildPreviewPanel::Refresh);
}

void GuildPreviewPanel::ShowGuild() {
    _achivements->Setup(_guildId);
    _members->Ask(_guildId, Late(&GuildPreviewPanel::Refresh));
    Refresh();
}

void GuildPreviewPanel::Refresh() {
    constexpr std::int64_t nobody = 0;  // as the viewer, so that no row has a menu
    _summary->Setup(_guildId);
    _members->Setup(_guildId, nobody);
    _buttonsSwitch->SetState(_joinEnabled ? ButtonsFor(KnownGuild(_guildId)) : Buttons::None);
    const auto refusal = CheckJoin(*GameServices::Data(), _guildId, GuildMemberLimit(), JoinWay::Join);
    _isJoinDull->SetState(refusal.has_value());
}

void GuildPreviewPanel::JoinGuild() { ShowJoinScreen(_guildId, GuildMemberLimit()); }

void GuildPreviewPanel::ApplyToGuild() { BeginApplication(_guildId); }

}  // namespace Velmora
