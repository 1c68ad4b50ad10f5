#include "localserver/subjects/season/Seasons.h"

#include "localserver/subjects/battle/League.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct SeasonsTest : WorldTest {
    std::vector<Document> GiftsOf(std::int64_t layout) {
        std::vector<Document> gifts;
        for (const auto& gift : Me.Own["gifts"])
            if (At(gift.value(), "/layout") == layout) gifts.push_back(gift.value().as_object());
        return gifts;
    }
};

TEST_F(SeasonsTest, EveryDivisionHasSixteenGuildsWhoseTableFollowsTheSchedule) {
    std::set<std::string> ranked;
    for (const GuildId own : {10, 70, 160}) {
        Me.Wire["guild"] = own;
        const value known = Ask("logged/player/init").at("guilds"), table = Ask("logged/battle/getleagueranking");
        const value places = Ask("logged/battle/getleaguestats").at("league_stats");
        std::map<GuildId, std::int64_t> wins;
        std::set<std::int64_t> ownDays;
        const value schedule = Ask("logged/battle/getleague").at("league_preview");
        for (const value& battle : schedule.as_array()) {
            if (At(battle, "/g1") == own || At(battle, "/g2") == own)
                ownDays.insert(SeasonDayAt(Game, At(battle, "/ts")));
            if (At(battle, "/b") == 0 && At(battle, "/r1") != At(battle, "/r2"))
                ++wins[At(battle, At(battle, "/r1") > At(battle, "/r2") ? "/g1" : "/g2")];
        }
        EXPECT_THAT(ownDays, ElementsAre(1, 2, 3, 4, 5, 6, 7)) << own;

        std::int64_t place = 0;
        for (const value& row : table.at("league_ranking").as_array()) {
            const std::string id = Key(At(row, "/0"));
            EXPECT_TRUE(ranked.insert(id).second) << id << " is in two divisions";
            EXPECT_EQ(At(row, "/2"), wins[IdOf(id)]) << id;
            EXPECT_EQ(At(places, "/" + id + "/position"), ++place);
            EXPECT_TRUE(known.as_object().contains(id) || table.at("guilds").as_object().contains(id)) << id;
        }
        EXPECT_EQ(place, 16) << own;
    }
}

TEST_F(SeasonsTest, TheScheduleHasTheRealBattlesOfThoseThatFight) {
    const auto battlesOn = [&](World& world, std::int64_t day) {
        const Document answer = world.Answer({{"task", "logged/battle/getleague"}, {"token", Me.Token}}, Now);
        std::vector<std::string> battles;
        for (const value& battle : ListIn(answer, "league_preview"))
            if (SeasonDayAt(world, At(battle, "/ts")) == day && (At(battle, "/g1") == 10 || At(battle, "/g2") == 10))
                battles.push_back(fmt::format("{} {}:{} {}:{}", At(battle, "/b"), At(battle, "/g1"), At(battle, "/g2"),
                                              At(battle, "/r1"), At(battle, "/r2")));
        return battles;
    };
    const auto current = [&] {
        std::vector<std::string> battles;
        for (const auto& [id, battle] : Game.State<League>().Battles)
            if (battle.TeamOf(10) && !battle.HasEnded())
                battles.push_back(fmt::format("{} {}:{} {}:{}", id, battle.GuildOf(1), battle.GuildOf(2),
                                              At(battle.Wire, "/r1"), At(battle.Wire, "/r2")));
        return battles;
    };
    const std::int64_t today = SeasonDayAt(Game, Now);
    EXPECT_EQ(battlesOn(Game, today), current());
    EXPECT_THAT(battlesOn(Game, today - 1), ElementsAre(StartsWith("0 "))) << "nobody has played yet";

    Me.IsConnected = true;
    const auto tellsSchedule = [](const Document& push) { return push.contains("league_preview"); };
    EXPECT_EQ(std::ranges::count_if(Wait(120), tellsSchedule), 1) << "a line has ended";
    EXPECT_EQ(std::ranges::count_if(Wait(3), tellsSchedule), 0);

    Wait(1877);
    const std::vector<std::string> fought = battlesOn(Game, today);
    ASSERT_THAT(fought, SizeIs(4));
    EXPECT_EQ(std::vector(fought.begin(), fought.end() - 1), current());
    EXPECT_THAT(fought.back(), StartsWith("105 "));

    // What is set for tomorrow is fought then.
    const std::string plan = battlesOn(Game, today + 1).back();
    const std::int64_t firstHour = SeasonStart(Game) + today * Day + 7 * Hour;
    Wait(firstHour + 2500 - Now);
    EXPECT_THAT(current(), Contains(HasSubstr(plan.substr(1, 7)))) << plan;

    World next = Restarted();
    EXPECT_EQ(battlesOn(next, today), battlesOn(Game, today));
}

TEST_F(SeasonsTest, TheEndRewardsThePlaceGathersWaitingResultsAndOutlivesTheServer) {
    Now = SeasonEnd(Game) - 1;
    const std::int64_t place = At(Ask("logged/battle/getleaguestats"), "/league_stats/10/position");
    Wait(0);
    const std::size_t waiting = GiftsOf(2).size();
    ASSERT_GT(waiting, 0u);

    const std::vector<Document> pushes = Wait(1);
    const auto news = std::ranges::find_if(pushes, [](const Document& push) { return push.contains("season"); });
    ASSERT_NE(news, pushes.end());
    EXPECT_EQ(news->at("season"), (value{{"no", 2}, {"s_start", Now}, {"s_end", Now + 7 * Day}}));
    ASSERT_THAT(GiftsOf(7), SizeIs(1));
    EXPECT_EQ(Only(GiftsOf(7)[0], {"rank", "season_no", "guild_id", "expts"}),
              (Document{{"rank", place}, {"season_no", 1}, {"guild_id", 10}, {"expts", Now + 7 * Day}}));
    EXPECT_EQ(GiftsOf(9).size(), place <= 3 ? 1u : 0u);
    EXPECT_THAT(GiftsOf(2), IsEmpty());
    EXPECT_GE(GiftsOf(11).size(), waiting - 1);  // the oldest may have expired in that second
    EXPECT_EQ(At(Ask("logged/battle/getleagueranking"), "/league_ranking/0/3"), 0);

    Wait(400 * Day);
    const World next = Restarted();
    EXPECT_EQ(SeasonNumber(next), 3);
    EXPECT_GT(SeasonEnd(next), Now);
    EXPECT_EQ(next.StaticData.at("static_seasons").at(3).at("n"), "{{T_SEASON_FROST}}");
}

TEST_F(SeasonsTest, AfterALeapOverTheEndTheResultsOfTheNewSeasonStayAsTheyAre) {
    const std::int64_t end = SeasonEnd(Game);
    Wait(end - 500 - Now);
    Wait(3000);
    EXPECT_THAT(GiftsOf(11), Not(IsEmpty()));
    EXPECT_THAT(GiftsOf(2), Not(IsEmpty()));
    for (const Document& result : GiftsOf(2)) EXPECT_GT(At(result, "/ts"), end);
}

TEST_F(SeasonsTest, WhoeverHasNoPointsHasAPlaceOfTheirOwnBehindAllOthers) {
    Game.AddPlayer(Now);
    Game.Advance(Now = SeasonEnd(Game));
    std::vector<std::int64_t> places;
    for (const auto& [id, player] : Game.Players)
        for (const auto& gift : player.Own["gifts"])
            if (At(gift.value(), "/layout") == 8) places.push_back(At(gift.value(), "/rank"));
    EXPECT_THAT(places, ElementsAre(51, 52));
}

TEST_F(SeasonsTest, APlayersGuildMovesToTheDivisionThatItsPlacePromises) {
    const struct {
        int Division, BattlesWon, Next;
    } cases[] = {{1, 999, 1}, {2, 999, 1}, {3, 999, 2}, {1, -999, 2}, {2, -999, 3}, {3, -999, 3}};
    for (const auto& c : cases) {
        Game.Guilds["10"].as_object()["div"] = c.Division;
        Game.State<League>().Standings.at(10).BattlesWon = c.BattlesWon;
        Game.Advance(Now = SeasonEnd(Game));
        EXPECT_EQ(At(Game.Guilds, "/10/div"), c.Next) << c.Division << ", " << c.BattlesWon;
        EXPECT_EQ(At(Restarted().Guilds, "/10/div"), c.Next);
    }
}

}  // namespace
}  // namespace Server
