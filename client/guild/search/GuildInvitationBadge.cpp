#include "client/guild/search/GuildInvitationBadge.h"

#include "client/guild/search/SeenInvitations.h"
#include "engine/content/Registered.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<GuildInvitationBadge> registered;

void GuildInvitationBadge::OnEnable() {
    Listen<Bridge::NewGuildInvitation>(&GuildInvitationBadge::Refresh);
    Listen<Bridge::GuildInvitationList>(&GuildInvitationBadge::Refresh);
    Listen<GuildInvitationsSeenEventData>(&GuildInvitationBadge::Refresh);
    Refresh();
}

void GuildInvitationBadge::Refresh() { _switch->SetState(HasUnseenInvitation()); }

}  // namespace Velmora
