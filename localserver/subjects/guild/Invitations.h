// The invitations of guilds to players.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

bool IsInvitedTo(const Player& player, GuildId guild);

}  // namespace Server
