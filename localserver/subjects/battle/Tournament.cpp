// The tournament. One follows the other without a pause; in its stage every guild of the league meets one other.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

constexpr std::int64_t ResultLayout = 16;
constexpr std::int64_t StageCount = 1;

struct Match {
    BattleId Battle = 0;
    std::int64_t Stage = 1;
    std::string_view Type = "n";  // "f" is the final, "t" the battle for third place
};

struct Tournament {
    std::int64_t Start = 0;
    std::vector<Match> Bracket;
};

std::int64_t StageSeconds(const World& world) { return world.Settings.Figures.at("StageSeconds"); }
std::int64_t Seconds(const World& world) { return StageCount * StageSeconds(world); }
std::int64_t EntryId(const World& world) {
    return ListIn(world.StaticData, "static_tournaments").at(0).at("id").as_int64();
}

// For "tournaments": this one and the next.
array DescribeDates(const World& world) {
    array dates;
    for (const std::int64_t turn : {0, 1}) {
        const std::int64_t start = world.State<Tournament>().Start + turn * Seconds(world),
                           end = start + Seconds(world);
        dates.push_back(Document{{"id", EntryId(world)}, {"startts", start}, {"endts", end}, {"endtsprev", end}});
    }
    return dates;
}

array DescribeBracket(const World& world) {
    array bracket;
    for (const Match& match : world.State<Tournament>().Bracket) {
        const Battle& battle = world.State<League>().Battles.at(match.Battle);
        Document entry{{"b", battle.Id},          {"s", match.Stage},        {"t", match.Type},
                       {"g1", battle.GuildOf(1)}, {"g2", battle.GuildOf(2)}, {"ts", battle.Start()},
                       {"endTs", battle.End()}};
        Add(entry, Only(battle.Wire, {"r1", "r2"}));
        bracket.push_back(std::move(entry));
    }
    return bracket;
}

Document Describe(const World& world) {
    return {{"tournaments", DescribeDates(world)}, {"tournament_list", DescribeBracket(world)}};
}

void FinishMatch(World& world, const Battle& battle, std::int64_t now) {
    const Match& match = *std::ranges::find(world.State<Tournament>().Bracket, battle.Id, &Match::Battle);
    GiveResults(world, battle,
                {{"layout", ResultLayout}, {"tournament_stage", match.Stage}, {"battle_tournament_type", match.Type}},
                now);
}

void BeginMatch(World& world, Match match, GuildId first, GuildId second, std::int64_t now) {
    Tournament& tournament = world.State<Tournament>();
    const std::int64_t start = tournament.Start + (match.Stage - 1) * StageSeconds(world);
    Battle& battle = AddBattle(world, NewBattle(world, first, second, start, StageSeconds(world) / LineCount));
    battle.Kind = BattleKind::Tournament;
    battle.Finish = FinishMatch;
    Add(battle.Wire, {{"typ", "tournament"}, {"eid", EntryId(world)}});
    match.Battle = battle.Id;
    tournament.Bracket.push_back(match);

    Document news = Describe(world);
    news["battle_log"] = DescribeWhole(battle);
    TellWatchers(world, battle, news, now);
    Play(world, battle, now);
}

// Also those that have entered the league since the start.
void PairWaitingGuilds(World& world, std::int64_t now) {
    const League& league = world.State<League>();
    std::vector<GuildId> waiting = league.Guilds;
    for (const Match& match : world.State<Tournament>().Bracket)
        std::erase_if(waiting, [&](GuildId guild) { return league.Battles.at(match.Battle).TeamOf(guild) != 0; });
    if (waiting.size() % 2)
        waiting.push_back(league.Guilds[league.Guilds.front() == waiting.back()]);  // it fights twice
    for (std::size_t first = 0; first < waiting.size(); first += 2)
        BeginMatch(world, {}, waiting[first], waiting[first + 1], now);
}

void Open(World& world, std::int64_t now) { world.State<Tournament>().Start = now; }

void Advance(World& world, std::int64_t now) {
    if (!world.Settings.HasEvents) return;
    Tournament& tournament = world.State<Tournament>();
    if (const std::int64_t passed = (now - tournament.Start) / Seconds(world); passed > 0)
        tournament = {tournament.Start + passed * Seconds(world), {}};
    PairWaitingGuilds(world, now);
}

void AddTournament(const Call& call, Document& answer) {
    if (call.World.Settings.HasEvents) Add(answer, Describe(call.World));
}

const Registered registered{{.Data = "Tournament.json",
                             .Open = Open,
                             .Advance = Advance,
                             .Tasks = {{"logged/tournament/getlist", AddTournament}},
                             .Additions = {{LoginTask, AddTournament}, {RestoreTask, AddTournament}}}};

}  // namespace

}  // namespace Server
