// How far a new player's energy goes, and how fast they rise. Whoever changes a figure that gives or takes energy sees
// the effect here.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

constexpr int SecondsBetweenClaims = 120;

using Stake = std::int64_t (*)(std::int64_t energy);

std::int64_t Lowest(std::int64_t) { return 1; }
// The highest stake that Widgets/Roll/Multiplier allows.
std::int64_t Highest(std::int64_t energy) { return energy >= 500 ? 10 : energy >= 200 ? 5 : energy >= 100 ? 2 : 1; }

// From one roll to the next in auto mode, as the client's dice land: the last one hangs behind two equal ones, three of
// a kind are celebrated, and a crit or a gift opens a screen.
double SecondsOf(const Document& move) {
    const array& slots = ListIn(move, "slots");
    if (slots.at(0) != slots.at(1)) return 1.1;
    if (slots.at(1) != slots.at(2)) return 1.7;
    return slots.at(0) == 2 || slots.at(0) == 7 ? 5 : 2.05;
}

WorldSettings WithSeed(std::int64_t seed) {
    WorldSettings world = PlayedWorld("velmora");
    world.Seed = seed;
    return world;
}

struct Newcomer : WorldTest {
    explicit Newcomer(Stake stake, std::int64_t seed = 1) : WorldTest(WithSeed(seed)), StakeOf(stake) {
        MoveMember(Game, Me.Id(), 30, Now);
        Ask("logged/player/collectdailyreward");
    }
    void TestBody() override {}

    std::optional<double> Roll() {  // gives the seconds that it takes; nothing if the energy is short
        Game.Advance(Now);
        const std::int64_t energy = NumberIn(Me.Wire, "en"), stake = StakeOf(energy);
        if (stake > energy) return std::nullopt;
        const auto isOpen = [this](const auto& entry) {
            const Battle& battle = entry.second;
            return battle.Kind == BattleKind::League && battle.TeamOf(Me.Guild()) && battle.Start() <= Now &&
                   PlayersLine >= battle.FinishedLines();
        };
        const BattleId battle = std::ranges::find_if(Game.State<League>().Battles, isOpen)->first;
        const Document answer =
            Ask("logged/battle/move", {{"battle_id", battle}, {"line", PlayersLine}, {"multiplier", stake}});
        return SecondsOf(DocumentIn(answer, "move"));
    }

    bool RollOnce() {  // false if the energy is short, and nothing waits to be claimed
        Now = static_cast<std::int64_t>(Time);
        if (Time >= NextClaim) {
            ClaimAll();
            NextClaim = Time + SecondsBetweenClaims;
        }
        std::optional<double> seconds = Roll();
        if (!seconds) {
            ClaimAll();  // just then the guild master offers some energy
            seconds = Roll();
        }
        Time += seconds.value_or(2);
        return seconds.has_value();
    }

    void RollFor(int seconds) {
        const std::int64_t end = Now + seconds;
        for (Time = static_cast<double>(Now); Time < static_cast<double>(end);) RollOnce();
        Now = end;
    }

    void ClaimAll() {
        const Document gifts = Me.Own["gifts"];
        for (const auto& gift : gifts) Ask("logged/player/collectgift", {{"gift_id", IdOf(gift.key())}});
        for (const char* task : {"logged/battle/claimskirmishenergy", "logged/bossevent/claimenergy",
                                 "logged/tournament/claimskirmishenergy"})
            Ask(task);
        for (int tier = 1; tier <= 12; ++tier) Ask("logged/player/collectseasonpass", {{"no_normal", tier}});
    }

    std::int64_t Place() {  // among the season's players
        return At(Ask("logged/battle/getleaguestats"), "/season_rank_pos/" + Key(Me.Id()) + "/position");
    }

    Stake StakeOf;
    double Time = Start, NextClaim = Start;
};

struct EnergyTest : TestWithParam<Stake> {};
INSTANTIATE_TEST_SUITE_P(Stakes, EnergyTest, Values(Lowest, Highest));

TEST_P(EnergyTest, AnHourADayLeadsToTheEndOfThePassOnTheLastDayButOne) {
    Newcomer player(GetParam());
    const std::int64_t lastTier = At(ListIn(player.Game.Content, "PassTiers").back(), "/pts");
    const std::int64_t nextSeason = SeasonEnd(player.Game);
    std::vector<std::int64_t> points, places;
    for (int day = 0; day < 7; ++day) {
        player.Now = nextSeason + day * Day + 20 * Hour;
        player.Ask("logged/player/collectdailyreward");
        player.RollFor(Hour);
        points.push_back(At(player.Me.Wire, "/spass/pts"));
        places.push_back(player.Place());
    }
    EXPECT_LT(points.at(4), lastTier) << PrintToString(points);
    EXPECT_GE(points.at(5), lastTier) << PrintToString(points);
    EXPECT_THAT(places, Each(AllOf(Ge(2), Le(16)))) << "others play more";
}

TEST_P(EnergyTest, LastsForSomeTwentyMinutes) {
    constexpr int worlds = 10;  // since chance alone makes it a quarter more or less
    double seconds = 0;
    for (int seed = 1; seed <= worlds; ++seed) {
        Newcomer player(GetParam(), seed);
        while (player.RollOnce() && player.Time < Start + Hour) {
        }
        seconds += player.Time - Start;
    }
    EXPECT_THAT(seconds / worlds / 60, AllOf(Ge(18), Le(30)));
}

TEST_P(EnergyTest, TwoHoursLeadToTheUpperThird) {
    Newcomer player(GetParam());
    player.RollFor(40 * 60);
    EXPECT_THAT(NumberIn(player.Me.Wire, "lvl"), AllOf(Ge(5), Le(6)));
    player.RollFor(80 * 60);
    EXPECT_THAT(NumberIn(player.Me.Wire, "lvl"), AllOf(Ge(7), Le(8))) << "far below the guild master";
    EXPECT_THAT(player.Place(), AllOf(Ge(2), Le(16)));
}

TEST_P(EnergyTest, WhatComesOvernightIsGoneAfterTheEvening) {
    Newcomer player(GetParam());
    player.RollFor(Hour);
    for (int hour = 1; hour < 24; ++hour) player.Game.Advance(player.Now += Hour);  // the server runs on
    player.Ask("logged/player/collectdailyreward");
    player.RollFor(Hour);
    EXPECT_LE(NumberIn(player.Me.Wire, "en"), player.Game.Setup("max_en"));
}

}  // namespace
}  // namespace Server
