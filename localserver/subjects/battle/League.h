// Who meets whom and when. A round begins every half battle, and in each every guild meets the next of the others: so a
// guild always has two running battles and one to come.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

void OpenLeague(World& world, std::int64_t now);  // round 0 is half over, and round 1 begins
void AdvanceLeague(World& world, std::int64_t now);

boost::json::array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now);  // running or to come
// For "battle_log", whole: the current battles of a guild and the one that ended last.
Document DescribeBattles(const World& world, GuildId guild, std::int64_t now);
boost::json::array DescribeRanking(const World& world);   // for "league_ranking"
boost::json::array DescribeSchedule(const World& world);  // for "league_preview"
Document DescribeSeason(std::int64_t now);                // for "season"

}  // namespace Server
