// The tournament. The next one follows without a pause. Nobody drops out: in each stage guilds meet that have fared
// alike so far. So the last stage has the final, the battle for third place, and one for each further pair of places.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <cstdlib>
#include <span>

namespace Server {

namespace {

using boost::json::array;

constexpr std::int64_t StageLayout = 14, PlaceLayout = 15, BattleLayout = 16;
constexpr std::int64_t StageCount = 3;
constexpr std::size_t FieldSize = 1 << StageCount;  // unless more guilds fight in the league
constexpr std::int64_t WonEnergy = 50, LostEnergy = 25;
constexpr std::int64_t ResultSeconds = 7 * Day;
// Added to the stage in the results of those who can no longer win the cup: Tournament.json has names for these rounds.
constexpr std::int64_t RoundForPlaces = 10;
constexpr std::string_view WaitingResults = "tournament_results";

struct Entrant {
    GuildId Guild = 0;
    std::int64_t Defeats = 0;  // a bit for each stage, the first one highest: the lower, the better it has fared
};
BOOST_DESCRIBE_STRUCT(Entrant, (), (Guild, Defeats))

struct Match {
    BattleId Battle = 0;
    Document Entry;          // in "tournament_list"; it outlasts the battle
    std::int64_t Round = 0;  // for the results' "tournament_stage"
};
BOOST_DESCRIBE_STRUCT(Match, (), (Battle, Entry, Round))

struct Tournament {
    static constexpr std::string_view Name = "tournament";

    std::int64_t Start = 0;
    std::int64_t Stage = 1;
    std::vector<Entrant> Field;     // the first meets the second, and so on
    std::vector<Match> Bracket;     // ends with those of this stage that have begun
    std::size_t MatchesBefore = 0;  // this stage
};
BOOST_DESCRIBE_STRUCT(Tournament, (), (Start, Stage, Field, Bracket, MatchesBefore))

std::int64_t StageSeconds(const World& world) { return world.Settings.Figures.at("StageSeconds"); }
std::int64_t Seconds(const World& world) { return StageCount * StageSeconds(world); }
std::int64_t StageEnd(const World& world) {
    const Tournament& tournament = world.State<Tournament>();
    return tournament.Start + tournament.Stage * StageSeconds(world);
}
std::int64_t StageStart(const World& world) { return StageEnd(world) - StageSeconds(world); }
const Document& CatalogueEntry(const World& world) {
    return ListIn(world.StaticData, "static_tournaments").at(0).as_object();
}

// ---- What the client hears

// For "tournaments": this one and the next.
array DescribeDates(const World& world) {
    array dates;
    for (const std::int64_t turn : {0, 1}) {
        const std::int64_t start = world.State<Tournament>().Start + turn * Seconds(world),
                           end = start + Seconds(world);
        dates.push_back(Document{
            {"id", NumberIn(CatalogueEntry(world), "id")}, {"startts", start}, {"endts", end}, {"endtsprev", end}});
    }
    return dates;
}

Document DescribeCourse(const Battle& battle) {
    Document course = Only(battle.Wire, {"r1", "r2"});
    Add(course, {{"ts", battle.Start()}, {"endTs", battle.End()}});
    return course;
}

array DescribeBracket(const World& world) {
    const auto& battles = world.State<League>().Battles;
    array bracket;
    for (const Match& match : world.State<Tournament>().Bracket) {
        Document entry = match.Entry;
        const auto battle = battles.find(match.Battle);
        entry["b"] = battle == battles.end() ? 0 : match.Battle;  // asking for one that is gone would be an error
        if (battle != battles.end()) Add(entry, DescribeCourse(battle->second));
        bracket.push_back(std::move(entry));
    }
    return bracket;
}

Document Describe(const World& world) {
    return {{"tournaments", DescribeDates(world)}, {"tournament_list", DescribeBracket(world)}};
}

// Adds the guilds of the field from outside the league, which the client does not know.
void AddGuests(const World& world, Document& news, std::int64_t now) {
    for (const Entrant& entrant : world.State<Tournament>().Field)
        if (!IsInLeague(world, entrant.Guild))
            DocumentAt(news, "guilds")[Key(entrant.Guild)] = DescribeGuild(world, entrant.Guild, now);
}

void Announce(World& world, std::int64_t now) {
    Document news = Describe(world);
    AddGuests(world, news, now);
    for (const auto& [id, player] : world.Players) world.Tell(id, news, now);
}

// ---- The matches

void FinishMatch(World& world, const Battle& battle, std::int64_t now) {
    std::vector<Match>& bracket = world.State<Tournament>().Bracket;
    const auto match = std::ranges::find(bracket, battle.Id, &Match::Battle);
    if (match == bracket.end()) return;  // its cup has ended, because the clock went back
    Add(match->Entry, DescribeCourse(battle));
    GiveResults(world, battle,
                {{"layout", BattleLayout},
                 {"tournament_stage", match->Round},
                 {"battle_tournament_type", match->Entry.at("t")}},
                now);
}

void BeginMatch(World& world, std::size_t pair, std::int64_t now) {
    Tournament& tournament = world.State<Tournament>();
    const Entrant& better = tournament.Field[2 * pair];
    const GuildId first = better.Guild, second = tournament.Field[2 * pair + 1].Guild;
    Battle& battle =
        AddBattle(world, NewBattle(world, first, second, StageStart(world), StageSeconds(world) / LineCount));
    battle.Kind = BattleKind::Tournament;
    Add(battle.Wire, {{"typ", "tournament"}, {"eid", NumberIn(CatalogueEntry(world), "id")}});

    const char* type = tournament.Stage < StageCount || pair > 1 ? "n" : pair == 0 ? "f" : "t";
    const bool isForPlaces = pair > 1 && better.Defeats > 0;
    tournament.Bracket.push_back({battle.Id,
                                  {{"s", tournament.Stage}, {"t", type}, {"g1", first}, {"g2", second}},
                                  tournament.Stage + (isForPlaces ? RoundForPlaces : 0)});
    TellWatchers(world, battle, {{"battle_log", DescribeWhole(battle)}}, now);
    Play(world, battle, now);
}

// Every guild with a player takes part, also one that got its first player since the start. Guests fill the field,
// which are about as strong as the newest of these. They come from outside the league, as far as the world has enough.
void FillField(World& world) {
    Tournament& tournament = world.State<Tournament>();
    std::vector<Entrant>& field = tournament.Field;
    const auto admit = [&](GuildId guild) { field.push_back({guild, (1 << (tournament.Stage - 1)) - 1}); };
    std::vector<GuildId> guests;
    for (const auto& entry : world.Guilds) {
        const GuildId guild = IdOf(entry.key());
        if (std::ranges::count(field, guild, &Entrant::Guild)) continue;
        HasPlayer(world, guild) ? admit(guild) : guests.push_back(guild);
    }
    if (field.empty() || (field.size() >= FieldSize && field.size() % 2 == 0)) return;

    const GuildId newest = field.back().Guild;
    const std::int64_t power = PowerOf(world, newest);
    std::ranges::stable_sort(guests, {}, [&](GuildId guild) {
        return std::tuple(MeetAlready(world, guild, newest, StageStart(world), StageEnd(world)),
                          IsInLeague(world, guild), std::abs(PowerOf(world, guild) - power));
    });
    for (const GuildId guild : guests)
        if (field.size() < FieldSize || field.size() % 2) admit(guild);
    if (field.size() % 2) field.pop_back();  // it waits for an opponent
}

// Orders the field for its pairs, the first with the second and so on, so that no two meet who have a battle already.
// Gives false, and leaves the order as it was, if that cannot be.
bool PairUp(const World& world, std::span<Entrant> field) {
    if (field.empty()) return true;
    for (std::size_t second = 1; second < field.size(); ++second) {
        if (MeetAlready(world, field[0].Guild, field[second].Guild, StageStart(world), StageEnd(world))) continue;
        std::ranges::rotate(field.subspan(1, second), field.begin() + second);
        if (PairUp(world, field.subspan(2))) return true;
        std::ranges::rotate(field.subspan(1, second), field.begin() + 2);
    }
    return false;
}

void BeginMatches(World& world, std::int64_t now) {
    FillField(world);
    const Tournament& tournament = std::as_const(world).State<Tournament>();
    const std::size_t begun = tournament.Bracket.size() - tournament.MatchesBefore, pairs = tournament.Field.size() / 2;
    if (begun == pairs) return;
    PairUp(world, std::span(world.State<Tournament>().Field).subspan(2 * begun));
    for (std::size_t pair = begun; pair < pairs; ++pair) BeginMatch(world, pair, now);
    Announce(world, now);
}

// ---- The end of a stage

// Of each kind only one waits, the best place or else the newest. Nobody wants to tap away a night's results, and a
// night should not bring more than an evening.
void Await(Player& player, Document result) {
    array& waiting = player.Own.List(WaitingResults);
    const auto older =
        std::ranges::find(waiting, result.at("layout"), [](const auto& one) { return one.at("layout"); });
    if (older != waiting.end()) {
        if (NumberIn(older->as_object(), "place_no") < NumberIn(result, "place_no")) {
            const Document times = Only(result, {"ts", "expts"});
            result = older->as_object();
            Add(result, times);
        }
        waiting.erase(older);
    }
    waiting.push_back(std::move(result));
}

// One after the other, or those of two tournaments would mix.
void GiveNextResult(World& world, Player& player, std::int64_t now) {
    const auto isResult = [](const auto& gift) {
        const std::int64_t layout = NumberIn(gift.value().as_object(), "layout");
        return layout == StageLayout || layout == PlaceLayout;
    };
    array& waiting = player.Own.List(WaitingResults);
    while (!waiting.empty() && std::ranges::none_of(player.Own["gifts"], isResult)) {
        const Document result = waiting.front().as_object();
        waiting.erase(waiting.begin());
        Give(world, player, result, NumberIn(result, "ts"), now);
    }
}

void GiveToGuild(World& world, GuildId guild, Document gift, std::int64_t now) {
    Add(gift, {{"guild_id", guild}, {"ts", StageEnd(world)}, {"expts", StageEnd(world) + ResultSeconds}});
    for (auto& [id, player] : world.Players) {
        if (player.Guild() != guild) continue;
        Await(player, gift);
        GiveNextResult(world, player, now);
    }
}

// A place behind the table's last one gets what that one gets.
Document GiftOfPlace(const World& world, std::int64_t place) {
    Document reward;
    for (const auto& row : ListIn(world.StaticData, "static_tournamentrewards"))
        if (row.at("m") == CatalogueEntry(world).at("m") && NumberIn(row.as_object(), "no") <= place)
            reward = row.at("reward").as_object();
    Document gift = GiftOf(reward);
    Add(gift, {{"layout", PlaceLayout}, {"place_no", place}, {"trophy_id", NumberIn(reward, "trophy")}});
    return gift;
}

void JudgeStage(World& world, std::int64_t now) {
    Tournament& tournament = world.State<Tournament>();
    for (std::size_t index = 0; index < tournament.Field.size(); ++index) {
        Entrant& entrant = tournament.Field[index];
        const Match& match = tournament.Bracket[tournament.MatchesBefore + index / 2];
        const bool hasWon =
            (NumberIn(match.Entry, "r1") > NumberIn(match.Entry, "r2")) == (index % 2 == 0);  // a draw is the second's
        entrant.Defeats = 2 * entrant.Defeats + !hasWon;

        Document gift = GiftOf({{"en", hasWon ? WonEnergy : LostEnergy}});
        Add(gift, {{"layout", StageLayout}, {"tournament_stage", match.Round}, {"win", hasWon ? 1 : 0}});
        GiveToGuild(world, entrant.Guild, gift, now);
        const auto place = static_cast<std::int64_t>(index / 2 * 2) + (hasWon ? 1 : 2);
        if (tournament.Stage == StageCount) GiveToGuild(world, entrant.Guild, GiftOfPlace(world, place), now);
    }
}

// Call it when the battles of the present stage have ended.
void NextStage(World& world, std::int64_t now) {
    JudgeStage(world, now);
    Tournament& tournament = world.State<Tournament>();
    if (tournament.Stage < StageCount) {
        ++tournament.Stage;
        tournament.MatchesBefore = tournament.Bracket.size();
        std::ranges::stable_sort(tournament.Field, {}, &Entrant::Defeats);
    } else {  // after a leap of the clock, those in between are never held
        const std::int64_t start = now - (now - tournament.Start) % Seconds(world);
        tournament = {};
        tournament.Start = start;
    }
    BeginMatches(world, now);
}

// ---- The subject

// The first tournament begins when the first guild has a player. A later one begins anew when the clock has gone back,
// and the league has forgotten the battles that were running.
bool IsNew(const World& world, std::int64_t now) {
    const Tournament& tournament = world.State<Tournament>();
    if (tournament.Bracket.empty())
        return std::ranges::any_of(world.Guilds,
                                   [&](const auto& guild) { return HasPlayer(world, IdOf(guild.key())); });
    return now < StageEnd(world) && !world.State<League>().Battles.contains(tournament.Bracket.back().Battle);
}

void Advance(World& world, std::int64_t now) {
    if (!world.Settings.HasEvents) return;
    if (IsNew(world, now)) {
        world.State<Tournament>() = {};
        world.State<Tournament>().Start = now;
    }
    BeginMatches(world, now);
    while (StageEnd(world) <= now) NextStage(world, now);
    for (auto& [id, player] : world.Players) GiveNextResult(world, player, now);  // the former one may have expired
}

// Moves the tournament and its running battles into the past, so far that the stage ends now.
bool EndStage(World& world, std::string_view argument, std::int64_t now) {
    if (!world.Settings.HasEvents || !argument.empty()) return false;
    world.Advance(now);
    const std::int64_t left = StageEnd(world) - now;
    world.State<Tournament>().Start -= left;
    for (auto& [id, battle] : world.State<League>().Battles) {
        if (battle.Kind != BattleKind::Tournament || battle.HasEnded()) continue;
        NumberAt(battle.Wire, "livets") -= left;
        battle.ScoreTime -= left;
        battle.MarkChanged();
        TellWatchers(world, battle, {{"battle_log", DescribeWhole(battle)}}, now);
        Play(world, battle, now);
    }
    NextStage(world, now);
    return true;
}

void AfterCollecting(const Call& call, Document&) { GiveNextResult(call.World, *call.Sender, call.Now); }

void AddTournament(const Call& call, Document& answer) {
    if (!call.World.Settings.HasEvents) return;
    Add(answer, Describe(call.World));
    AddGuests(call.World, answer, call.Now);
}

const AtBattleEnd atBattleEnd{BattleKind::Tournament, FinishMatch};
const Registered registered{{.Data = "Tournament.json",
                             .Advance = Advance,
                             .Tasks = {{"logged/tournament/getlist", AddTournament}},
                             .Additions = {{LoginTask, AddTournament},
                                           {RestoreTask, AddTournament},
                                           {"logged/player/collectgift", AfterCollecting}},
                             .Controls = {{"endstage", EndStage}}}};

}  // namespace

}  // namespace Server
