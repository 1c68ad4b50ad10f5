/*
 * Runs the battles between guilds: sets up their lines, lets the world's own people score, ends
 * the lines in order and tells those who watch. The client's view of a battle, its Wire document,
 * is also the working state, so scores and results are changed right there, and MarkChanged has to
 * follow. Play drives it all: it catches up step by step to `now`, gathers who has scored, and
 * pushes the outcome by line. The other functions bring fighters onto the lines, take them off, or
 * renew how they look. What happens after the last line is left to a function registered for the
 * battle's kind through AtBattleEnd.
 */
#include "localserver/subjects/battle/Battles.h"

#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/World.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

constexpr BattleId FirstBattleId = 101;

// How the world's own people answer a player, see AnswerPlayers.
constexpr std::size_t TurnsPerAnswer = 3;  // on average
constexpr std::size_t MostRegained = 150;  // percent of the gap
constexpr std::int64_t Ease = 8;           // the side that is ahead regains so many times less
constexpr std::size_t BossRivals = 3;
constexpr std::int64_t MostCrits = 20;  // in one answer at most: about what a crit brings at x10 with all bonuses

// The map is made on first use. AtBattleEnd objects in other files fill it while the program
// starts, in no fixed order, and a plain global might not exist yet at that time.
std::map<BattleKind, AtBattleEnd::Finishing>& Finishings() {
    static std::map<BattleKind, AtBattleEnd::Finishing> finishings;
    return finishings;
}

// Ids below FirstPlayerId belong to the world's own people. The result holds positions in the
// line's array and not ids, so it is good only until somebody is taken off the line.
std::vector<std::size_t> PlacesOfOwnPeople(const array& fighters) {
    std::vector<std::size_t> places;
    for (std::size_t place = 0; place < fighters.size(); ++place)
        if (NumberIn(fighters[place].as_object(), "id") < FirstPlayerId) places.push_back(place);
    return places;
}

std::int64_t ScoreOf(const boost::json::value& fighter) { return NumberIn(fighter.as_object(), "sc"); }

// The index is the team itself, so place 0 is for neither team. A "tm" outside 0 to 2 makes `at`
// throw.
std::array<std::int64_t, 3> SumsOf(const array& fighters) {  // by team
    std::array<std::int64_t, 3> sums{};
    for (const auto& fighter : fighters) sums.at(NumberIn(fighter.as_object(), "tm")) += ScoreOf(fighter);
    return sums;
}

// Gives 0 when both are equal, which the callers take as no winner.
std::int64_t TeamWithMore(std::int64_t first, std::int64_t second) {
    return first > second ? 1 : second > first ? 2 : 0;
}

using Scorers = std::map<std::int64_t, std::set<std::size_t>>;  // their places, by line

// Adds to the score of one of the world's own people.
void Score(World& world, Battle& battle, std::int64_t line, std::size_t place, std::int64_t amount, Scorers& scorers) {
    Document& fighter = battle.Fighters(line)[place].as_object();
    NumberAt(fighter, "sc") += amount;
    // This takes the time of the step being played, which after a leap of the clock lies before
    // the present.
    OwnPerson(world, NumberIn(fighter, "id"))["lts"] = battle.ScoreTime;
    battle.MarkChanged();
    // Play pushes these places later. A set keeps somebody who scores several times from being
    // sent twice.
    scorers[line].insert(place);
}

void ScoreOnce(World& world, Battle& battle, Scorers& scorers) {
    // Every second score falls on the line that ends next.
    const std::int64_t first = battle.FinishedLines();
    // The draw over all open lines can also hit the first one, so that line gets somewhat more
    // than half of the scores.
    const std::int64_t line = world.Draw(2) ? first : first + world.Draw(battle.Lines() - first);
    const std::vector<std::size_t> places = PlacesOfOwnPeople(battle.Fighters(line));
    // There must be at least one of the world's own people on the line, or there is no place to
    // draw. NewBattle puts two of each team on every line.
    const std::size_t place = places[world.Draw(places.size())];
    Document& person = OwnPerson(world, NumberIn(battle.Fighters(line)[place].as_object(), "id"));

    Score(world, battle, line, place, AttackAt(NumberIn(person, "lvl")) * (1 + world.Draw(2)), scorers);
    if (world.Draw(10) == 0) person["sh"] = (NumberIn(person, "sh") + 1) % (MostShields + 1);  // they come and go
}

// Nobody lets a player get away who has scored on the line. Now and then somebody of the side that is behind regains a
// part of the gap, or more than that, but never more at once than the player's own best roll could bring. So the lead
// changes hands until the end, and whoever rolls on until then mostly has it. On the side that is ahead, others follow
// its best player at a distance. At a boss everybody fights for themselves, and the best few stay close behind the best
// player.
void AnswerPlayers(World& world, Battle& battle, std::int64_t line, Scorers& scorers) {
    array& fighters = battle.Fighters(line);
    std::int64_t best = 0, largestRoll = 0;
    for (const auto& fighter : fighters)
        if (const auto player = world.Players.find(NumberIn(fighter.as_object(), "id"));
            player != world.Players.end()) {
            // Players of both teams count here, so `best` may belong to either side.
            best = std::max(best, ScoreOf(fighter));
            largestRoll = std::max(largestRoll, MostCrits * CritAt(NumberIn(player->second.Wire, "lvl")));
        }
    // Without a player's score there is nothing to answer. Otherwise one turn in three goes on,
    // the one where the draw is 0.
    if (best == 0 || world.Draw(TurnsPerAnswer)) return;

    std::vector<std::size_t> places = PlacesOfOwnPeople(fighters);
    const bool isEachForThemselves = battle.Kind == BattleKind::BossEvent;
    if (isEachForThemselves) {
        std::ranges::sort(places, std::greater(), [&](std::size_t place) { return ScoreOf(fighters[place]); });
        // The list is sorted from the highest score down, so this keeps the three that are closest
        // to the top.
        places.resize(std::min(places.size(), BossRivals));
    }
    const std::size_t place = places[world.Draw(places.size())];
    const Document& fighter = fighters[place].as_object();
    const std::int64_t team = NumberIn(fighter, "tm");
    const auto sums = SumsOf(fighters);
    const std::int64_t toBest = best - NumberIn(fighter, "sc"), toOthers = sums.at(3 - team) - sums.at(team);
    // If team 1 has 900 points and team 2 has 1200, somebody of team 1 has a gap of 300 to close.
    // Somebody of team 2 with 400 points, where the best player has 900, has 500 / 8 = 62.
    const std::int64_t gap = isEachForThemselves ? toBest : toOthers > 0 ? toOthers : toBest / Ease;
    // There is no gap for somebody who is level with the best player or above, unless their side
    // is behind.
    if (gap <= 0) return;
    // The draw gives 1 to 150 percent. With a gap of 300 that is 3 to 450 points, before the limit
    // of the largest roll.
    const std::int64_t regained = gap * (1 + world.Draw(MostRegained)) / 100;
    Score(world, battle, line, place, std::min(regained, largestRoll), scorers);
}

void FinishLine(World& world, Battle& battle) {
    // `line` is the one that ends now, while "finline" already counts it as finished.
    const std::int64_t line = NumberAt(battle.Wire, "finline")++;
    const auto [none, first, second] = SumsOf(battle.Fighters(line));
    Add(battle.Wire, {{"sum1", first}, {"sum2", second}});
    battle.MarkChanged();

    // On a tie neither side gets points, and no line counts as won.
    if (const std::int64_t winner = TeamWithMore(first, second)) {
        NumberAt(battle.Wire, winner == 1 ? "r1" : "r2") +=
            world.StaticData.at("setup").at("linepoints").at(line).as_int64();
        ++battle.LinesWon.at(winner);
        // Uses the time at which the line ended and not the present, so that a line played late
        // still counts for its own season.
        if (battle.Kind == BattleKind::League) ++StandingAt(world, battle.GuildOf(winner), battle.EndOf(line)).LinesWon;
    }
}

// The faces of those who stand on a line of the battle, and of the players who may come to it.
std::set<std::string> FacesOn(const World& world, const Battle& battle, const array& fighters) {
    std::set<std::string> faces;
    for (const auto& fighter : fighters) faces.insert(FaceOf(fighter.as_object()));
    for (const auto& [id, player] : world.Players)
        if (battle.TeamOf(player.Guild())) faces.insert(FaceOf(player.Wire));
    return faces;
}

// Gives the person whose turn it is, or the next one whose face is not among these.
PlayerId NextWithOwnFace(World& world, const std::vector<PlayerId>& people, std::size_t turn,
                         const std::set<std::string>& faces) {
    // Goes round the list once, starting at `turn`. With five people and turn 7 the order is 2, 3,
    // 4, 0, 1. The list must not be empty, as its size is the divisor.
    for (std::size_t next = turn; next < turn + people.size(); ++next) {
        const PlayerId person = people[next % people.size()];
        if (!faces.contains(FaceOf(OwnPerson(world, person)))) return person;
    }
    // When all faces are taken, the turn decides alone. This person may then already stand on the
    // line, which ReplaceTwins has to check.
    return people[turn % people.size()];
}

// Never push a player's own fighter: the client would take that for the answer to their roll.
void PushLine(World& world, Battle& battle, std::int64_t line, const std::set<std::size_t>& places, std::int64_t now) {
    array fighters;
    // The fighters are read now and not when they scored, so one push carries the sum of all their
    // scores.
    for (const std::size_t place : places) fighters.push_back(battle.Fighters(line)[place]);
    TellWatchers(world, battle, {{"battle_log", DescribeLine(battle, line, std::move(fighters))}}, now);
}

}  // namespace

// One function per kind: a second registration for the same kind replaces the first.
AtBattleEnd::AtBattleEnd(BattleKind kind, Finishing finish) { Finishings()[kind] = finish; }

// The higher "msgidx" tells a client that comes back that its copy is old, and IsSaved has the
// battle written again.
void Battle::MarkChanged() {
    ++NumberAt(Wire, "msgidx");
    IsSaved = false;
}

std::int64_t Battle::Winner() const { return TeamWithMore(NumberIn(Wire, "r1"), NumberIn(Wire, "r2")); }

// In a boss event any guild is team 1, and a player without a guild, which is 0, has no team. In
// the other kinds a guild that does not take part gets 0, so the result also serves as a yes or
// no.
std::int64_t Battle::TeamOf(GuildId guild) const {
    if (Kind == BattleKind::BossEvent) return guild != 0 ? 1 : 0;
    return guild == GuildOf(1) ? 1 : guild == GuildOf(2) ? 2 : 0;
}

Standing& StandingAt(World& world, GuildId guild, std::int64_t end) {
    League& league = world.State<League>();
    // If a new season starts at 2000, a battle that ends at 2000 is looked up at 1999 and falls
    // into the old one.
    const std::int64_t season = SeasonStartAt(world, end - 1);  // what ends with a season belongs to it
    // A guild without a standing gets one of zeros here. Seasons that the world has not reached
    // yet are kept apart, so that they do not mix with the present one.
    return (season <= SeasonStart(world) ? league.Standings : league.LaterStandings[season])[guild];
}

Battle& AddBattle(World& world, Battle battle) {
    // The next id is in the saved state and only goes up, so removing a battle does not free its
    // number.
    std::int64_t& next = world.Saved.Number("next_battle_id");
    const BattleId id = battle.Id = std::max(next, FirstBattleId);
    next = id + 1;
    // The argument has been moved from, so a caller must go on with the reference. It stays good
    // when other battles are added.
    return world.State<League>().Battles[id] = std::move(battle);
}

Document NewFighter(PlayerId id, const Document& person, std::int64_t team, bool isOwner) {
    Document fighter{{"id", id}, {"nm", TextIn(person, "name")}, {"tm", team}, {"ow", isOwner ? 1 : 0}, {"sc", 0}};
    Add(fighter, Only(person, {"skin", "horse", "cc"}));
    return fighter;
}

// The result has no Id until AddBattle gives it one, and its Kind is League unless the caller sets
// another.
Battle NewBattle(World& world, GuildId first, GuildId second, std::int64_t start, std::int64_t lineSeconds) {
    Battle battle{.Wire = {{"guild1", first},
                           {"guild2", second},
                           {"livets", start},
                           {"linesec", lineSeconds},
                           {"linescnt", LineCount},
                           {"finline", 0},
                           {"r1", 0},
                           {"r2", 0},
                           {"msgidx", 1}},
                  .ScoreTime = start};
    // The empty lines have to come first, because Battle::Fighters looks a line up with `at`,
    // which throws if it is missing.
    for (std::int64_t line = 0; line < LineCount; ++line) DocumentAt(battle.Wire, "fighters")[Key(line)] = array();
    for (const std::int64_t team : {1, 2}) {
        const auto people = FightersOf(world, battle.GuildOf(team), team);
        // A random start, so that the same people do not stand on the same lines in each battle.
        const std::size_t shift = world.Draw(people.size());
        for (std::int64_t line = 0; line < LineCount; ++line)
            for (const bool isOwner : {true, false}) {
                const std::size_t turn = shift + line + (isOwner ? 0 : people.size() / 2);
                array& fighters = battle.Fighters(line);
                // The faces are gathered anew for each place, since the fighter added just before
                // counts as well.
                const PlayerId person = NextWithOwnFace(world, people, turn, FacesOn(world, battle, fighters));
                fighters.push_back(NewFighter(person, OwnPerson(world, person), team, isOwner));
            }
    }
    // Players come last and take nobody's place: they stand on their line in addition to the four
    // people.
    for (const auto& [playerId, player] : world.Players) Enlist(battle, player);
    return battle;
}

bool Enlist(Battle& battle, const Player& player) {
    if (battle.Kind == BattleKind::BossEvent || !battle.TeamOf(player.Guild())) return false;
    // FighterOf finds the player or adds them, so enlisting twice still leaves one fighter, who
    // keeps the score.
    FighterOf(battle, PlayersLine, player)["ow"] = 1;
    battle.MarkChanged();
    return true;
}

std::vector<std::int64_t> Discharge(Battle& battle, const Player& player) {
    std::vector<std::int64_t> left;
    if (battle.Kind == BattleKind::BossEvent) return left;  // there everybody fights for themselves
    // Finished lines are left alone, since their result is already counted with the player's score
    // in it.
    for (std::int64_t line = battle.FinishedLines(); line < LineCount; ++line) {
        array& fighters = battle.Fighters(line);
        const auto own = std::ranges::find_if(fighters, [&](const auto& one) { return one.at("id") == player.Id(); });
        if (own == fighters.end()) continue;
        fighters.erase(own);
        battle.MarkChanged();
        left.push_back(line);
    }
    return left;
}

std::vector<std::int64_t> RenewFighters(Battle& battle, const Player& player) {
    std::vector<std::int64_t> changed;
    for (auto& line : DocumentAt(battle.Wire, "fighters"))
        for (auto& fighter : line.value().as_array()) {
            if (fighter.at("id") != player.Id()) continue;
            // The copy shows whether anything is really different. Without it each call would
            // raise "msgidx" and make clients fetch the battle again for nothing.
            const Document before = fighter.as_object();
            fighter.at("nm") = TextIn(player.Wire, "name");
            Add(fighter.as_object(), Only(player.Wire, {"skin", "horse"}));
            if (fighter.as_object() == before) continue;
            battle.MarkChanged();
            changed.push_back(IdOf(line.key()));
        }
    return changed;
}

void ReplaceTwins(World& world, Battle& battle, const Player& player, std::int64_t now) {
    if (battle.Kind == BattleKind::BossEvent || !battle.TeamOf(player.Guild())) return;
    // The finished lines keep the people who fought there.
    for (std::int64_t line = battle.FinishedLines(); line < battle.Lines(); ++line) {
        array& fighters = battle.Fighters(line);
        for (auto& entry : fighters) {
            Document& twin = entry.as_object();
            const PlayerId id = NumberIn(twin, "id");
            // Players are never replaced, even if two of them look alike; this is for the world's
            // own people.
            if (id >= FirstPlayerId || FaceOf(twin) != FaceOf(player.Wire)) continue;
            const std::int64_t team = NumberIn(twin, "tm");
            const std::vector<PlayerId> people = FightersOf(world, battle.GuildOf(team), team);
            const PlayerId other =
                NextWithOwnFace(world, people, world.Draw(people.size()), FacesOn(world, battle, fighters));
            // Happens when no face is free and the choice falls back on somebody who is here
            // already. The twin then stays, as one person must not stand on a line twice.
            if (std::ranges::any_of(fighters, [&](const auto& one) { return one.at("id") == other; })) continue;
            const Document kept = Only(twin, {"sc", "ow"});
            Add(twin, NewFighter(other, OwnPerson(world, other), team, /*isOwner=*/false));
            // Has to come after NewFighter, which brings a score of 0 and no ownership. The entry
            // is changed in place, so positions on the line stay as they were.
            Add(twin, kept);
            battle.MarkChanged();
            // The client knows fighters by id, so it needs the old one deleted as well as the new
            // one added.
            const array change{Document{{"id", id}, {"del", 1}}, twin};
            TellWatchers(world, battle, {{"battle_log", DescribeLine(battle, line, change)}}, now);
        }
    }
}

// Adding somebody can move the line's array in memory, so references to other fighters of the line
// are no longer good after this call.
Document& FighterOf(Battle& battle, std::int64_t line, const Player& player) {
    array& fighters = battle.Fighters(line);
    for (auto& fighter : fighters)
        if (fighter.at("id") == player.Id()) return fighter.as_object();
    battle.MarkChanged();
    return fighters.emplace_back(NewFighter(player.Id(), player.Wire, battle.TeamOf(player.Guild()), false))
        .as_object();
}

// Each round of the outer loop plays one line up to its end or up to `now`. A battle that has
// ended is left as it is, so calling this again does no harm.
void Play(World& world, Battle& battle, std::int64_t now) {
    Scorers scorers;
    while (!battle.HasEnded()) {
        const std::int64_t line = battle.FinishedLines(), end = battle.EndOf(line);
        const std::int64_t seconds = world.Settings.ScoreSeconds;
        // A score comes at least one second before the line ends. With an end at 1000 and steps of
        // 60 seconds from 0, the last one is at 960, and the one at 1020 comes after the line has
        // finished. ScoreSeconds must be above 0, or ScoreTime would not move on.
        while (battle.ScoreTime + seconds <= std::min(now, end - 1)) {
            battle.ScoreTime += seconds;
            ScoreOnce(world, battle, scorers);
            // After each score every open line has its chance of an answer, not just the one that
            // was scored on.
            for (std::int64_t open = line; open < battle.Lines(); ++open) AnswerPlayers(world, battle, open, scorers);
        }
        if (now < end) break;

        FinishLine(world, battle);
        // The final push shows all of the world's own people on the line, also those who have not
        // scored in this call. It needs at least one of them, since otherwise there is no entry to
        // extract.
        for (const std::size_t place : PlacesOfOwnPeople(battle.Fighters(line))) scorers[line].insert(place);
        // extract also removes the line from scorers, so the loop at the end does not push it a
        // second time.
        PushLine(world, battle, line, scorers.extract(line).mapped(), now);
        // Runs once, as the outer loop stops after it. A kind for which nothing is registered
        // makes `at` throw.
        if (battle.HasEnded()) Finishings().at(battle.Kind)(world, battle, now);
    }
    for (const auto& [line, places] : scorers) PushLine(world, battle, line, places, now);
}

// The counters are those of the whole battle, but of the fighters just the given ones go in, so a
// push can be small.
Document DescribeLine(const Battle& battle, std::int64_t line, array fighters) {
    Document state = Only(battle.Wire, {"msgidx", "finline", "sum1", "sum2", "r1", "r2"});
    DocumentAt(state, "fighters")[Key(line)] = std::move(fighters);
    return {{Key(battle.Id), std::move(state)}};
}

Document DescribeWhole(const Battle& battle) {
    Document log;
    log[Key(battle.Id)] = battle.Wire;
    return log;
}

// Somebody who is both in a guild of the battle and an observer is told once. For a boss event
// this reaches every player who has a guild, except the one left out.
void TellWatchers(World& world, const Battle& battle, const Document& news, std::int64_t now, PlayerId except) {
    for (const auto& [id, player] : world.Players)
        if (id != except && (battle.TeamOf(player.Guild()) || player.Observed.contains(battle.Id)))
            world.Tell(id, news, now);
}

}  // namespace Server
