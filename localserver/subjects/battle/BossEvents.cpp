/*
 * Runs the boss events as a row of equally long battles with one line each, taken in turn from a
 * catalogue. Advance begins the turns that are due and puts newcomers on the line of the running
 * event. The battles live among the league's own, which may forget them, so the calendar keeps
 * only an id. GiveRewards pays the players by rank when an event ends. Each paid move also
 * lengthens a streak in the player's own data, which StreakBonus gives back to the next rolls.
 */
#include "localserver/subjects/battle/BossEvents.h"

#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/player/History.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

constexpr std::int64_t ResultLayout = 13;
constexpr std::int64_t LongestStreak = 20, StreakSeconds = 600;
constexpr std::string_view Streaks = "boss_event_streak";  // also in Player::Own

// Turns are counted, not timed: StartOf derives each start from Origin, so moving Origin shifts
// all turns to come, while NextTurn only grows.
struct Calendar {
    static constexpr std::string_view Name = "boss_events";

    std::int64_t Origin = 0;  // the start of turn 0, which is over when the world opens
    std::int64_t NextTurn = 0;
    BattleId Running = 0;
};
// A new field must be named here too, since reflection sees only the listed ones.
BOOST_DESCRIBE_STRUCT(Calendar, (), (Origin, NextTurn, Running))

std::int64_t Seconds(const World& world) { return world.Settings.Figures.at("BossEventSeconds"); }
std::int64_t StartOf(const World& world, std::int64_t turn) {
    return world.State<Calendar>().Origin + turn * Seconds(world);
}
const array& Catalogue(const World& world) { return ListIn(world.StaticData, "static_bossevents"); }

// Turns go round the catalogue from its second entry: with four entries, turns 0, 1, 2 and 3 take
// indices 1, 2, 3 and 0. The catalogue must not be empty.
std::int64_t EventOf(const World& world, std::int64_t turn) {
    return NumberIn(Catalogue(world).at((turn + 1) % Catalogue(world).size()).as_object(), "id");
}

// The battle's "eid" must be in the catalogue, as the search result is used unchecked.
const Document& EntryOf(const World& world, const Battle& battle) {
    const auto isIts = [&](const auto& entry) { return entry.at("id") == NumberIn(battle.Wire, "eid"); };
    return std::ranges::find_if(Catalogue(world), isIts)->as_object();
}

array DescribeNext(const World& world) {
    const std::int64_t turn = world.State<Calendar>().NextTurn;
    return array(1, Document{{"id", EventOf(world, turn)}, {"startts", StartOf(world, turn)}});
}

// Puts those on the line who are missing: the first guild, and every player with their guild. Gives whether any were.
bool Muster(World& world, Battle& battle) {
    array& fighters = battle.Fighters(0);
    const std::size_t before = fighters.size();
    const auto add = [&](PlayerId id, const Document& person) {
        if (std::ranges::none_of(fighters, [&](const auto& one) { return one.at("id") == id; }))
            fighters.push_back(NewFighter(id, person, 1, /*isOwner=*/false));
    };
    std::set<GuildId> guilds;
    // So an event has fighters even when no player has a guild. This needs a league that has
    // guilds already.
    if (fighters.empty()) guilds.insert(world.State<League>().Guilds.front());
    for (const auto& [id, player] : world.Players)
        if (player.Guild() != 0) guilds.insert(player.Guild());
    for (const GuildId guild : guilds)
        for (const PlayerId id : FightersOf(world, guild, 1)) add(id, OwnPerson(world, id));
    for (const auto& [id, player] : world.Players)
        if (player.Guild() != 0) add(id, player.Wire);
    // Nobody is taken off the line here, so an equal count means that nothing changed and nobody
    // need be told.
    if (fighters.size() == before) return false;
    battle.MarkChanged();
    return true;
}

// Ranks count all fighters, not only players, and equal scores keep their order on the line. The
// third in the sorted copy gets rank 3 and the reward at index 2. Beyond the end of the table a
// player still gets the result, but no reward. Whoever has no points gets neither.
void GiveRewards(World& world, const Battle& battle, std::int64_t now) {
    const bool paysChests = TextIn(EntryOf(world, battle), "m") == "ChestRush";
    const array& table = ListIn(world.StaticData, paysChests ? "static_chestrusherwards" : "static_bosseventrewards");
    array fighters = ListIn(DocumentIn(battle.Wire, "fighters"), Key(0));
    std::ranges::stable_sort(fighters, std::greater(), [](const auto& one) { return NumberIn(one.as_object(), "sc"); });

    for (std::size_t index = 0; index < fighters.size(); ++index) {
        const Document& fighter = fighters[index].as_object();
        const auto player = world.Players.find(NumberIn(fighter, "id"));
        if (player == world.Players.end() || NumberIn(fighter, "sc") == 0) continue;
        Document gift = index < table.size() ? GiftOf(table[index].at("reward").as_object()) : Document();
        Add(gift, {{"layout", ResultLayout},
                   {"expts", battle.End() + ResultLifeSeconds},
                   {"seid", NumberIn(battle.Wire, "eid")},
                   {"rank", index + 1},
                   {"r1", NumberIn(fighter, "sc")}});
        Give(world, player->second, gift, battle.End(), now);
        NoteWin(world, player->second, Win::Boss);
        if (index == 0) NoteWin(world, player->second, paysChests ? Win::ChestRush : Win::GoldRush);
    }
}

// The caller has raised NextTurn before this runs, so DescribeNext announces the turn after this
// one. The empty line must be there before Muster fills it.
void Begin(World& world, std::int64_t turn, std::int64_t now) {
    const std::int64_t start = StartOf(world, turn);
    Battle& battle = AddBattle(world, {.Wire = {{"typ", "event"},
                                                {"eid", EventOf(world, turn)},
                                                {"livets", start},
                                                {"endts", start + Seconds(world)},
                                                {"linesec", Seconds(world)},
                                                {"linescnt", 1},
                                                {"finline", 0}},
                                       .ScoreTime = start,
                                       .Kind = BattleKind::BossEvent});
    DocumentAt(battle.Wire, "fighters")[Key(0)] = array();
    Muster(world, battle);
    world.State<Calendar>().Running = battle.Id;
    TellWatchers(world, battle, {{"battle_log", DescribeWhole(battle)}, {"boss_events", DescribeNext(world)}}, now);
    Play(world, battle, now);
}

// In a new world Origin becomes one length before now, so turn 0, just over, and turn 1 both begin
// at once. After a leap, with Origin 1000, a length of 100 and now 1750, the quotient 7 less 1
// gives turn 6: turns 6 and 7 begin, and NextTurn stays at 8, which starts at 1800.
void Advance(World& world, std::int64_t now) {
    if (!world.Settings.HasEvents) return;
    Calendar& calendar = world.State<Calendar>();
    const auto& battles = world.State<League>().Battles;
    // When the clock has gone back, the league forgets the one that was running. Then all is as in a new world.
    if (calendar.Origin == 0 || (now < StartOf(world, calendar.NextTurn) && !battles.contains(calendar.Running)))
        calendar.Origin = now - (calendar.NextTurn + 1) * Seconds(world);
    // After a leap of the clock only the running one and the one before it are played.
    calendar.NextTurn = std::max(calendar.NextTurn, (now - calendar.Origin) / Seconds(world) - 1);
    while (StartOf(world, calendar.NextTurn) <= now) Begin(world, calendar.NextTurn++, now);

    // Looked up only after the loop, which may have replaced the running event.
    Battle& running = world.State<League>().Battles.at(calendar.Running);
    if (Muster(world, running)) TellWatchers(world, running, {{"battle_log", DescribeWhole(running)}}, now);
}

void AddCalendar(const Call& call, Document& answer) {
    if (!call.World.Settings.HasEvents) return;
    answer["boss_events"] = DescribeNext(call.World);
    answer[Streaks] = call.Sender->Own[Streaks];
}

// Runs on the answer to a move, whose bonus is already reckoned: the first roll of a streak gets
// 0, the second 1, and from the 21st on it stays at 20. Expired streaks go first, so that a late
// roll starts again at 1 instead of going on.
void LengthenStreak(const Call& call, Document& answer) {
    if (!answer.contains("move")) return;  // the player could not pay
    Document& streaks = call.Sender->Own[Streaks];
    EraseExpired(streaks, "expts", call.Now);
    Document& streak = DocumentAt(streaks, Key(NumberIn(call.Request, "battle_id")));
    Add(streak, {{"multiplier", std::min(NumberIn(streak, "multiplier") + 1, LongestStreak)},
                 {"expts", call.Now + StreakSeconds}});
    answer[Streaks] = streaks;
}

// An event that is gone has no players.
void GetPlayers(const Call& call, Document& answer) {
    auto& battles = call.World.State<League>().Battles;
    // This is the id of the battle, not the "eid" of the catalogue.
    const auto battle = battles.find(NumberIn(call.Request, "boss_event_id"));
    if (battle == battles.end()) return;
    for (const auto& fighter : battle->second.Fighters(0))
        AddProfile(call.World, NumberIn(fighter.as_object(), "id"), answer, call.Now);
}

const AtBattleEnd atBattleEnd{BattleKind::BossEvent, GiveRewards};
const Registered registered{
    {.Data = "BossEvents.json",
     .Advance = Advance,
     .Tasks = {{"logged/bossevent/getplayers", GetPlayers}},
     .Additions = {{LoginTask, AddCalendar}, {RestoreTask, AddCalendar}, {"logged/bossevent/move", LengthenStreak}}}};

}  // namespace

// Gives 1 for other battles, so that Move can multiply by it in any battle.
std::int64_t GoldFactor(const World& world, const Battle& battle, std::string_view key) {
    return battle.Kind == BattleKind::BossEvent ? NumberIn(EntryOf(world, battle), key) : 1;
}

// Checks the expiry itself, because expired streaks are erased only at the next paid move.
std::int64_t StreakBonus(const Player& player, const Battle& battle, std::int64_t now) {
    const Document& streak = DocumentIn(player.Own[Streaks], Key(battle.Id));
    return now < NumberIn(streak, "expts") ? NumberIn(streak, "multiplier") : 0;
}

}  // namespace Server
