// One battle: who stands on its lines, how they score, and how its lines end.
#pragma once
#include "localserver/world/Kept.h"
#include "localserver/world/Player.h"

#include <array>
#include <vector>

namespace Server {

constexpr std::int64_t LineCount = 10;
constexpr std::int64_t PlayersLine = LineCount - 1;  // the one that players own

enum class BattleKind { League, Tournament, BossEvent };
BOOST_DESCRIBE_ENUM(BattleKind, League, Tournament, BossEvent)

// Its teams are 1 and 2; 0 is neither. A boss event has one line, on which every guild is team 1.
struct Battle {
    std::int64_t Start() const { return NumberIn(Wire, "livets"); }
    std::int64_t EndOf(std::int64_t line) const { return Start() + (line + 1) * NumberIn(Wire, "linesec"); }
    std::int64_t Lines() const { return NumberIn(Wire, "linescnt"); }
    std::int64_t End() const { return EndOf(Lines() - 1); }
    std::int64_t FinishedLines() const { return NumberIn(Wire, "finline"); }
    bool HasEnded() const { return FinishedLines() == Lines(); }
    GuildId GuildOf(std::int64_t team) const { return NumberIn(Wire, team == 1 ? "guild1" : "guild2"); }
    std::int64_t TeamOf(GuildId guild) const;
    std::int64_t Winner() const;  // by the points so far
    boost::json::array& Fighters(std::int64_t line) { return Wire.at("fighters").at(Key(line)).as_array(); }
    // Call it after each change: only what is marked is saved, and sent to a client that comes back.
    void MarkChanged();

    BattleId Id = 0;
    Document Wire;                           // its entry in "battle_log"
    std::array<std::int64_t, 3> LinesWon{};  // by team
    std::int64_t ScoreTime = 0;              // when one of the world's own people last scored
    BattleKind Kind = BattleKind::League;
    mutable bool IsSaved = false;
};
BOOST_DESCRIBE_STRUCT(Battle, (), (Id, Wire, LinesWon, ScoreTime, Kind))

// What a subject does after the last line of each battle of a kind, as one object in its file.
struct AtBattleEnd {
    using Finishing = void (*)(World& world, const Battle& battle, std::int64_t now);
    AtBattleEnd(BattleKind kind, Finishing finish);
};

struct Standing {
    std::int64_t LinesWon = 0, BattlesWon = 0, BattlesDone = 0;
};
BOOST_DESCRIBE_STRUCT(Standing, (), (LinesWon, BattlesWon, BattlesDone))

// World::State has it.
struct League {
    static constexpr std::string_view Name = "league";

    std::vector<GuildId> Guilds;            // those that fight
    std::map<BattleId, Battle> Battles;     // of every kind
    std::map<GuildId, Standing> Standings;  // of this season
    // When the clock leaps over the season's end, what was fought after it: by the start of its season.
    std::map<std::int64_t, std::map<GuildId, Standing>> LaterStandings;
    std::int64_t Origin = 0;  // the start of round 0
    std::int64_t NextRound = 0;
    std::int64_t PlayedUpTo = 0;
};
BOOST_DESCRIBE_STRUCT(League, (), (Guilds, Battles, Standings, LaterStandings, Origin, NextRound, PlayedUpTo))

Standing& StandingAt(World& world, GuildId guild, std::int64_t end);  // where what ended at `end` counts

// Gives it an id that no server on this data folder has used, and puts it among the battles. Nobody is told.
Battle& AddBattle(World& world, Battle battle);
Battle NewBattle(World& world, GuildId first, GuildId second, std::int64_t start, std::int64_t lineSeconds);
Document NewFighter(PlayerId id, const Document& person, std::int64_t team, bool isOwner);
// Makes the player an owner of the last line, which is open as long as the battle. Gives false, and does nothing, if
// the battle is not one of their guild.
bool Enlist(Battle& battle, const Player& player);
// Takes the player off all open lines, and gives those on which they stood.
std::vector<std::int64_t> Discharge(Battle& battle, const Player& player);
// Gives the player's fighters their present name, look and mount. The result is the lines on which that makes a
// difference.
std::vector<std::int64_t> RenewFighters(Battle& battle, const Player& player);
// Where one of the world's own people looks like the player now, another one takes over with the same score.
void ReplaceTwins(World& world, Battle& battle, const Player& player, std::int64_t now);
// A player who does not stand on the line yet joins it as a helper.
Document& FighterOf(Battle& battle, std::int64_t line, const Player& player);

// Lets people score and lines end, up to `now`. However far that is, it pushes at most once for each line.
void Play(World& world, Battle& battle, std::int64_t now);

// For "battle_log": the battle's state with these fighters of one line.
Document DescribeLine(const Battle& battle, std::int64_t line, boost::json::array fighters);
Document DescribeWhole(const Battle& battle);  // for "battle_log"
// Tells the players of both guilds and the observers.
void TellWatchers(World& world, const Battle& battle, const Document& news, std::int64_t now, PlayerId except = 0);

}  // namespace Server
