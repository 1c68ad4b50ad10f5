// How far a new player's energy goes, and how fast he rises. Whoever changes a figure that gives or takes some sees
// here what comes of it.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

constexpr int SecondsPerRoll = 2, SecondsBetweenClaims = 120;

using Stake = std::int64_t (*)(std::int64_t energy);

std::int64_t Lowest(std::int64_t) { return 1; }
// As Widgets/Roll/Multiplier allows them.
std::int64_t Highest(std::int64_t energy) { return energy >= 500 ? 10 : energy >= 200 ? 5 : energy >= 100 ? 2 : 1; }

struct EnergyTest : WorldTest, WithParamInterface<Stake> {
    EnergyTest() : WorldTest(PlayedWorld("velmora")) {
        MoveMember(Game, Me.Id(), 30, Now);
        Ask("logged/player/collectdailyreward");
    }

    bool Roll() {  // false: he can't pay
        const std::int64_t energy = NumberIn(Me.Wire, "en"), stake = GetParam()(energy);
        const auto isOpen = [this](const auto& entry) {
            const Battle& battle = entry.second;
            return battle.Kind == BattleKind::League && battle.TeamOf(Me.Guild()) && battle.Start() <= Now &&
                   PlayersLine >= battle.FinishedLines();
        };
        const BattleId battle = std::ranges::find_if(Game.State<League>().Battles, isOpen)->first;
        if (stake > energy) return false;
        Ask("logged/battle/move", {{"battle_id", battle}, {"line", PlayersLine}, {"multiplier", stake}});
        return true;
    }

    int RollFor(int seconds) {  // gives when he first ran short
        int end = 0;
        for (int second = 0; second < seconds; second += SecondsPerRoll) {
            Now += SecondsPerRoll;
            if (second % SecondsBetweenClaims == 0) ClaimAll();
            if (!Roll() && end == 0) end = second;
        }
        return end;
    }

    void ClaimAll() {
        const Document gifts = Me.Own["gifts"];
        for (const auto& gift : gifts) Ask("logged/player/collectgift", {{"gift_id", IdOf(gift.key())}});
        for (const char* task : {"logged/battle/claimskirmishenergy", "logged/bossevent/claimenergy",
                                 "logged/tournament/claimskirmishenergy"})
            Ask(task);
        for (int tier = 1; tier <= 12; ++tier) Ask("logged/player/collectseasonpass", {{"no_normal", tier}});
    }
};
INSTANTIATE_TEST_SUITE_P(Stakes, EnergyTest, Values(Lowest, Highest));

TEST_P(EnergyTest, AnHourADayLeadsToTheEndOfThePassOnTheLastDayButOne) {
    const std::int64_t lastTier = At(ListIn(Game.Content, "PassTiers").back(), "/pts"), nextSeason = SeasonEnd(Game);
    std::vector<std::int64_t> points;
    for (int day = 0; day < 7; ++day) {
        Now = nextSeason + day * Day + 20 * Hour;
        Ask("logged/player/collectdailyreward");
        RollFor(Hour);
        points.push_back(At(Me.Wire, "/spass/pts"));
    }
    EXPECT_LT(points.at(4), lastTier) << PrintToString(points);
    EXPECT_GE(points.at(5), lastTier) << PrintToString(points);
    const Document stats = Ask("logged/battle/getleaguestats");
    EXPECT_THAT(At(stats, "/season_rank_pos/" + Key(Me.Id()) + "/position"), Le(16));
}

TEST_P(EnergyTest, LastsForSomeTwentyMinutesAndLeadsToTheUpperThird) {
    EXPECT_THAT(RollFor(40 * 60) / 60, AllOf(Ge(15), Le(30)));
    EXPECT_THAT(NumberIn(Me.Wire, "lvl"), AllOf(Ge(5), Le(6)));
    RollFor(80 * 60);
    EXPECT_THAT(NumberIn(Me.Wire, "lvl"), AllOf(Ge(7), Le(8))) << "far below his guild's master";

    const Document answer = Ask("logged/player/getindividualseasonranking");
    const array& ranking = ListIn(answer, "players_season_ranking");
    EXPECT_THAT(std::ranges::find(ranking, value(Me.Id())) - ranking.begin(), Le(16));
}

TEST_P(EnergyTest, WhatComesOvernightIsGoneAfterTheEvening) {
    RollFor(Hour);
    for (int hour = 1; hour < 24; ++hour) Game.Advance(Now += Hour);  // the server runs on
    Ask("logged/player/collectdailyreward");
    RollFor(Hour);
    EXPECT_LE(NumberIn(Me.Wire, "en"), Game.Setup("max_en"));
}

}  // namespace
}  // namespace Server
