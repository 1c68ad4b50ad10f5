// Who meets whom, in the league and in the tournament.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/PlayedWorld.h"
#include "localserver/world/Subject.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct OpponentsTest : WorldTest {
    OpponentsTest() : WorldTest(WithRareScores()) { MoveMember(Game, Me.Id(), 10, Now); }

    static WorldSettings WithRareScores() {
        WorldSettings world = PlayedWorld("velmora");
        world.ScoreSeconds = 60;  // so that weeks pass quickly
        return world;
    }

    std::vector<GuildId> OpponentsOf(GuildId guild, BattleKind kind) {
        std::vector<GuildId> opponents;
        for (const auto& [id, battle] : Game.State<League>().Battles)
            if (const std::int64_t team = battle.TeamOf(guild);
                team && battle.Kind == kind && battle.Start() <= Now && Now < battle.End())
                opponents.push_back(battle.GuildOf(3 - team));
        return opponents;
    }

    void ExpectEachToMeetEverybodyOnce() {
        Game.Advance(Now);
        Game.TakePushes();
        for (const auto& entry : Game.Guilds) {
            const GuildId guild = IdOf(entry.key());
            std::vector<GuildId> all = OpponentsOf(guild, BattleKind::League);
            const std::vector<GuildId> cup = OpponentsOf(guild, BattleKind::Tournament);
            all.insert(all.end(), cup.begin(), cup.end());
            EXPECT_EQ(std::set(all.begin(), all.end()).size(), all.size())
                << guild << " meets " << PrintToString(all) << " after " << Now - Start;
        }
    }

    void ExpectPlayersToHaveBattles() {
        for (const auto& [id, player] : Game.Players) {
            EXPECT_THAT(OpponentsOf(player.Guild(), BattleKind::League).size(), AllOf(Ge(1u), Le(2u))) << id;
            EXPECT_THAT(OpponentsOf(player.Guild(), BattleKind::Tournament), SizeIs(1)) << id;
        }
    }

    void Control(std::string_view name) {
        for (const Subject& subject : Subjects())
            for (const Server::Control& control : subject.Controls)
                if (control.Usage == name) control.Perform(Game, "", Now);
    }

    GuildId Found(Player& founder, std::string_view name) {
        NumberAt(founder.Wire, "gems") = 1000;
        EXPECT_FALSE(Ask("logged/guild/takeover",
                         {{"token", founder.Token}, {"name", name}, {"banner_csv", "1,2,0,3,4,5"}, {"is_open", 1}})
                         .contains("ysmg"));
        return founder.Guild();
    }
};

TEST_F(OpponentsTest, NoTwoGuildsHaveTwoBattlesAtOnce) {
    std::vector<Player*> players{&Me};
    const struct {
        const char* What;
        std::function<void()> Happen;
    } steps[] = {
        {"alone", [] {}},
        {"another player's guild",
         [&] { MoveMember(Game, players.emplace_back(&Game.AddPlayer(Now))->Id(), 20, Now); }},
        {"a founded one", [&] { Found(*players.emplace_back(&Game.AddPlayer(Now)), "Larks"); }},
        {"the stage ended", [&] { Control("endstage"); }},
        {"and again", [&] { Control("endstage"); }},
        {"a night", [&] { Now += 9 * Hour; }},
        {"a change of sides", [&] { MoveMember(Game, Me.Id(), 30, Now); }},
        {"a year", [&] { Now += 365 * Day; }},
        {"the season ended", [&] { Control("endseason"); }},
    };
    for (const auto& [what, happen] : steps) {
        SCOPED_TRACE(what);
        happen();
        for (int minutes = 0; minutes < 4 * 60; minutes += 10, Now += 600) {
            ExpectEachToMeetEverybodyOnce();
            ExpectPlayersToHaveBattles();
        }
    }
}

TEST_F(OpponentsTest, WhoeverEntersARunningCupMeetsNobodyTwice) {
    for (const GuildId guild : {20, 30, 40, 50, 60, 70, 80, 90}) {
        SCOPED_TRACE(guild);
        MoveMember(Game, Game.AddPlayer(Now).Id(), guild, Now);
        for (int minutes = 0; minutes < 30; minutes += 10, Now += 600) ExpectEachToMeetEverybodyOnce();
    }
}

TEST_F(OpponentsTest, AFoundedGuildMeetsThoseOfItsDivisionAndHasWonNothing) {
    Player& founder = Game.AddPlayer(Now);
    const GuildId guild = Found(founder, "Larks");
    const Document ranking = Ask("logged/battle/getleagueranking", {{"token", founder.Token}});
    const array& rows = ListIn(ranking, "league_ranking");
    EXPECT_EQ(rows.size(), 16u);
    EXPECT_THAT(rows, Contains(value{guild, 0, 0, 0}));

    std::set<GuildId> opponents;
    for (int round = 0; round < 6; ++round, Now += 600) {
        Game.Advance(Now);
        for (const GuildId opponent : OpponentsOf(guild, BattleKind::League)) opponents.insert(opponent);
    }
    EXPECT_THAT(opponents, ElementsAre(80, 140, 160));
}

}  // namespace
}  // namespace Server
