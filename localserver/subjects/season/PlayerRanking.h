// The season's ranking of players, by the points of their passes.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

// "players_season_ranking", with the "pinfo" and the "season_rank_pos" of those in it.
void AddPlayerRanking(const World& world, Document& news, std::int64_t now);

}  // namespace Server
