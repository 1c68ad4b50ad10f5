#include "localserver/subjects/battle/League.h"

#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <span>

namespace Server {

namespace {

using boost::json::array;

constexpr std::size_t FirstGuildCount = 4;  // these fight from the start
constexpr std::size_t RivalCount = 3;       // whom a guild meets in turn
// How long a battle is kept after its end. That is longer than its result lasts, from which the client may ask for it.
constexpr std::int64_t KeptSeconds = 2 * GiftLifeSeconds;

void Announce(World& world, const Battle& battle, std::int64_t now) {
    Document news{{"battle_log", DescribeWhole(battle)}};
    for (const GuildId guild : {battle.GuildOf(1), battle.GuildOf(2)})
        DocumentAt(DocumentAt(news, "guilds"), Key(guild))["battles"] = CurrentBattleIds(world, guild, now);
    TellWatchers(world, battle, news, now);
}

// The result takes the place of the earlier ones of its day.
void KeepResult(World& world, const Battle& battle) {
    Document& results = world.Saved[LastResults];
    const Document known = results;
    for (const auto& [id, result] : known) {
        const std::int64_t start = NumberIn(result.as_object(), "ts");
        if (start < battle.Start() && SeasonDayAt(world, start) == SeasonDayAt(world, battle.Start()))
            results.stable_erase(id);
    }
    results[Key(battle.Id)] = DescribeForSchedule(battle);
}

// Of a battle that runs over a season's end only the lines count.
void CountBattle(World& world, const Battle& battle) {
    const std::int64_t season = SeasonStartAt(world, battle.Start());
    if (battle.Start() < season || SeasonStartAt(world, battle.End() - 1) != season) return;
    for (const std::int64_t team : {1, 2}) {
        Standing& standing = StandingAt(world, battle.GuildOf(team), battle.End());
        ++standing.BattlesDone;
        if (battle.Winner() == team) ++standing.BattlesWon;
    }
    KeepResult(world, battle);
}

void FinishBattle(World& world, const Battle& battle, std::int64_t now) {
    CountBattle(world, battle);
    GiveResults(world, battle, {}, now);
}

void Schedule(World& world, GuildId first, GuildId second, std::int64_t round, std::int64_t now) {
    League& league = world.State<League>();
    const std::int64_t start = league.Origin + round * RoundSeconds(world);
    Battle& battle = AddBattle(world, NewBattle(world, first, second, start, world.Settings.LineSeconds));
    battle.Wire["sday"] = SeasonDayAt(world, start);
    Announce(world, battle, now);
    Play(world, battle, now);
}

std::int64_t DivisionOf(const World& world, GuildId guild) {
    return NumberIn(DocumentIn(world.Guilds, Key(guild)), "div");
}

// The guilds of the same division come first, and among them those whose power is nearest.
std::vector<GuildId> SortedByLikeness(const World& world, std::vector<GuildId> guilds, GuildId to) {
    std::map<GuildId, std::pair<std::int64_t, std::int64_t>> distances;
    for (const GuildId guild : guilds)
        distances[guild] = {std::abs(DivisionOf(world, guild) - DivisionOf(world, to)),
                            std::abs(PowerOf(world, guild) - PowerOf(world, to))};
    std::ranges::stable_sort(guilds, {}, [&](GuildId guild) { return distances.at(guild); });
    return guilds;
}

// Begins with the opponent of this turn. The others follow, in case the two cannot meet.
std::vector<GuildId> OpponentsOf(const World& world, GuildId guild, std::int64_t turn) {
    std::vector<GuildId> others = SortedByLikeness(world, world.State<League>().Guilds, guild);
    std::erase(others, guild);
    std::ranges::stable_partition(others, [&](GuildId other) { return !HasPlayer(world, other); });
    const auto rivals = std::span(others).first(std::min(others.size(), RivalCount));
    std::ranges::sort(rivals);
    if (!rivals.empty()) std::ranges::rotate(rivals, rivals.begin() + turn % std::ssize(rivals));
    return others;
}

// Finds an opponent for every guild without a battle in this round. Whoever is left over meets a guild that has one.
std::vector<std::pair<GuildId, GuildId>> PairsInRound(const World& world, std::int64_t round) {
    const League& league = world.State<League>();
    const std::int64_t start = league.Origin + round * RoundSeconds(world), end = start + 2 * RoundSeconds(world);
    std::vector<GuildId> waiting = league.Guilds;
    for (const auto& [id, battle] : league.Battles)
        if (battle.Kind == BattleKind::League && battle.Start() == start)
            std::erase_if(waiting, [&fought = battle](GuildId guild) { return fought.TeamOf(guild) != 0; });
    std::ranges::stable_partition(waiting, [&](GuildId guild) { return HasPlayer(world, guild); });

    std::vector<std::pair<GuildId, GuildId>> pairs;
    while (!waiting.empty()) {
        const GuildId guild = waiting.front();
        waiting.erase(waiting.begin());
        const std::int64_t entry = std::ranges::find(league.Guilds, guild) - league.Guilds.begin();
        std::vector<GuildId> opponents = OpponentsOf(world, guild, round + 2 + entry);
        std::erase_if(opponents, [&](GuildId other) { return MeetAlready(world, guild, other, start, end); });
        if (opponents.empty()) continue;
        const auto free = std::ranges::find_first_of(opponents, waiting);
        const GuildId opponent = HasPlayer(world, guild) || free == opponents.end() ? opponents.front() : *free;
        pairs.emplace_back(guild, opponent);
        std::erase(waiting, opponent);
    }
    if (round % 2)  // they change sides
        for (auto& [first, second] : pairs) std::swap(first, second);
    return pairs;
}

void AddRound(World& world, std::int64_t round, std::int64_t now) {
    for (const auto& [first, second] : PairsInRound(world, round)) Schedule(world, first, second, round, now);
}

void Admit(World& world, GuildId guild) {
    if (IsInLeague(world, guild)) return;
    world.State<League>().Guilds.push_back(guild);
    world.State<League>().Standings.try_emplace(guild);
}

// Admits them with enough others of their divisions, as far as the world has these. So each has three to meet in turn,
// and no two meet the same one at once.
void AdmitPlayersGuilds(World& world) {
    std::vector<GuildId> own, others;
    for (const auto& guild : world.Guilds)
        (HasPlayer(world, IdOf(guild.key())) ? own : others).push_back(IdOf(guild.key()));
    for (const GuildId guild : own) {
        Admit(world, guild);
        const auto isOfDivision = [&](GuildId other) { return DivisionOf(world, other) == DivisionOf(world, guild); };
        std::vector<GuildId> rivals = SortedByLikeness(world, others, guild);
        std::erase_if(rivals, std::not_fn(isOfDivision));
        std::ranges::stable_partition(rivals, [&](GuildId rival) { return IsInLeague(world, rival); });
        const std::size_t needed = std::ranges::count_if(own, isOfDivision) + RivalCount - 1;
        for (const GuildId rival : std::span(rivals).first(std::min(rivals.size(), needed))) Admit(world, rival);
    }
}

// An older server kept no standings. It kept the lines that each side had won as "l1" and "l2" with the results.
void CountOlderResults(World& world) {
    for (const auto& [id, entry] : world.Saved[LastResults]) {
        const Document& result = entry.as_object();
        const std::int64_t lead = NumberIn(result, "r1") - NumberIn(result, "r2");
        for (const auto& [guild, lines, hasWon] : {std::tuple("g1", "l1", lead > 0), {"g2", "l2", lead < 0}}) {
            Standing& standing = world.State<League>().Standings[NumberIn(result, guild)];
            standing.LinesWon += NumberIn(result, lines);
            standing.BattlesWon += hasWon;
            ++standing.BattlesDone;
        }
    }
}

// In a new world round 0 is half over, and round 1 begins. In a known one all battles go on. Battles that would have
// begun and ended without the server are not held: nobody wants the results of a night that they slept through.
void Open(World& world, std::int64_t now) {
    League& league = world.State<League>();
    if (!league.Guilds.empty()) {
        league.NextRound = std::max(league.NextRound, (now - league.Origin) / RoundSeconds(world) - 1);
        return;
    }
    CountOlderResults(world);
    league.Origin = now - RoundSeconds(world);
    for (const auto& guild : std::span(world.Guilds.begin(), FirstGuildCount)) Admit(world, IdOf(guild.key()));
    AdmitPlayersGuilds(world);
}

template <class Test>
void ForgetBattles(World& world, std::int64_t now, Test isForgotten) {
    Document forgotten;
    std::erase_if(world.State<League>().Battles, [&](const auto& entry) {
        if (!isForgotten(entry.second)) return false;
        forgotten[Key(entry.first)] = Document{{"del", 1}};
        return true;
    });
    if (forgotten.empty()) return;
    for (const auto& [id, player] : world.Players) world.Tell(id, {{"battle_log", forgotten}}, now);
}

// For a clock that has gone back, and for rounds that last longer than they did: the next one would be far away. So the
// league begins as in a new world, with a round that is half over.
void BeginAnew(World& world, std::int64_t now) {
    League& league = world.State<League>();
    ForgetBattles(world, now, [&](const Battle& battle) { return battle.Start() > now; });
    league.Origin = now - (league.NextRound + 1) * RoundSeconds(world);
}

void Advance(World& world, std::int64_t now) {
    League& league = world.State<League>();
    if (std::exchange(league.PlayedUpTo, now) == now) return;
    for (auto& [id, battle] : league.Battles) Play(world, battle, now);
    ForgetBattles(world, now, [&](const Battle& battle) { return battle.End() + KeptSeconds <= now; });

    const std::int64_t seconds = RoundSeconds(world);
    if (league.Origin + league.NextRound * seconds > now + 3 * seconds) BeginAnew(world, now);
    // After a leap of the clock, the rounds whose results would have expired by now are never played.
    league.NextRound = std::max(league.NextRound, (now - GiftLifeSeconds - league.Origin) / seconds - 1);
    for (; league.Origin + (league.NextRound - 1) * seconds <= now; ++league.NextRound)
        AddRound(world, league.NextRound, now);
}

void Welcome(World& world, Player& player, std::int64_t) {
    for (auto& [id, battle] : world.State<League>().Battles)
        if (!battle.HasEnded()) Enlist(battle, player);
}

const AtBattleEnd atBattleEnd{BattleKind::League, FinishBattle};
const Registered registered{{.Stage = Stage::Battles, .Open = Open, .Welcome = Welcome, .Advance = Advance}};

}  // namespace

bool AddAttackPoints(World& world, const Player& player, std::int64_t points, Document& answer, std::int64_t now) {
    Battle* earliest = nullptr;
    for (auto& [id, battle] : world.State<League>().Battles) {
        if (battle.Kind == BattleKind::BossEvent || !battle.TeamOf(player.Guild())) continue;
        if (!battle.HasEnded() && battle.Start() <= now && (!earliest || battle.Start() < earliest->Start()))
            earliest = &battle;
    }
    if (!earliest) {
        Refuse(answer, "Attack points need a running battle.");
        return false;
    }
    Document& fighter = FighterOf(*earliest, PlayersLine, player);
    NumberAt(fighter, "sc") += points;
    earliest->MarkChanged();
    const Document log = DescribeLine(*earliest, PlayersLine, array(1, fighter));
    answer["battle_log"] = log;
    TellWatchers(world, *earliest, {{"battle_log", log}}, now, player.Id());
    return true;
}

std::int64_t RoundSeconds(const World& world) { return world.Settings.LineSeconds * LineCount / 2; }

bool MeetAlready(const World& world, GuildId first, GuildId second, std::int64_t start, std::int64_t end) {
    return std::ranges::any_of(world.State<League>().Battles, [&](const auto& entry) {
        const Battle& battle = entry.second;
        return battle.Kind != BattleKind::BossEvent && battle.TeamOf(first) && battle.TeamOf(second) &&
               battle.Start() < end && start < battle.End();
    });
}

bool HasPlayer(const World& world, GuildId guild) {
    if (world.Settings.NewPlayersHaveGuild && guild == IdOf(world.Guilds.begin()->key())) return true;
    return std::ranges::any_of(world.Players, [&](const auto& entry) { return entry.second.Guild() == guild; });
}

std::pair<std::int64_t, std::vector<std::pair<GuildId, GuildId>>> RoundAfter(const World& world, std::int64_t time) {
    const std::int64_t seconds = RoundSeconds(world), origin = world.State<League>().Origin;
    const std::int64_t round = (time - origin + seconds - 1) / seconds;
    return {origin + round * seconds, PairsInRound(world, round)};
}

bool IsInLeague(const World& world, GuildId guild) {
    return std::ranges::count(world.State<League>().Guilds, guild) > 0;
}

void FightForNewGuild(World& world, const Player& player, std::int64_t now) {
    for (auto& [id, battle] : world.State<League>().Battles) {
        const auto tell = [&](std::int64_t line, Document fighter) {
            const Document log = DescribeLine(battle, line, array(1, std::move(fighter)));
            TellWatchers(world, battle, {{"battle_log", log}}, now, player.Id());
        };
        for (const std::int64_t line : Discharge(battle, player)) tell(line, {{"id", player.Id()}, {"del", 1}});
        if (!battle.HasEnded() && Enlist(battle, player)) tell(PlayersLine, FighterOf(battle, PlayersLine, player));
    }
    FillLeague(world, now);
}

void FillLeague(World& world, std::int64_t now) {
    const League& league = world.State<League>();
    const std::vector<GuildId> former = league.Guilds;
    AdmitPlayersGuilds(world);
    if (league.Guilds.size() == former.size()) return;

    Document guilds = DescribeGuilds(world, now);
    for (const GuildId known : former) guilds.stable_erase(Key(known));
    for (const auto& [id, player] : world.Players) world.Tell(id, {{"guilds", guilds}}, now);
    for (const std::int64_t round : {league.NextRound - 2, league.NextRound - 1}) AddRound(world, round, now);
}

array CurrentBattleIds(const World& world, GuildId guild, std::int64_t now) {
    array ids;
    for (const auto& [id, battle] : world.State<League>().Battles)
        if (battle.Kind == BattleKind::League && battle.TeamOf(guild) && now < battle.End()) ids.push_back(id);
    return ids;
}

Document DescribeForSchedule(const Battle& battle) {
    Document entry{{"b", battle.Id}, {"g1", battle.GuildOf(1)}, {"g2", battle.GuildOf(2)}, {"ts", battle.Start()}};
    Add(entry, Only(battle.Wire, {"r1", "r2"}));
    return entry;
}

Document DescribeBattles(const World& world, GuildId guild, std::int64_t now) {
    Document battles;
    for (const auto& [id, battle] : world.State<League>().Battles) {
        const std::int64_t untilNextEnd =
            battle.Kind == BattleKind::League ? RoundSeconds(world) : battle.End() - battle.Start();
        if (battle.TeamOf(guild) && now < battle.End() + untilNextEnd) battles[Key(id)] = battle.Wire;
    }
    return battles;
}

}  // namespace Server
