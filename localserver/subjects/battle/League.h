// Who meets whom and when. A round begins every half battle, and in each every guild meets the next of the others: so a
// guild always has two running battles and one to come.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

bool IsInLeague(const World& world, GuildId guild);
// After he has changed his guild, or lost it. One that does not fight yet enters the league, with a running battle.
void FightForNewGuild(World& world, const Player& player, std::int64_t now);

// On his own line, in the earliest battle of his guild that is running; the answer gets his fighter. Without such a
// battle it gets a refusal, and the result is false.
bool AddAttackPoints(World& world, const Player& player, std::int64_t points, Document& answer, std::int64_t now);

boost::json::array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now);  // running or to come
// For "battle_log", whole: the current battles of a guild and of each kind the one that ended last.
Document DescribeBattles(const World& world, GuildId guild, std::int64_t now);

}  // namespace Server
