#include "client/guild/search/GuildInviteSlot.h"

#include "client/guild/search/GuildJoinPanel.h"
#include "client/guild/search/JoinRules.h"
#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

constexpr const char* NoInvitation = "Invitation is null";

const Registered<GuildInviteSlot> registered{{"Accept", &GuildInviteSlot::Accept},
                                             {"Reject", &GuildInviteSlot::Reject}};

}  // namespace

void GuildInviteSlot::Setup(const Bridge::GuildInvitation& invitation, int maxGuildSize) {
    const auto guild = KnownGuild(invitation.Guild.Id.Value);
    const auto sender = GameServices::Data()->PlayersInfo.GetPlayer(invitation.Sender.Id.Value);
    _invitationId = invitation.Id.Value;
    _guildId = guild ? guild->Id : 0;

    _name->SetText(guild ? guild->Name.Value : "");
    _counter->SetText(guild ? guild->MembersCount.Value : 0, maxGuildSize);
    _guildBanner->Setup(invitation.Guild.Id.Value);
    _countryFlag->Setup(_guildId);
    _avatar->Setup(sender ? invitation.Sender.Id.Value : 0);
    _avatar->Object().SetActive(sender != nullptr);  // or it would keep the face of an earlier sender
    _description->SetText(sender ? sender->Name() : "");
    _message->SetText(invitation.Message.Value);
    _messageActiveSwitch->SetState(!invitation.Message.Value.empty());
}

void GuildInviteSlot::Accept() {
    const auto refusal = _invitationId
                             ? CheckJoin(*GameServices::Data(), _guildId, GuildMemberLimit(), JoinWay::Invitation)
                             : JoinRefusal{NoInvitation};
    if (!refusal)
        return PanelsManager::Show(PanelType::GuildJoin,
                                   GuildJoinPanel::Config{.GuildId = _guildId, .InvitationId = _invitationId});
    if (!refusal->IsAlert) Services::Log().Warning(refusal->Reason);
    ReportRefusal(*refusal, _guildId, JoinWay::Invitation, _invitationId);
}

void GuildInviteSlot::Reject() {
    if (!_invitationId) return Services::Log().Warning(NoInvitation);
    GameServices::Game()->GuildActions.RejectInvitationToGuild(*_invitationId);
    Object().SetActive(false);
}

}  // namespace Velmora
