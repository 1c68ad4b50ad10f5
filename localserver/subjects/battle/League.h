// Who meets whom and when. A round begins every half battle, and in each every guild meets the next of the others: so a
// guild always has two running battles and one to come.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

// In World::Saved until the season ends: the last battles of each day, by id, as the schedule has them.
constexpr std::string_view LastResults = "last_results";

bool IsInLeague(const World& world, GuildId guild);
// The first guild stays, the others turn round it, and those who face each other meet. Nobody sits out: one of an odd
// number meets two.
std::vector<std::pair<GuildId, GuildId>> PairsOf(std::vector<GuildId> guilds, std::int64_t round);
std::int64_t RoundSeconds(const World& world);  // from one to the next
// Of the first round that begins at `time` or later: the start, and who meets whom.
std::pair<std::int64_t, std::vector<std::pair<GuildId, GuildId>>> RoundAfter(const World& world, std::int64_t time);
// After he has changed his guild, or lost it. One that does not fight yet enters the league, with a running battle.
void FightForNewGuild(World& world, const Player& player, std::int64_t now);

// On his own line, in the earliest battle of his guild that is running; the answer gets his fighter. Without such a
// battle it gets a refusal, and the result is false.
bool AddAttackPoints(World& world, const Player& player, std::int64_t points, Document& answer, std::int64_t now);

boost::json::array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now);  // running or to come
Document DescribeForSchedule(const Battle& battle);                                        // for "league_preview"
// For "battle_log", whole: the current battles of a guild and of each kind the one that ended last.
Document DescribeBattles(const World& world, GuildId guild, std::int64_t now);

}  // namespace Server
