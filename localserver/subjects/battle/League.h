// Who meets whom and when. A round begins every half battle, and in each every guild has a battle: so it always has two
// that are running and one to come. A player's guild meets the three in turn that are most like it. It never meets that
// of another player, which may be its next opponent in the tournament.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

// In World::Saved until the season ends: the last battles of each day, by id, as the schedule has them.
constexpr std::string_view LastResults = "last_results";

bool IsInLeague(const World& world, GuildId guild);
// In a battle of the league or the tournament that is under way between these times, or a part of them. Whoever pairs
// guilds asks this first: nobody has two battles with the same opponent at once.
bool MeetAlready(const World& world, GuildId first, GuildId second, std::int64_t start, std::int64_t end);
bool HasPlayer(const World& world, GuildId guild);  // or gets each new one
std::int64_t RoundSeconds(const World& world);      // from one to the next
// Of the first round that begins at `time` or later: the start, and who meets whom.
std::pair<std::int64_t, std::vector<std::pair<GuildId, GuildId>>> RoundAfter(const World& world, std::int64_t time);
// After he has changed his guild, or lost it.
void FightForNewGuild(World& world, const Player& player, std::int64_t now);
// Whenever players' guilds may have changed: those that do not fight yet enter the league, and with them enough others
// of their division. Each has a running battle at once.
void FillLeague(World& world, std::int64_t now);

// On his own line, in the earliest battle of his guild that is running; the answer gets his fighter. Without such a
// battle it gets a refusal, and the result is false.
bool AddAttackPoints(World& world, const Player& player, std::int64_t points, Document& answer, std::int64_t now);

boost::json::array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now);  // running or to come
Document DescribeForSchedule(const Battle& battle);                                        // for "league_preview"
// For "battle_log", whole: the current battles of a guild and of each kind the one that ended last.
Document DescribeBattles(const World& world, GuildId guild, std::int64_t now);

}  // namespace Server
