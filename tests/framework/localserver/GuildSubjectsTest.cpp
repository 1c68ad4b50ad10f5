#include "localserver/subjects/guild/Guilds.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/world/Subject.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct GuildSubjectsTest : WorldTest {
    Document AskAs(const Player& player, std::string_view task, Document request) {
        request["token"] = player.Token;
        return Ask(task, std::move(request));
    }
    std::string Join(GuildId guild) {
        return std::string(TextIn(Ask("logged/guild/join", {{"guild_id", guild}}), "ysmg"));
    }
    Document Found(const Player& founder, std::string_view name) {
        return AskAs(founder, "logged/guild/takeover", {{"name", name}, {"banner_csv", "1,2,0,3,4,5"}, {"is_open", 1}});
    }
    // The player owns a line of a running battle, and can roll everything there.
    void ExpectToFight(const Player& player) {
        const Document login = AskAs(player, "logged/player/init", {});
        const BattleId id = login.at("guilds").at(Key(player.Guild())).at("battles").at(0).as_int64();
        const value& battle = login.at("battle_log").at(Key(id));
        EXPECT_LE(At(battle, "/livets"), Now);
        EXPECT_TRUE(DocumentIn(login, "guilds").contains(Key(At(battle, "/guild1"))));
        EXPECT_TRUE(DocumentIn(login, "guilds").contains(Key(At(battle, "/guild2"))));
        const auto& fighters = battle.at("fighters").at("9").as_array();
        const auto own = std::ranges::find_if(fighters, [&](const value& one) { return one.at("id") == player.Id(); });
        ASSERT_NE(own, fighters.end());
        EXPECT_EQ(At(battle, own->at("tm") == 1 ? "/guild1" : "/guild2"), player.Guild());
        for (const char* symbol : {"crit", "gift"})
            EXPECT_TRUE(AskAs(player, "logged/battle/move",
                              {{"battle_id", id}, {"line", 9}, {"multiplier", 1}, {"dev_force_move", symbol}})
                            .contains("move"));
    }
};

TEST_F(GuildSubjectsTest, TheSearchOffersThoseWithRoomFirstAndFindsByName) {
    EXPECT_FALSE(DocumentIn(Ask("logged/player/init"), "guilds").contains("70"));
    const Document all = Ask("logged/guild/search", {{"query", ""}, {"country", "PL"}});
    EXPECT_EQ(all.at("guild_search_ids"), parse("[10,20,30,40,50,60,70,80,90,110,120,140,150,160,100,130]"));
    EXPECT_EQ(At(all, "/guilds/10/my_c_cnt"), 3);
    EXPECT_FALSE(all.at("guilds").at("70").as_object().contains("members"));
    EXPECT_EQ(Ask("logged/guild/search", {{"query", "OWL"}}).at("guild_search_ids"), parse("[110]"));

    const Document history = Ask("logged/guild/gethistory", {{"id", 70}});
    EXPECT_TRUE(DocumentIn(history, "pinfo").contains(Key(At(history, "/guild_history/70/top3/2/pl"))));
}

TEST_F(GuildSubjectsTest, WhoeverIsLetInFightsAtOnce) {
    const std::pair<GuildId, const char*> refusals[] = {
        {7, "no such"}, {10, "already"}, {100, "full"}, {110, "apply"}, {90, "level"}};
    for (const auto& [guild, reason] : refusals) EXPECT_THAT(Join(guild), HasSubstr(reason));
    for (const GuildId guild : {20, 30, 60, 140}) {  // two opponents, one that has invited us, one of the dozen
        EXPECT_EQ(Join(guild), "");
        ExpectToFight(Me);
    }
    EXPECT_EQ(Game.State<League>().Guilds, (std::vector<GuildId>{10, 20, 30, 40, 50, 60, 140, 80, 160}));
    const auto invitations = [this] {
        return ListIn(Ask("logged/player/invitationgetlist"), "invitation_list").size();
    };
    EXPECT_EQ(invitations(), 0u) << "no guild is recommended to somebody who has just joined one";

    EXPECT_EQ(At(Ask("logged/guild/leftlist"), "/guilds_left/0/id"), 10);
    EXPECT_THAT(Join(10), HasSubstr("seven days"));
    Now += 7 * Day + 1;
    EXPECT_EQ(invitations(), 1u);
    ExpectToFight(Me);
    EXPECT_EQ(Join(10), "");
}

TEST_F(GuildSubjectsTest, WhoeverChangesTheirGuildChangesSidesBeforeTheEyesOfTheOthers) {
    const Player& mate = Game.AddPlayer(Now);
    AskAs(mate, "logged/battle/move", {{"battle_id", Older}, {"line", 7}, {"multiplier", 1}});
    Wait(0);
    MoveMember(Game, mate.Id(), 40, Now);
    std::vector<std::string> told;
    for (const Document& push : Wait(0))
        for (const auto& [battle, news] : DocumentIn(push, "battle_log"))
            for (const auto& [line, fighters] : DocumentIn(news.as_object(), "fighters"))
                for (const value& fighter : fighters.as_array())
                    if (fighter.at("id") == mate.Id())
                        told.push_back(fmt::format("{}, line {}: {}", battle, line,
                                                   fighter.as_object().contains("del") ? 0 : At(fighter, "/tm")));
    EXPECT_THAT(told,
                ElementsAre("101, line 7: 0", "101, line 9: 0", "101, line 9: 2", "103, line 9: 0", "105, line 9: 0"));
}

TEST_F(GuildSubjectsTest, AFoundedGuildMeetsAnotherOneInEachRound) {
    Found(Me, "Larks");
    Game.TakePushes();
    for (int round = 0; round < 6; ++round, Wait(600)) {
        std::vector<GuildId> opponents;
        for (const auto& [id, battle] : Game.State<League>().Battles)
            if (const std::int64_t team = battle.TeamOf(Me.Guild()); team && !battle.HasEnded())
                opponents.push_back(battle.GuildOf(3 - team));
        EXPECT_EQ(std::set(opponents.begin(), opponents.end()).size(), round == 0 ? 2u : 3u) << round;
        EXPECT_EQ(opponents.size(), round == 0 ? 2u : 3u) << round;
    }
}

TEST_F(GuildSubjectsTest, MoreFoundersThanTheWorldHasGuildsAllFight) {
    for (int count = 0; count < 13; ++count) {
        const Player& founder = Game.AddPlayer(Now);
        ASSERT_FALSE(Found(founder, "Guild " + Key(count)).contains("ysmg"));
        ExpectToFight(founder);
    }
    Now += 1300;
    for (const auto& [id, player] : Game.Players) ExpectToFight(player);
}

TEST_F(GuildSubjectsTest, AFounderLeadsTheirGuildAndItIsSaved) {
    EXPECT_TRUE(Ask("logged/guild/setbanner", {{"banner_csv", "0,0,0,0,0,0"}}).contains("ysmg"));
    EXPECT_TRUE(Ask("logged/guild/removemember", {{"member_id", 108}}).contains("ysmg"));
    EXPECT_THAT(TextIn(Found(Me, "night OWLS"), "ysmg"), HasSubstr("Another guild"));
    EXPECT_EQ(At(Found(Me, "Larks"), "/player/gems"), 0);
    EXPECT_THAT(TextIn(Found(Me, "Finches"), "ysmg"), HasSubstr("gems"));
    const GuildId guild = Me.Guild();
    EXPECT_EQ(At(Game.Guilds, "/" + Key(guild) + "/div"), LowestDivision);

    Wait(0);
    for (int count = 0; count < 5; ++count) Wait(30);
    const Document waiting = DocumentIn(Ask("logged/player/init"), "guild_applications");
    ASSERT_EQ(waiting.size(), 3u);
    std::vector<PlayerId> people;
    for (const auto& [id, application] : waiting) {
        const bool isAccepted = people.size() < 2;
        people.push_back(At(application, "/p"));
        const Document answer = Ask("logged/guild/applicationhandle",
                                    {{"application_id", id}, {"action", isAccepted ? "accept" : "reject"}});
        EXPECT_EQ(At(answer, "/guild_applications/" + std::string(id) + "/del"), 1);
        EXPECT_EQ(answer.contains("guilds"), isAccepted);
    }

    const Player& mate = Game.AddPlayer(Now);
    AskAs(mate, "logged/guild/join", {{"guild_id", guild}});
    Ask("logged/guild/makedeputy", {{"member_id", mate.Id()}});
    EXPECT_TRUE(AskAs(mate, "logged/guild/removemember", {{"member_id", Me.Id()}}).contains("ysmg"));
    EXPECT_TRUE(AskAs(mate, "logged/guild/makedeputy", {{"member_id", people[0]}}).contains("ysmg"));
    Wait(0);
    AskAs(mate, "logged/guild/removemember", {{"member_id", people[0]}});
    EXPECT_EQ(At(Wait(0).at(0), "/guilds/" + Key(guild) + "/members/" + Key(people[0]) + "/del"), 1);
    Ask("logged/guild/edit", {{"name", "Skylarks"}, {"is_open", 0}});
    NumberAt(Me.Wire, "gems") = 1000;
    for (const std::string& refusal : {Join(20), std::string(TextIn(Found(Me, "Finches"), "ysmg"))})
        EXPECT_THAT(refusal, HasSubstr("new guild master"));
    Ask("logged/guild/giveowner", {{"member_id", people[1]}});

    const World next = Restarted();
    EXPECT_THAT(MembersOf(next, guild), ElementsAre(people[1], Me.Id(), mate.Id()));
    EXPECT_EQ(MasterOf(next, guild), people[1]);
    EXPECT_EQ(RoleOf(next, guild, Me.Id()), Role::Member);
    EXPECT_EQ(RoleOf(next, guild, mate.Id()), Role::Deputy);
    const Document described = DescribeGuild(next, guild, Now);
    EXPECT_EQ(Only(described, {"n", "open", "banner"}), parse(R"({"n":"Skylarks","open":0,"banner":[1,2,0,3,4,5]})"));
    EXPECT_EQ(ListIn(described, "battles"), CurrentBattleIds(Game, guild, Now));
}

TEST_F(GuildSubjectsTest, TheWorldsOwnPeopleKeepToTheLevelCapOfTheirDivision) {
    Found(Me, "Larks");
    Me.IsConnected = true;
    for (int levels = 0; levels < 12; ++levels) {
        Game.Advance(Now += 2400);
        const Document waiting = DocumentIn(Ask("logged/player/init"), "guild_applications");
        for (const auto& application : waiting)
            Ask("logged/guild/applicationhandle", {{"application_id", application.key()}, {"action", "accept"}});
    }
    EXPECT_GT(OwnPeopleOf(Game, Me.Guild()).size(), 5u);
    for (const auto& guild : Game.Guilds)
        for (const PlayerId id : OwnPeopleOf(Game, IdOf(guild.key())))
            EXPECT_TRUE(IsBelowLevelCap(Game, IdOf(guild.key()), NumberIn(OwnPerson(Game, id), "lvl") - 1)) << id;
}

TEST_F(GuildSubjectsTest, AnApplicantIsTakenInAfterAWhileWhereThereIsRoom) {
    for (const GuildId guild : {130, 110, 60})
        EXPECT_GT(At(Ask("logged/guild/applicationcreate", {{"guild_id", guild}}), "/application_id"), 0);
    EXPECT_TRUE(Ask("logged/guild/applicationcreate", {{"guild_id", 110}}).contains("ysmg"));
    EXPECT_EQ(At(Ask("logged/guild/search"), "/guilds/110/application_sent"), 1);
    Wait(29);
    EXPECT_EQ(Me.Guild(), 10);
    EXPECT_EQ(std::ranges::count_if(Wait(1), [](const Document& push) { return push.contains("forceinit"); }), 1);
    Wait(60);
    EXPECT_EQ(Me.Guild(), 110);
}

TEST_F(GuildSubjectsTest, AnInvitationReachesAnotherPlayerAndCanBeRejected) {
    const Player& host = Game.AddPlayer(Now);
    Found(host, "Larks");
    Wait(0);
    for (const std::string& message : {std::string(301, 'a'), std::string("Come")})
        AskAs(host, "logged/player/invitetoguild", {{"player_id", Me.Id()}, {"message", message}});
    const Document push = Wait(0).at(0);
    EXPECT_EQ(TextIn(DocumentIn(push, "new_invitation"), "m"), "Come") << "the first was too long";
    EXPECT_EQ(At(push, "/invitation_list/2/to_guild/id"), host.Guild());
    const Document answer = Ask("logged/player/rejectinvitationtoguild",
                                {{"invitation_id", Key(At(push, "/new_invitation/invitation_id"))}});
    EXPECT_EQ(ListIn(answer, "invitation_list").size(), 2u);
    EXPECT_EQ(At(answer, "/guilds/" + Key(host.Guild()) + "/invitation_exists"), 0);
}

}  // namespace
}  // namespace Server
