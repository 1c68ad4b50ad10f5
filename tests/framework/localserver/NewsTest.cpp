// What players hear while they stay connected: in the end they know what a new login would tell them.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/season/Seasons.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

// Keeps what it is told as a client does: objects are merged, and all else is replaced.
void Learn(Document& known, const Document& news) {
    for (const auto& [key, part] : news) {
        if (!part.is_object())
            known[key] = part;
        else if (part.get_object().contains("del"))
            known.stable_erase(key);
        else
            Learn(DocumentAt(known, key), part.get_object());
    }
}

struct NewsTest : WorldTest {
    NewsTest() { Me.IsConnected = Other.IsConnected = true; }

    Document AskAs(const Player& player, std::string_view task, Document request = {}) {
        request["token"] = player.Token;
        return Ask(task, std::move(request));
    }

    void LogIn(const Player& player) { Known[player.Id()] = AskAs(player, "logged/player/init"); }

    void Hear(std::int64_t seconds = 0) {
        Game.Advance(Now += seconds);
        for (const Push& push : Game.TakePushes()) Learn(Known[push.To], *ParseDocument(push.Text));
    }

    Player& Other = Game.AddPlayer(Now);
    std::map<PlayerId, Document> Known;
};

TEST_F(NewsTest, EverybodyKnowsAPlayersGuildNameLevelAndLook) {
    const Player& loner = Game.AddPlayer(Now);
    MoveMember(Game, loner.Id(), 0, Now);
    const std::string id = Key(Other.Id());
    const auto memberIn = [&](const Document& guild) { return value(DocumentIn(DocumentIn(guild, "members"), id)); };
    for (const Player* player : {&std::as_const(Me), &loner}) LogIn(*player);
    for (const GuildId guild : {40, 10, 0}) {  // an opponent's, the listener's, and none
        MoveMember(Game, Other.Id(), guild, Now);
        const std::string name = "Larkin" + Key(guild);
        AskAs(Other, "logged/player/changename", {{"name", name}});
        AskAs(Other, "logged/player/setskin", {{"skins_csv", fmt::format("17,121,99,13,36,161,{}", guild ? 0 : 1)}});
        AskAs(Other, "logged/player/console", {{"param", "xp 10000"}});
        Hear();
        for (const Player* player : {&std::as_const(Me), &loner}) {
            SCOPED_TRACE(testing::Message() << player->Id() << " about one of guild " << guild);
            const Document& known = Known[player->Id()];
            EXPECT_EQ(Only(DocumentIn(DocumentIn(known, "pinfo"), id), {"name", "lvl", "skin", "guild"}),
                      Only(Other.Wire, {"name", "lvl", "skin", "guild"}));
            const Document fresh = AskAs(*player, "logged/player/init");
            for (const auto& [key, entry] : DocumentIn(fresh, "guilds")) {
                const Document& told = DocumentIn(DocumentIn(known, "guilds"), key);
                EXPECT_EQ(told.at("p"), entry.at("p")) << key;
                EXPECT_EQ(memberIn(told), memberIn(entry.as_object())) << key;
            }
        }
    }
}

TEST_F(NewsTest, AnOpponentsNewNameStandsOnTheLinesAtOnce) {
    MoveMember(Game, Other.Id(), 40, Now);
    AskAs(Other, "logged/battle/move", {{"battle_id", Older}, {"line", 7}, {"multiplier", 1}});
    Hear();
    AskAs(Other, "logged/player/changename", {{"name", "Larkin"}});
    std::vector<std::string> told;
    for (const Document& push : Wait(0))
        for (const auto& [battle, news] : DocumentIn(push, "battle_log"))
            for (const auto& [line, fighters] : DocumentIn(news.as_object(), "fighters"))
                told.push_back(fmt::format("{}, line {}: {}", battle, line, fighters.at(0).at("nm").as_string()));
    EXPECT_THAT(told, ElementsAre("101, line 7: Larkin", "101, line 9: Larkin"));
}

TEST_F(NewsTest, OpponentsHearOfAGuildsNewNameAndBanner) {
    AskAs(Other, "logged/guild/takeover", {{"name", "Larks"}, {"banner_csv", "1,2,0,3,4,5"}, {"is_open", 1}});
    LogIn(Me);
    AskAs(Other, "logged/guild/edit", {{"name", "Skylarks"}, {"is_open", 1}});
    AskAs(Other, "logged/guild/setbanner", {{"banner_csv", "0,0,0,0,0,1"}});
    Hear();
    EXPECT_EQ(Only(DocumentIn(DocumentIn(Known[Me.Id()], "guilds"), Key(Other.Guild())), {"n", "banner"}),
              (Document{{"n", "Skylarks"}, {"banner", {0, 0, 0, 0, 0, 1}}}));
}

TEST_F(NewsTest, WhoeverMayDecideKnowsAllApplicationsAndNobodyElseDoes) {
    AskAs(Me, "logged/guild/takeover", {{"name", "Larks"}, {"banner_csv", "1,2,0,3,4,5"}, {"is_open", 1}});
    AskAs(Other, "logged/guild/join", {{"guild_id", Me.Guild()}});
    for (const Player* player : {&std::as_const(Me), &std::as_const(Other)}) LogIn(*player);
    for (int count = 0; count < 4; ++count) Hear(30);
    const auto waiting = [&] { return DocumentIn(AskAs(Me, "logged/player/init"), "guild_applications"); };
    const auto known = [&](const Player& player) {
        Hear();
        return DocumentIn(Known[player.Id()], "guild_applications");
    };
    ASSERT_THAT(waiting(), SizeIs(3));
    EXPECT_EQ(known(Me), waiting());
    EXPECT_THAT(known(Other), IsEmpty());

    const auto appoint = [&](const char* task) { AskAs(Me, task, {{"member_id", Other.Id()}}); };
    appoint("logged/guild/makedeputy");
    EXPECT_EQ(known(Other), waiting());
    appoint("logged/guild/demotedeputy");
    EXPECT_THAT(known(Other), IsEmpty());
    AskAs(Me, "logged/guild/applicationhandle", {{"application_id", waiting().begin()->key()}, {"action", "reject"}});
    appoint("logged/guild/giveowner");
    EXPECT_THAT(known(Me), IsEmpty());
    EXPECT_THAT(known(Other), SizeIs(2));

    ExpelMember(Game, Other.Id(), Now);
    EXPECT_THAT(known(Other), IsEmpty());
    EXPECT_THAT(known(Me), SizeIs(2)) << "as the heir";
}

TEST_F(NewsTest, TheGuildsPlaceOnTheBannerFollowsTheTable) {
    const auto places = [&] { return DocumentIn(Ask("logged/battle/getleaguestats"), "league_stats"); };
    const Document before = places();
    for (int lines = 0; lines < 60; ++lines) Hear(120);
    EXPECT_NE(places(), before);
    EXPECT_EQ(DocumentIn(Known[Me.Id()], "league_stats"), places());
}

TEST_F(NewsTest, AtMidnightTheNextRewardIsCountedAnewWhetherOrNotTodaysWasTaken) {
    AskAs(Other, "logged/player/collectdailyreward");
    for (int day = 0; day < 3; ++day) {
        Hear((Now / Day + 1) * Day - Now);
        for (const Player* player : {&std::as_const(Me), &std::as_const(Other)}) {
            EXPECT_EQ(At(Known[player->Id()], "/player/nj_ts"), Now + Day) << day;
            EXPECT_EQ(value(Known[player->Id()]).at_pointer("/player/dailyreward_tkn"), false) << day;
        }
    }
    AskAs(Other, "logged/player/collectdailyreward");
    EXPECT_EQ(Restarted().Players.at(Other.Id()).Wire.at("dailyreward_tkn"), true) << "it is the same day";
}

}  // namespace
}  // namespace Server
