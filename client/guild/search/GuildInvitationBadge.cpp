#include "client/guild/search/SeenInvitations.h"
#include "client/shell/widgets/Badge.h"
#include "engine/content/Registered.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {
namespace {

// On while an invitation waits that the search has not shown yet. Its template is Widgets/GuildInvitationBadge.
class GuildInvitationBadge
    : public Badge<Bridge::NewGuildInvitation, Bridge::GuildInvitationList, GuildInvitationsSeenEventData> {
    bool IsOn() const override { return HasUnseenInvitation(); }
};

const Registered<GuildInvitationBadge> registered;

}  // namespace
}  // namespace Velmora
