// A division's table, its schedule and what its places win. Each of its sixteen guilds has a battle every day: on
// paper, unless it really fights on that day.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/player/History.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

constexpr std::size_t GuildsInDivision = 16;
constexpr std::int64_t PlacesWithTrophy = 3;
constexpr std::int64_t BattleLayout = 2, LeagueLayout = 7, GuildTrophyLayout = 9, WaitedBattleLayout = 11;
constexpr std::int64_t FirstBattleHour = 7, HoursBetweenBattles = 2;

struct Division {
    std::int64_t Number = 1;
    std::vector<GuildId> Guilds;
};

// One that has ended or is set for a later day, or that is fought on paper only.
struct FarBattle {
    BattleId Id = 0;  // of one that a client may still ask for
    GuildId First = 0, Second = 0;
    std::int64_t Start = 0;
    Standing OfFirst{}, OfSecond{};
    std::int64_t FirstPoints = 0, SecondPoints = 0;
};

using Table = std::vector<std::pair<GuildId, Standing>>;

struct ToldLines {
    std::int64_t Won = 0;  // in all battles together
};

// Where those with a player go when the season has ended.
struct NextDivisions {
    std::map<GuildId, std::int64_t> Of;
};

// That of `guild`, or the first. Where it has too many, those that fight come first.
Division DivisionOf(const World& world, GuildId guild) {
    Division division{std::max<std::int64_t>(NumberIn(DocumentIn(world.Guilds, Key(guild)), "div"), 1), {}};
    for (const Document* guilds : {&world.Guilds, &DocumentIn(world.Content, "PaperGuilds")})
        for (const auto& [key, entry] : *guilds)
            if (NumberIn(entry.as_object(), "div") == division.Number) division.Guilds.push_back(IdOf(key));
    if (division.Guilds.size() > GuildsInDivision) {
        std::ranges::stable_sort(division.Guilds, std::greater(),
                                 [&](GuildId one) { return IsInLeague(world, one) ? 1 + (one == guild) : 0; });
        division.Guilds.resize(GuildsInDivision);
    }
    std::ranges::sort(division.Guilds);
    return division;
}

void NoteEnd(FarBattle& battle) {
    battle.OfFirst.BattlesDone = battle.OfSecond.BattlesDone = 1;
    battle.OfFirst.BattlesWon = battle.FirstPoints > battle.SecondPoints;
    battle.OfSecond.BattlesWon = battle.SecondPoints > battle.FirstPoints;
}

// Line after line, as in a real one, and the same whenever it is asked for.
void FightOnPaper(const World& world, FarBattle& battle, std::int64_t day, std::int64_t now) {
    std::seed_seq seeds{world.Settings.Seed, SeasonNumber(world), day, battle.First};
    std::minstd_rand chance(seeds);
    std::int64_t lineEnd = battle.Start;
    for (const auto& worth : ListIn(DocumentIn(world.StaticData, "setup"), "linepoints")) {
        if ((lineEnd += world.Settings.LineSeconds) > now) return;
        const bool firstWins = chance() % 100 < 50;
        ++(firstWins ? battle.OfFirst : battle.OfSecond).LinesWon;
        (firstWins ? battle.FirstPoints : battle.SecondPoints) += worth.as_int64();
    }
    NoteEnd(battle);
}

FarBattle Remember(const Document& result) {
    FarBattle battle{.First = NumberIn(result, "g1"),
                     .Second = NumberIn(result, "g2"),
                     .Start = NumberIn(result, "ts"),
                     .OfFirst = {.LinesWon = NumberIn(result, "l1")},
                     .OfSecond = {.LinesWon = NumberIn(result, "l2")},
                     .FirstPoints = NumberIn(result, "r1"),
                     .SecondPoints = NumberIn(result, "r2")};
    NoteEnd(battle);
    return battle;
}

// Of the division, on a day of the season; the first is 0.
std::vector<FarBattle> FarBattlesOn(const World& world, const Division& division, std::int64_t day, std::int64_t now) {
    const League& league = world.State<League>();
    const std::int64_t dayStart = SeasonStart(world) + day * Day;
    std::vector<FarBattle> battles;
    std::set<GuildId> fighting;  // in earnest
    if (dayStart + Day > now) fighting.insert(league.Guilds.begin(), league.Guilds.end());
    for (const auto& [id, entry] : world.Saved[LastResults]) {
        FarBattle battle = Remember(entry.as_object());
        if (battle.Start < dayStart || battle.Start >= dayStart + Day) continue;
        fighting.insert({battle.First, battle.Second});
        if (league.Battles.contains(IdOf(id))) battle.Id = IdOf(id);
        battles.push_back(battle);
    }
    if (dayStart > now) {
        // Each day one round later, or they would all bring the same opponent.
        const auto [start, pairs] = RoundAfter(world, dayStart + FirstBattleHour * Hour + day * RoundSeconds(world));
        for (const auto& [first, second] : pairs)
            battles.push_back(FarBattle{.First = first, .Second = second, .Start = start});
    }
    std::erase_if(battles, [&](const FarBattle& battle) {
        return !std::ranges::count(division.Guilds, battle.First) &&
               !std::ranges::count(division.Guilds, battle.Second);
    });

    std::vector<GuildId> others = division.Guilds;
    std::erase_if(others, [&](GuildId guild) { return fighting.contains(guild); });
    std::int64_t start = dayStart + FirstBattleHour * Hour;
    for (const auto& [first, second] : PairsOf(others, day)) {
        FarBattle& battle = battles.emplace_back(FarBattle{.First = first, .Second = second, .Start = start});
        FightOnPaper(world, battle, day, now);
        start += HoursBetweenBattles * Hour;
    }
    return battles;
}

std::vector<FarBattle> FarBattlesOf(const World& world, const Division& division, std::int64_t now) {
    std::vector<FarBattle> battles;
    for (std::int64_t day = 0; SeasonStart(world) + day * Day < SeasonEnd(world); ++day)
        for (const FarBattle& battle : FarBattlesOn(world, division, day, now)) battles.push_back(battle);
    return battles;
}

Table TableOf(const World& world, const Division& division, std::int64_t now) {
    std::map<GuildId, Standing> standings = world.State<League>().Standings;
    const auto count = [&](GuildId guild, const Standing& result) {
        standings[guild].LinesWon += result.LinesWon;
        standings[guild].BattlesWon += result.BattlesWon;
        standings[guild].BattlesDone += result.BattlesDone;
    };
    const auto isAmongThese = [&](const FarBattle& battle) {  // a real one, which this server has held
        return IsInLeague(world, battle.First) && battle.Start >= world.State<League>().Origin;
    };
    for (const FarBattle& battle : FarBattlesOf(world, division, now)) {
        if (isAmongThese(battle)) continue;
        count(battle.First, battle.OfFirst);
        count(battle.Second, battle.OfSecond);
    }
    Table table;
    for (const GuildId guild : division.Guilds) table.emplace_back(guild, standings[guild]);
    std::ranges::stable_sort(table, std::greater(),
                             [](const auto& row) { return std::pair(row.second.BattlesWon, row.second.LinesWon); });
    return table;
}

// ---- What a client is told

// Those that fight have come with the login.
void AddGuilds(const World& world, const Division& division, Document& answer) {
    for (const GuildId id : division.Guilds) {
        if (IsInLeague(world, id)) continue;
        const Document& guilds =
            world.Guilds.contains(Key(id)) ? world.Guilds : DocumentIn(world.Content, "PaperGuilds");
        Document guild = Only(DocumentIn(guilds, Key(id)), {"n", "c", "banner"});
        guild["div"] = division.Number;
        DocumentAt(answer, "guilds")[Key(id)] = std::move(guild);
    }
}

array DescribeRanking(const World& world, const Division& division, std::int64_t now) {
    array ranking;
    for (const auto& [guild, standing] : TableOf(world, division, now))
        ranking.push_back(array{guild, standing.LinesWon, standing.BattlesWon, standing.BattlesDone});
    return ranking;
}

void GetRanking(const Call& call, Document& answer) {
    const Division division = DivisionOf(call.World, call.Sender->Guild());
    answer["league_ranking"] = DescribeRanking(call.World, division, call.Now);
    AddGuilds(call.World, division, answer);
}

// One that nobody can ask for has the id 0.
array DescribeSchedule(const World& world, const Division& division, std::int64_t now) {
    array schedule;
    for (const auto& [id, battle] : world.State<League>().Battles) {
        const auto fights = [&fought = battle](GuildId guild) { return fought.TeamOf(guild) != 0; };
        if (battle.Kind != BattleKind::League || battle.HasEnded() || battle.Start() < SeasonStart(world)) continue;
        if (std::ranges::any_of(division.Guilds, fights)) schedule.push_back(DescribeForSchedule(battle));
    }
    for (const FarBattle& battle : FarBattlesOf(world, division, now))
        schedule.push_back(Document{{"b", battle.Id},
                                    {"g1", battle.First},
                                    {"g2", battle.Second},
                                    {"ts", battle.Start},
                                    {"r1", battle.FirstPoints},
                                    {"r2", battle.SecondPoints}});
    return schedule;
}

void GetSchedule(const Call& call, Document& answer) {
    answer["league_preview"] = DescribeSchedule(call.World, DivisionOf(call.World, call.Sender->Guild()), call.Now);
}

// A battle's card counts the season's days in it, so a member gets it unasked.
void AddSchedule(const Call& call, Document& answer) {
    if (call.Sender->Guild() != 0) GetSchedule(call, answer);
}

// Whenever lines have ended, so that an open schedule does not lag behind its battles. The ranking goes first: the
// client draws both when it has the schedule.
void TellOfLines(World& world, std::int64_t now) {
    std::int64_t won = 0;
    for (const auto& [guild, standing] : world.State<League>().Standings) won += standing.LinesWon;
    if (std::exchange(world.State<ToldLines>().Won, won) == won) return;
    for (const auto& [id, player] : world.Players) {
        if (!player.IsConnected || player.Guild() == 0) continue;
        const Division division = DivisionOf(world, player.Guild());
        world.Tell(id,
                   {{"league_ranking", DescribeRanking(world, division, now)},
                    {"league_preview", DescribeSchedule(world, division, now)}},
                   now);
    }
}

void GetStats(const Call& call, Document& answer) {
    Document stats;
    for (const auto& row : TableOf(call.World, DivisionOf(call.World, call.Sender->Guild()), call.Now)) {
        const std::size_t place = stats.size() + 1;
        stats[Key(row.first)] = Document{{"position", place}};
    }
    answer["league_stats"] = std::move(stats);
}

// ---- Rewards

// The second division wins half of what the first does, the third a third.
Document RewardOf(const World& world, std::int64_t division, std::int64_t place) {
    const auto& rewards = ListIn(world.Content, "LeagueRewards");
    if (place > std::ssize(rewards)) return DocumentIn(world.Content, "LeagueConsolation");
    Document reward = rewards[place - 1].as_object();
    for (auto& amount : reward) amount.value() = amount.value().as_int64() / division;
    return reward;
}

void Open(World& world, std::int64_t) {
    array rewards;
    for (std::int64_t division = 1; division <= LowestDivision; ++division)
        for (std::int64_t place = 1; place <= std::ssize(ListIn(world.Content, "LeagueRewards")); ++place)
            rewards.push_back(Document{{"div", division}, {"no", place}, {"reward", RewardOf(world, division, place)}});
    world.StaticData["static_leaguerewards"] = std::move(rewards);
}

// The first division is the best. The client knows the same numbers of places.
std::int64_t DivisionAfter(const World& world, std::int64_t division, std::int64_t place) {
    const auto& moves = ListIn(DocumentIn(DocumentIn(world.StaticData, "setup"), "div_prom"), Key(division));
    if (place <= moves.at(0).as_int64()) return division - 1;
    if (place > static_cast<std::int64_t>(GuildsInDivision) - moves.at(1).as_int64()) return division + 1;
    return division;
}

void RewardGuild(World& world, Player& player, Document&, std::int64_t now) {
    const Division division = DivisionOf(world, player.Guild());
    const Table table = TableOf(world, division, now);
    const auto row = std::ranges::find(table, player.Guild(), &Table::value_type::first);
    if (row == table.end()) return;

    const std::int64_t place = row - table.begin() + 1;
    world.State<NextDivisions>().Of[player.Guild()] = DivisionAfter(world, division.Number, place);
    Document result{{"rank", place}, {"guild_id", player.Guild()}};
    if (place <= PlacesWithTrophy) {
        GiveSeasonGift(world, player, GuildTrophyLayout, result, now);
        NoteWin(world, player, Win::GuildTrophy);
    }
    Add(result, GiftOf(RewardOf(world, division.Number, place)));
    GiveSeasonGift(world, player, LeagueLayout, result, now);
}

void GatherWaitingResults(World& world, Player& player, Document& news, std::int64_t now) {
    const Document gifts = player.Own["gifts"];
    for (const auto& [id, gift] : gifts) {
        if (NumberIn(gift.as_object(), "layout") != BattleLayout) continue;
        player.Own["gifts"].stable_erase(id);
        DocumentAt(news, "gifts")[id] = Document{{"del", 1}};
        GiveSeasonGift(world, player, WaitedBattleLayout, Only(gift.as_object(), {"type", "cnt", "type2", "cnt2"}),
                       now);
    }
}

void BeginDivisions(World& world, Document& news, std::int64_t) {
    world.Saved[LastResults].clear();
    for (auto& [guild, standing] : world.State<League>().Standings) standing = {};
    for (const auto& [guild, division] : std::exchange(world.State<NextDivisions>(), {}).Of) {
        GuildAt(world, guild)["div"] = division;
        SaveGuild(world, guild);
        DocumentAt(DocumentAt(news, "guilds"), Key(guild))["div"] = division;
    }
}

const AtSeasonEnd guildsEnd{RewardGuild, BeginDivisions}, battlesEnd{GatherWaitingResults};

const Registered registered{
    {.Data = "Division.json",
     .Open = Open,
     .Advance = TellOfLines,
     .Tasks = {{"logged/battle/getleagueranking", GetRanking},
               {"logged/battle/getleague", GetSchedule},
               {"logged/battle/getleaguestats", GetStats}},
     .Additions = {
         {LoginTask, AddSchedule}, {"logged/guild/join", AddSchedule}, {"logged/guild/takeover", AddSchedule}}}};

}  // namespace

}  // namespace Server
