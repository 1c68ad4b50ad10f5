// A division's table, its schedule and what its places win. Each of its sixteen guilds has a battle every day: on
// paper, unless it fights in the league on that day.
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

struct PaperBattle {
    GuildId First = 0, Second = 0;
    std::int64_t Start = 0;
};
BOOST_DESCRIBE_STRUCT(PaperBattle, (), (First, Second, Start))

// The paper battles of the season. Those of a day are set when it begins, so nobody's lines change when a guild enters
// the league.
struct PaperBattles {
    static constexpr std::string_view Name = "paper_battles";

    std::vector<PaperBattle> All;
    std::int64_t Days = 0;  // that have begun
};
BOOST_DESCRIBE_STRUCT(PaperBattles, (), (All, Days))

struct PaperResult {
    Standing OfFirst{}, OfSecond{};
    std::int64_t FirstPoints = 0, SecondPoints = 0;
};

using Table = std::vector<std::pair<GuildId, Standing>>;

struct ToldLines {
    std::int64_t Won = 0;  // in all battles together
};

// The divisions to which the guilds with a player go when the season has ended.
struct NextDivisions {
    std::map<GuildId, std::int64_t> Of;
};

std::vector<GuildId> GuildsIn(const World& world, std::int64_t division) {
    std::vector<GuildId> guilds;
    for (const Document* known : {&world.Guilds, &DocumentIn(world.Content, "PaperGuilds")})
        for (const auto& [key, entry] : *known)
            if (NumberIn(entry.as_object(), "div") == division) guilds.push_back(IdOf(key));
    std::ranges::sort(guilds);
    return guilds;
}

// If the division has too many guilds, those that fight come first, and before them `own`.
Division DivisionWith(const World& world, std::int64_t number, GuildId own = 0) {
    Division division{number, GuildsIn(world, number)};
    if (division.Guilds.size() > GuildsInDivision) {
        std::ranges::stable_sort(division.Guilds, std::greater(),
                                 [&](GuildId one) { return IsInLeague(world, one) ? 1 + (one == own) : 0; });
        division.Guilds.resize(GuildsInDivision);
        std::ranges::sort(division.Guilds);
    }
    return division;
}

// The division of `guild`, or the first one if it has none.
Division DivisionOf(const World& world, GuildId guild) {
    const std::int64_t number = NumberIn(DocumentIn(world.Guilds, Key(guild)), "div");
    return DivisionWith(world, std::max<std::int64_t>(number, 1), guild);
}

std::int64_t StartOfDay(const World& world, std::int64_t day) { return SeasonStart(world) + day * Day; }  // from 0

// The first guild stays, the others turn round it, and those who face each other meet. Nobody sits out: if their number
// is odd, one of them meets two.
std::vector<std::pair<GuildId, GuildId>> PairsOf(std::vector<GuildId> guilds, std::int64_t round) {
    std::vector<std::pair<GuildId, GuildId>> pairs;
    if (guilds.size() < 2) return pairs;
    std::rotate(guilds.begin() + 1, guilds.begin() + 1 + round % (guilds.size() - 1), guilds.end());
    for (std::size_t pair = 0; pair < guilds.size() / 2; ++pair)
        pairs.emplace_back(guilds[pair], guilds[guilds.size() - 1 - pair]);
    if (guilds.size() % 2) pairs.emplace_back(guilds[pairs.size()], guilds[pairs.size() - 1]);
    return pairs;
}

std::vector<PaperBattle> PairOnPaper(const World& world, std::int64_t division, std::int64_t day,
                                     const std::set<GuildId>& fighting) {
    std::vector<GuildId> others = DivisionWith(world, division).Guilds;
    std::erase_if(others, [&](GuildId guild) { return fighting.contains(guild); });
    std::vector<PaperBattle> battles;
    for (const auto& [first, second] : PairsOf(others, day)) {
        const auto hour = FirstBattleHour + std::ssize(battles) * HoursBetweenBattles;
        battles.push_back({first, second, StartOfDay(world, day) + hour * Hour});
    }
    return battles;
}

std::set<GuildId> GuildsInLeague(const World& world) {
    const auto& guilds = world.State<League>().Guilds;
    return {guilds.begin(), guilds.end()};
}

// On a day that has passed without the server, only those that have left a result have fought.
std::set<GuildId> GuildsThatFoughtOn(const World& world, std::int64_t day) {
    std::set<GuildId> guilds;
    for (const auto& [id, result] : world.Saved[LastResults])
        if (SeasonDayAt(world, NumberIn(result.as_object(), "ts")) == day + 1)
            guilds.insert({NumberIn(result.as_object(), "g1"), NumberIn(result.as_object(), "g2")});
    return guilds;
}

void ForgetResultsOfOtherSeasons(World& world) {
    const Document results = world.Saved[LastResults];
    for (const auto& [id, result] : results)
        if (const std::int64_t start = NumberIn(result.as_object(), "ts");
            start < SeasonStart(world) || start >= SeasonEnd(world))
            world.Saved[LastResults].stable_erase(id);
}

void BeginDays(World& world, std::int64_t now) {
    const std::vector<PaperBattle>& known = std::as_const(world).State<PaperBattles>().All;
    if (!known.empty() && known.back().Start >= SeasonEnd(world)) {  // the clock has gone back, and the season with it
        world.State<PaperBattles>() = {};
        ForgetResultsOfOtherSeasons(world);
    }
    const std::int64_t end = std::min(now + 1, SeasonEnd(world));
    while (StartOfDay(world, std::as_const(world).State<PaperBattles>().Days) < end) {
        PaperBattles& paper = world.State<PaperBattles>();
        const std::int64_t day = paper.Days++;
        const bool isToday = now < StartOfDay(world, day + 1);
        const auto fighting = isToday ? GuildsInLeague(world) : GuildsThatFoughtOn(world, day);
        for (std::int64_t division = 1; division <= LowestDivision; ++division)
            for (const PaperBattle& battle : PairOnPaper(world, division, day, fighting)) paper.All.push_back(battle);
    }
}

// Plays line after line, as in a real battle. The result is the same whenever it is asked for.
PaperResult FightOnPaper(const World& world, const PaperBattle& battle, std::int64_t now) {
    std::seed_seq seeds{world.Settings.Seed, SeasonNumber(world), SeasonDayAt(world, battle.Start) - 1, battle.First};
    std::minstd_rand chance(seeds);
    PaperResult result;
    std::int64_t lineEnd = battle.Start;
    for (const auto& worth : ListIn(DocumentIn(world.StaticData, "setup"), "linepoints")) {
        if ((lineEnd += world.Settings.LineSeconds) > now) return result;
        const bool firstWins = chance() % 100 < 50;
        ++(firstWins ? result.OfFirst : result.OfSecond).LinesWon;
        (firstWins ? result.FirstPoints : result.SecondPoints) += worth.as_int64();
    }
    result.OfFirst.BattlesDone = result.OfSecond.BattlesDone = 1;
    result.OfFirst.BattlesWon = result.FirstPoints > result.SecondPoints;
    result.OfSecond.BattlesWon = result.SecondPoints > result.FirstPoints;
    return result;
}

Table TableOf(const World& world, const Division& division, std::int64_t now) {
    std::map<GuildId, Standing> standings = world.State<League>().Standings;
    const auto count = [&](GuildId guild, const Standing& result) {
        standings[guild].LinesWon += result.LinesWon;
        standings[guild].BattlesWon += result.BattlesWon;
        standings[guild].BattlesDone += result.BattlesDone;
    };
    for (const PaperBattle& battle : world.State<PaperBattles>().All) {
        const PaperResult result = FightOnPaper(world, battle, now);
        count(battle.First, result.OfFirst);
        count(battle.Second, result.OfSecond);
    }
    Table table;
    for (const GuildId guild : division.Guilds) table.emplace_back(guild, standings[guild]);
    std::ranges::stable_sort(table, std::greater(),
                             [](const auto& row) { return std::pair(row.second.BattlesWon, row.second.LinesWon); });
    return table;
}

// ---- What a client is told

// Adds the guilds that the schedule names. Those that fight have come with the login.
void AddGuilds(const World& world, const Division& division, Document& answer) {
    for (const GuildId id : GuildsIn(world, division.Number)) {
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

Document DescribePlaces(const World& world, const Division& division, std::int64_t now) {
    Document places;
    for (const auto& row : TableOf(world, division, now)) {
        const std::size_t place = places.size() + 1;
        places[Key(row.first)] = Document{{"position", place}};
    }
    return places;
}

void GetRanking(const Call& call, Document& answer) {
    const Division division = DivisionOf(call.World, call.Sender->Guild());
    answer["league_ranking"] = DescribeRanking(call.World, division, call.Now);
    AddGuilds(call.World, division, answer);
}

// The battles that are running or about to begin, the last ones of each day, those on paper, and what is planned. One
// that nobody can ask for has the id 0.
array DescribeSchedule(const World& world, const Division& division, std::int64_t now) {
    const auto& battles = world.State<League>().Battles;
    array schedule;
    const auto add = [&](const Document& entry) {
        for (const char* guild : {"g1", "g2"})
            if (std::ranges::count(division.Guilds, NumberIn(entry, guild))) {
                schedule.push_back(entry);
                return;
            }
    };
    const auto addOnPaper = [&](const PaperBattle& battle) {
        const PaperResult result = FightOnPaper(world, battle, now);
        add({{"b", 0},
             {"g1", battle.First},
             {"g2", battle.Second},
             {"ts", battle.Start},
             {"r1", result.FirstPoints},
             {"r2", result.SecondPoints}});
    };
    for (const auto& [id, battle] : battles)
        if (battle.Kind == BattleKind::League && !battle.HasEnded() && battle.Start() >= SeasonStart(world))
            add(DescribeForSchedule(battle));
    for (const auto& [id, result] : world.Saved[LastResults]) {
        Document entry = result.as_object();
        if (!battles.contains(IdOf(id))) entry["b"] = 0;
        add(entry);
    }
    for (const PaperBattle& battle : world.State<PaperBattles>().All) addOnPaper(battle);

    const std::set<GuildId> fighting = GuildsInLeague(world);
    for (std::int64_t day = world.State<PaperBattles>().Days; StartOfDay(world, day) < SeasonEnd(world); ++day) {
        // Each day takes one round later, or all would bring the same opponent.
        const std::int64_t time = StartOfDay(world, day) + FirstBattleHour * Hour + day * RoundSeconds(world);
        const auto [start, pairs] = RoundAfter(world, time);
        for (const auto& [first, second] : pairs) addOnPaper({first, second, start});
        for (const PaperBattle& battle : PairOnPaper(world, division.Number, day, fighting)) addOnPaper(battle);
    }
    return schedule;
}

void GetSchedule(const Call& call, Document& answer) {
    answer["league_preview"] = DescribeSchedule(call.World, DivisionOf(call.World, call.Sender->Guild()), call.Now);
}

// The card of a battle counts the season's days in the schedule, so a member gets it unasked.
void AddSchedule(const Call& call, Document& answer) {
    if (call.Sender->Guild() != 0) GetSchedule(call, answer);
}

// Tells the players whenever lines have ended, so that neither an open schedule nor the banner at home lags behind the
// battles. The ranking goes before the schedule, since the client draws both when the schedule comes.
void TellOfLines(World& world, std::int64_t now) {
    std::int64_t won = 0;
    for (const auto& [guild, standing] : world.State<League>().Standings) won += standing.LinesWon;
    if (std::exchange(world.State<ToldLines>().Won, won) == won) return;
    for (const auto& [id, player] : world.Players) {
        if (!player.IsConnected || player.Guild() == 0) continue;
        const Division division = DivisionOf(world, player.Guild());
        world.Tell(id,
                   {{"league_stats", DescribePlaces(world, division, now)},
                    {"league_ranking", DescribeRanking(world, division, now)},
                    {"league_preview", DescribeSchedule(world, division, now)}},
                   now);
    }
}

void GetStats(const Call& call, Document& answer) {
    answer["league_stats"] = DescribePlaces(call.World, DivisionOf(call.World, call.Sender->Guild()), call.Now);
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

// After a leap of the clock there are results of the new season too. They stay as they are.
void GatherWaitingResults(World& world, Player& player, Document& news, std::int64_t now) {
    const Document gifts = player.Own["gifts"];
    for (const auto& [id, gift] : gifts) {
        if (NumberIn(gift.as_object(), "layout") != BattleLayout || NumberIn(gift.as_object(), "ts") > SeasonEnd(world))
            continue;
        player.Own["gifts"].stable_erase(id);
        DocumentAt(news, "gifts")[id] = Document{{"del", 1}};
        GiveSeasonGift(world, player, WaitedBattleLayout, Only(gift.as_object(), {"type", "cnt", "type2", "cnt2"}),
                       now);
    }
}

void BeginDivisions(World& world, Document& news, std::int64_t now) {
    ForgetResultsOfOtherSeasons(world);
    world.State<PaperBattles>() = {};
    League& league = world.State<League>();
    for (auto& [guild, standing] : league.Standings) standing = league.LaterStandings[SeasonStart(world)][guild];
    league.LaterStandings.clear();
    for (const auto& [guild, division] : std::exchange(world.State<NextDivisions>(), {}).Of) {
        GuildAt(world, guild)["div"] = division;
        SaveGuild(world, guild);
        DocumentAt(DocumentAt(news, "guilds"), Key(guild))["div"] = division;
    }
    FillLeague(world, now);
}

const AtSeasonEnd guildsEnd{RewardGuild, BeginDivisions}, battlesEnd{GatherWaitingResults};

const Registered days{{.Advance = BeginDays}};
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
