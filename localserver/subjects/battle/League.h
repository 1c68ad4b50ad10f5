// Who meets whom and when. A round begins every half battle, and every guild has a battle in each round. So a guild
// always has two running battles and one to come. A player's guild meets three others in turn, those that are most like
// it. It never meets another player's guild here, since that may be its next opponent in the tournament.
#pragma once
#include "localserver/subjects/battle/Battles.h"

namespace Server {

// In World::Saved until the season ends: the last battles of each day, by id, as the schedule has them.
constexpr std::string_view LastResults = "last_results";

bool IsInLeague(const World& world, GuildId guild);
// Whether the two have a battle in the league or the tournament at any time between `start` and `end`. Whoever pairs
// guilds asks this first: nobody has two battles with the same opponent at once.
bool MeetAlready(const World& world, GuildId first, GuildId second, std::int64_t start, std::int64_t end);
bool HasPlayer(const World& world, GuildId guild);  // or each new player joins it
std::int64_t RoundSeconds(const World& world);      // from one to the next
// The start of the first round that begins at `time` or later, and who meets whom in it.
std::pair<std::int64_t, std::vector<std::pair<GuildId, GuildId>>> RoundAfter(const World& world, std::int64_t time);
// Call it after the player has changed or lost their guild.
void FightForNewGuild(World& world, const Player& player, std::int64_t now);
// Call it whenever players' guilds may have changed. Those that do not fight yet enter the league, with enough others
// of their division, and each has a running battle at once.
void FillLeague(World& world, std::int64_t now);

// Adds attack points on the player's own line, in the earliest running battle of their guild. The answer gets the
// player's fighter. Without such a battle it gets a refusal, and the result is false.
bool AddAttackPoints(World& world, const Player& player, std::int64_t points, Document& answer, std::int64_t now);

boost::json::array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now);  // running or to come
Document DescribeForSchedule(const Battle& battle);                                        // for "league_preview"
// For "battle_log": the guild's current battles, and of each kind the one that ended last. All of them are whole.
Document DescribeBattles(const World& world, GuildId guild, std::int64_t now);

}  // namespace Server
