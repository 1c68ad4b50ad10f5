// Who may do what to whom in a guild.
#pragma once
#include "game/model/guild/Guilds.h"

namespace Velmora {

inline constexpr int MaxDeputiesInGuild = 2;

enum class ManagementMenuState { GuildMasterToDeputy, GuildMasterToMember, DeputyToMember, BotMenu, Unavailable };

// The menu that the player `myId` gets on that member's row.
ManagementMenuState GetManagementMenuState(const Bridge::Guild& guild, const Bridge::GuildMember& member,
                                           std::int64_t myId);
bool CanMakeAnotherDeputy(const Bridge::Guild& guild);
// The row by which the tips show the guild master a member's menu: never the first, nor the master's own.
std::optional<int> FindTipRow(const Bridge::Guild& guild);

}  // namespace Velmora
