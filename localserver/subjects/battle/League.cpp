#include "localserver/subjects/battle/League.h"

#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <span>

namespace Server {

namespace {

using boost::json::array;

constexpr std::size_t FirstGuildCount = 4;  // these fight from the start
// After its end. Longer than its result lasts, from which the client may ask for it.
constexpr std::int64_t KeptSeconds = 2 * GiftLifeSeconds;

void Announce(World& world, const Battle& battle, std::int64_t now) {
    Document news{{"battle_log", DescribeWhole(battle)}};
    for (const GuildId guild : {battle.GuildOf(1), battle.GuildOf(2)})
        DocumentAt(DocumentAt(news, "guilds"), Key(guild))["battles"] = CurrentBattleIds(world, guild, now);
    TellWatchers(world, battle, news, now);
}

// In place of those that ended earlier on that day.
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

// Only the lines of a battle count that runs over a season's end.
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

// They change sides from round to round.
std::vector<std::pair<GuildId, GuildId>> PairsInRound(const World& world, std::int64_t round) {
    auto pairs = PairsOf(world.State<League>().Guilds, round);
    if (round % 2)
        for (auto& [first, second] : pairs) std::swap(first, second);
    return pairs;
}

void AddRound(World& world, std::int64_t round, std::int64_t now) {
    for (const auto& [first, second] : PairsInRound(world, round)) Schedule(world, first, second, round, now);
}

void Admit(World& world, GuildId guild) {
    world.State<League>().Guilds.push_back(guild);
    world.State<League>().Standings.try_emplace(guild);
}

// While there is a guild left that does not fight.
void MakeNumberEven(World& world) {
    for (const auto& guild : world.Guilds)
        if (world.State<League>().Guilds.size() % 2 && !IsInLeague(world, IdOf(guild.key())))
            Admit(world, IdOf(guild.key()));
}

// An older server has kept no standings, but "l1" and "l2", the lines that each side has won, with the results.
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

// In a new world round 0 is half over, and round 1 begins. In a known one all battles go on. Of those that would have
// begun without the server only the ones are held that still run: nobody wants the results of a night in which he
// slept.
void Open(World& world, std::int64_t now) {
    League& league = world.State<League>();
    if (!league.Guilds.empty()) {
        league.NextRound = std::max(league.NextRound, (now - league.Origin) / RoundSeconds(world) - 1);
        return;
    }
    CountOlderResults(world);
    league.Origin = now - RoundSeconds(world);
    for (const auto& guild : std::span(world.Guilds.begin(), FirstGuildCount)) Admit(world, IdOf(guild.key()));
    for (const auto& [id, player] : world.Players)
        if (player.Guild() != 0 && !IsInLeague(world, player.Guild())) Admit(world, player.Guild());
    MakeNumberEven(world);
}

// The rounds that are set stay as they are. In the one that began last and in the next, it and the guild that comes in
// with it also meet those whose turn it would be: so nobody meets the same guild twice in a row.
void Enter(World& world, GuildId guild, std::int64_t now) {
    League& league = world.State<League>();
    const std::set<GuildId> former(league.Guilds.begin(), league.Guilds.end());
    Admit(world, guild);
    MakeNumberEven(world);

    Document guilds = DescribeGuilds(world, now);
    for (const GuildId known : former) guilds.stable_erase(Key(known));
    for (const auto& [id, player] : world.Players) world.Tell(id, {{"guilds", guilds}}, now);
    for (const std::int64_t round : {league.NextRound - 2, league.NextRound - 1})
        for (const auto& [first, second] : PairsInRound(world, round))
            if (!former.contains(first) || !former.contains(second)) Schedule(world, first, second, round, now);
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

// When the clock has gone back, or a round lasts longer than it did: the next one would be far away. So it begins as a
// new world does, with a round that is half over.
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

std::vector<std::pair<GuildId, GuildId>> PairsOf(std::vector<GuildId> guilds, std::int64_t round) {
    std::vector<std::pair<GuildId, GuildId>> pairs;
    if (guilds.size() < 2) return pairs;
    std::rotate(guilds.begin() + 1, guilds.begin() + 1 + round % (guilds.size() - 1), guilds.end());
    for (std::size_t pair = 0; pair < guilds.size() / 2; ++pair)
        pairs.emplace_back(guilds[pair], guilds[guilds.size() - 1 - pair]);
    if (guilds.size() % 2) pairs.emplace_back(guilds[pairs.size()], guilds[pairs.size() - 1]);
    return pairs;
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
    if (player.Guild() != 0 && !IsInLeague(world, player.Guild())) Enter(world, player.Guild(), now);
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
