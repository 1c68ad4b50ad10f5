// What a player has won, by season and guild.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// In the order of the client's rows.
enum class Win { Line, Battle, GuildTrophy, Boss, Tank, SeasonPass, GoldRush, ChestRush, Count };

// In the running season, for the player's present guild.
void NoteWin(const World& world, Player& player, Win win, std::int64_t times = 1);

}  // namespace Server
