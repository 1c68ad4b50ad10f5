#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/guild/Guilds.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct GuildLifeTest : WorldTest {
    std::vector<std::int64_t> BlowsAfter(std::int64_t seconds) {
        std::vector<std::int64_t> types;
        for (const Document& push : Wait(seconds))
            for (const auto& gift : DocumentIn(push, "gifts"))
                if (const auto type = NumberIn(gift.value().as_object(), "type"); type >= 7) types.push_back(type);
        return types;
    }

    static std::int64_t LevelsIn(World& world) {
        std::int64_t sum = 0;
        for (const PlayerId id : OwnPeopleOf(world, 10)) sum += NumberIn(OwnPerson(world, id), "lvl");
        return sum;
    }
};

TEST_F(GuildLifeTest, ABattleBringsEnergyOnceToWhoRunsShort) {
    constexpr std::string_view claim = "logged/battle/claimskirmishenergy";
    const auto bringsSome =
        Contains(Truly([](const Document& push) { return NumberIn(DocumentIn(push, "player"), "en_skir") == 1; }));
    EXPECT_THAT(Wait(10), Not(bringsSome));
    EXPECT_TRUE(Ask(claim).contains("ysmg"));

    Me.Wire["en"] = 29;
    EXPECT_THAT(Wait(1), bringsSome);
    const Document answer = Ask(claim);
    EXPECT_EQ(At(answer, "/player/en"), 59);
    EXPECT_EQ(At(answer, "/player/en_skir"), 0);
    EXPECT_TRUE(Ask(claim).contains("ysmg"));

    Me.Wire["en"] = 0;
    EXPECT_THAT(Wait(594), Not(bringsSome)) << "they are left alone, though another battle has begun";
    Me.Wire["en"] = 0;
    EXPECT_THAT(Wait(10), bringsSome);
}

struct GuildLifeWithEventsTest : WorldTest {
    GuildLifeWithEventsTest() : WorldTest(WithEvents()) {}
};

TEST_F(GuildLifeWithEventsTest, BossEventAndTournamentBringTheirOwn) {
    const auto waiting = [&] { return Only(Me.Wire, {"en_skir", "en_be", "en_tour"}); };
    EXPECT_EQ(waiting(), (Document{{"en_skir", 0}, {"en_be", 0}, {"en_tour", 0}}));
    for (const Document& expected : {Document{{"en_skir", 0}, {"en_be", 0}, {"en_tour", 1}},
                                     Document{{"en_skir", 0}, {"en_be", 1}, {"en_tour", 1}},
                                     Document{{"en_skir", 1}, {"en_be", 1}, {"en_tour", 1}}}) {
        Me.Wire["en"] = 0;
        Wait(900);
        EXPECT_EQ(waiting(), expected) << "one after the other";
    }
    EXPECT_EQ(At(Ask("logged/bossevent/claimenergy"), "/player/en_be"), 0);
    EXPECT_EQ(At(Ask("logged/tournament/claimskirmishenergy"), "/player/en_tour"), 0);
}

TEST_F(GuildLifeTest, AConnectedPlayerIsStruckAndSeesTheirGuildLive) {
    const std::int64_t levels = LevelsIn(Game);
    Me.Wire["xp"] = 10;
    Me.IsConnected = true;
    Wait(1);
    EXPECT_THAT(BlowsAfter(570), ElementsAre(8));
    EXPECT_THAT(BlowsAfter(570), ElementsAre(7, 9));
    EXPECT_THAT(Only(Me.Wire, {"sh", "xp"}), Eq(Document{{"sh", 0}, {"xp", 0}}));
    Me.Wire["xp"] = 50;
    EXPECT_THAT(BlowsAfter(570), IsEmpty());

    EXPECT_EQ(DocumentIn(Ask("logged/player/init"), "chat_pinned").size(), 1u);
    Wait(690);
    World later = Restarted();
    EXPECT_EQ(LevelsIn(later), levels + 1);
}

TEST_F(GuildLifeTest, MatesHearOfANewLevelAtOnce) {
    Player& mate = Game.AddPlayer(Now);
    mate.Wire["xp"] = 99;
    for (Player* player : {&Me, &mate}) player->Wire["guild"] = 60;
    const std::int64_t power = At(Ask("logged/guild/getotherguild", {{"guild_id", 60}}), "/guilds/60/p");
    Wait(0);
    Ask("logged/player/console", {{"token", mate.Token}, {"param", "xp 5"}});
    std::vector<Document> news;
    for (const Document& push : Wait(0))
        if (push.contains("guilds")) news.push_back(push);
    ASSERT_THAT(news, SizeIs(1));
    EXPECT_EQ(At(news[0], "/guilds/60/members/" + Key(mate.Id()) + "/lvl"), 2);
    EXPECT_EQ(At(news[0], "/guilds/60/p"), power + 10);
}

TEST_F(GuildLifeTest, WhoeverScoresHasBeenSeen) {
    const auto scores = [this] {
        std::map<PlayerId, std::int64_t> sums;
        for (const auto& line : DocumentIn(Game.State<League>().Battles.at(Younger).Wire, "fighters"))
            for (const value& fighter : line.value().as_array()) sums[At(fighter, "/id")] += At(fighter, "/sc");
        return sums;
    };
    auto before = scores();
    Wait(60);
    const value members = Ask("logged/player/init").at("guilds").at("10").at("members");
    int count = 0;
    for (const auto& [id, score] : scores()) {
        if (score == before[id] || !members.as_object().contains(Key(id))) continue;
        EXPECT_GE(At(members, "/" + Key(id) + "/lts"), Now - 60) << id;
        ++count;
    }
    EXPECT_GT(count, 3);
}

TEST_F(GuildLifeTest, OnlineIsWhoIsConnected) {
    const Player& mate = Game.AddPlayer(Now);
    const auto onlineAfter = [&](std::int64_t seconds) {
        for (const Document& push : Wait(seconds))
            if (push.contains("onids")) return ListIn(push, "onids");
        return array();
    };
    Me.IsConnected = true;
    EXPECT_THAT(onlineAfter(45), AllOf(Contains(value(Me.Id())), Not(Contains(value(mate.Id())))));
}

}  // namespace
}  // namespace Server
