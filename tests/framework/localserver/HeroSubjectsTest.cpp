#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/hero/Items.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/subjects/player/Avatars.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

constexpr ItemId Wolf = 601;

struct CatalogueOfProductTest : WorldTest, WithParamInterface<const char*> {
    CatalogueOfProductTest() : WorldTest(LoadWorldSettings(GetParam())) {}
};
INSTANTIATE_TEST_SUITE_P(Products, CatalogueOfProductTest, Values("velmora", "kestrow"));

TEST_P(CatalogueOfProductTest, EverybodyWearsItsItemsButThreeOddGuildMates) {
    const Document login = Ask("logged/player/init");
    std::set<PlayerId> odd;
    std::set<std::string> looks;
    for (const auto& guild : DocumentIn(login, "guilds"))
        for (const auto& [id, member] : DocumentIn(guild.value().as_object(), "members")) {
            looks.insert(serialize(member.at("skin")));
            bool isOdd = member.at("skin").at(0) == 0 || At(member, "/horse/ts") > 0;
            for (int type = SkinColorItem; type <= WeaponItem; ++type) {
                const ItemId item = member.at("skin").at(type - 1).as_int64();
                isOdd |= item != 0 && NumberIn(ItemOf(Game, item), "t") != type;
                EXPECT_THAT(item, Not(AnyOf(20, 42, 43, 44, 45, 46))) << "the training dummy's";
            }
            if (isOdd) odd.insert(IdOf(id));
        }
    EXPECT_THAT(odd, ElementsAre(106, 107, 108));
    EXPECT_GT(looks.size(), 10u);

    for (const auto& owned : DocumentIn(login, "player_skins")) EXPECT_FALSE(ItemOf(Game, IdOf(owned.key())).empty());
    for (const Player* player : {&Me, &Game.AddPlayer(Now)})
        for (int type = SkinColorItem; type <= WeaponItem; ++type)
            if (const ItemId item = player->Wire.at("skin").at(type - 1).as_int64()) {
                EXPECT_EQ(Only(ItemOf(Game, item), {"t", "q"}), (Document{{"t", type}, {"q", 0}})) << item;
            }
}

TEST_P(CatalogueOfProductTest, EverybodyWithAPictureIsSeenAsTheyAre) {
    const auto portraitOf = [this](PlayerId id) {
        for (const Subject& subject : Subjects())
            for (const HttpPath& path : subject.Paths)
                if (path.Method == "GET" && path.Start == "/avatars/") return path.Answer({Game, {}, Key(id), Now});
        return HttpResponse();
    };
    std::map<std::string, std::string> faces;  // by portrait
    for (const auto& guild : Game.Guilds)
        for (const PlayerId id : OwnPeopleOf(Game, IdOf(guild.key()))) {
            if (AvatarVersionOf(id) == 0 || id == 307) continue;  // 307 has lost theirs
            const HttpResponse portrait = portraitOf(id);
            EXPECT_EQ(portrait.Status, 200) << id;
            array face = OwnPerson(Game, id).at("skin").as_array();
            face.erase(face.begin() + 4, face.begin() + 6);  // armour and weapon
            EXPECT_EQ(faces.emplace(portrait.Body, serialize(face)).first->second, serialize(face)) << id;
        }
}

TEST_P(CatalogueOfProductTest, MastersWearWhatNoNewPlayerGets) {
    std::set<std::int64_t> genders;
    for (const auto& guild : Game.Guilds) {
        const PlayerId master = MasterOf(Game, IdOf(guild.key()));
        const array& look = guild.value().at("members").at(Key(master)).at("skin").as_array();
        genders.insert(look.back().as_int64());
        EXPECT_TRUE(std::any_of(look.begin(), look.end() - 1, [&](const value& item) {
            return NumberIn(ItemOf(Game, item.as_int64()), "q") == 4;
        })) << master;
    }
    EXPECT_THAT(genders, ElementsAre(0, 1));
    EXPECT_NE(OwnPerson(Game, MasterOf(Game, 50)).at("skin"), OwnPerson(Game, MasterOf(Game, 60)).at("skin"))
        << "who invite every new player, one above the other";
}

TEST_P(CatalogueOfProductTest, NobodyMeetsTheirTwinInANewPlayer) {
    for (const auto& guild : Game.Guilds)
        for (const PlayerId id : OwnPeopleOf(Game, IdOf(guild.key()))) {
            const array& look = OwnPerson(Game, id).at("skin").as_array();
            EXPECT_TRUE(look.at(0) == 0 || std::any_of(look.begin(), look.end() - 1,
                                                       [&](const value& item) {
                                                           return item != 0 &&
                                                                  NumberIn(ItemOf(Game, item.as_int64()), "q") != 0;
                                                       }))
                << id << " wears only free items";
        }
}

TEST_P(CatalogueOfProductTest, NoTwoFightersOfALineAreTwins) {
    for (const auto& first : Game.Guilds)
        for (const auto& second : Game.Guilds) {
            if (first.key() == second.key()) continue;
            Battle battle = NewBattle(Game, IdOf(first.key()), IdOf(second.key()), Now, Game.Settings.LineSeconds);
            for (std::int64_t line = 0; line < LineCount; ++line) {
                std::set<std::string> faces;
                for (const value& fighter : battle.Fighters(line)) faces.insert(FaceOf(fighter.as_object()));
                EXPECT_EQ(faces.size(), battle.Fighters(line).size())
                    << first.key() << " against " << second.key() << ", line " << line;
            }
        }
}

TEST_P(CatalogueOfProductTest, WhoeverPutsOnAWonLookMeetsNoTwinOnALine) {
    const auto& battles = Game.State<League>().Battles;
    std::set<std::string> faces;
    for (const PlayerId model : {203, 205, 304, 403, 406, 104}) {
        const array look = OwnPerson(Game, model).at("skin").as_array();
        Document gained;
        std::string text;
        for (const value& item : look) {
            if (&item != &look.back()) AddCopies(Me, item.as_int64(), 1, gained);
            text += fmt::format("{}{}", text.empty() ? "" : ",", item.as_int64());
        }
        ASSERT_FALSE(Ask("logged/player/setskin", {{"skins_csv", text}}).contains("ysmg")) << text;
        Wait(300);
        faces.insert(FaceOf(Me.Wire));
        for (const auto& [id, battle] : battles)
            for (std::int64_t line = battle.FinishedLines(); battle.TeamOf(Me.Guild()) && line < battle.Lines(); ++line)
                for (const value& fighter : ListIn(DocumentIn(battle.Wire, "fighters"), Key(line)))
                    EXPECT_TRUE(fighter.at("id") == Me.Id() || FaceOf(fighter.as_object()) != FaceOf(Me.Wire))
                        << fighter << " on line " << line << " of " << id;
    }
    EXPECT_GT(faces.size(), 3u);
}

TEST_P(CatalogueOfProductTest, ASavedLookThatCannotBeWornIsReplaced) {
    const value first = Me.Wire.at("skin");
    Me.Wire["skin"] = {0, 43, 44, 45, 42, 46, 0};
    EXPECT_EQ(Restarted().Players.at(Me.Id()).Wire.at("skin"), first);
}

TEST_F(WorldTest, ALookOfOwnItemsShowsEverywhereAndAnyOtherIsRefused) {
    const value first = Me.Wire.at("skin");
    for (const char* refused : {"17,70,97,13,35,161,0", "17,70,97,13,161,36,0", "17,70,97,13,7777,161,0",
                                "17,70,97,13,36,161", "17,70,97,13,36,161,2", "17,x,97,13,36,161,0", ""}) {
        const Document answer = Ask("logged/player/setskin", {{"skins_csv", refused}});
        EXPECT_TRUE(answer.contains("ysmg")) << refused;
        EXPECT_EQ(answer.at("player").at("skin"), first) << refused;
    }

    Document gained;
    AddCopies(Me, 35, 1, gained);
    const value look = parse("[19,121,0,129,35,155,1]");
    EXPECT_EQ(Ask("logged/player/setskin", {{"skins_csv", "19,121,0,129,35,155,1"}}).at("player").at("skin"), look);
    const value login = Ask("logged/player/init");
    EXPECT_EQ(login.at_pointer("/guilds/10/members/1001/skin"), look);
    EXPECT_EQ(login.at_pointer("/battle_log/101/fighters/9/4/skin"), look);
    EXPECT_EQ(Restarted().Players.at(Me.Id()).Wire.at("skin"), look);
}

TEST_F(WorldTest, EachRideTakesACopyOfTheMount) {
    for (const int left : {1, 0}) {
        Now += 5;
        const value answer = Ask("logged/player/mountskin", {{"skin_id", Wolf}});
        EXPECT_EQ(answer.at_pointer("/player/horse"), (Document{{"id", Wolf}, {"ts", Now + Day}}));
        EXPECT_EQ(At(answer, "/player_skins/601/c"), left);
    }
    for (const ItemId refused : {Wolf, ItemId{153}, ItemId{0}})
        EXPECT_TRUE(Ask("logged/player/mountskin", {{"skin_id", refused}}).contains("ysmg")) << refused;
    EXPECT_EQ(At(Roll("Xp"), "/battle_log/101/fighters/9/0/horse/id"), Wolf);
    EXPECT_EQ(At(Ask("logged/player/getprofile", {{"id", Me.Id()}}), "/pinfo/1001/horse/id"), Wolf);
}

TEST_F(WorldTest, ANameIsCheckedAndChangedByTheSameRules) {
    Game.AddPlayer(Now);
    Ask("logged/player/init", {{"player_lang", "de"}});
    const std::pair<const char*, const char*> cases[] = {{"rowan", "Dieser Name ist vergeben."},
                                                         {"Player1002", "Dieser Name ist vergeben."},
                                                         {" Rowan ", "Dieser Name ist vergeben."},
                                                         {" a b ", "Dieser Name ist zu kurz."},
                                                         {"Seventeen letters", "Dieser Name ist zu lang."},
                                                         {"ÄÖÜäöüÄÖÜäöüÄÖÜä", ""},
                                                         {"Birch", ""},
                                                         {"BIRCH", ""}};
    for (const auto& [name, objection] : cases) {
        EXPECT_EQ(Ask("unlogged/checkname", {{"name", name}, {"lang", "de"}}).at("checkname"), objection) << name;
        EXPECT_EQ(TextIn(Ask("logged/player/changename", {{"name", name}}), "ysmg"), objection) << name;
        EXPECT_EQ(Me.Wire.at("name") == name, *objection == 0) << name;
    }
    EXPECT_EQ(Ask("unlogged/checkname", {{"name", "Rowan"}, {"lang", "xx"}}).at("checkname"), "This name is taken.");
    EXPECT_THAT(Game.TakePushes(), Contains(Field(&Push::Text, HasSubstr(R"("name":"BIRCH")")))) << "to a guild mate";
    EXPECT_EQ(Roll("Xp").at("battle_log").at_pointer("/101/fighters/9/0/nm"), "BIRCH");
}

TEST_F(WorldTest, RefusalsAreInThePlayersLanguage) {
    const std::pair<const char*, std::array<const char*, 3>> cases[] = {
        {"de",
         {"Diesen Spieler gibt es nicht.", "Diesen Spieler gibt es nicht.", "Diesen Code hast du schon benutzt."}},
        {"xx", {"There is no such player.", "There is no such player.", "You have used this code already."}}};
    for (const auto& [language, texts] : cases) {
        Ask("logged/player/init", {{"player_lang", language}});
        EXPECT_EQ(Ask("logged/player/getprofile", {{"id", 5}}).at("ysmg"), texts[0]);
        EXPECT_EQ(Ask("logged/player/invitetoguild", {{"player_id", 5}}).at("invitation_status"), texts[1]);
        EXPECT_EQ(Ask("logged/player/userfriendcode", {{"code", ""}}).at("friend_code_status"), texts[2]);
    }
}

TEST_F(WorldTest, AProfileTellsMessageHistoryAndInvitation) {
    EXPECT_EQ(Ask("logged/player/setinfo", {{"info", "Hello"}}).at("player").at("inf"), "Hello");
    EXPECT_TRUE(Ask("logged/player/setinfo", {{"info", std::string(121, 'a')}}).contains("ysmg"));
    const Document mine = Ask("logged/player/getprofile", {{"id", Me.Id()}, {"check_invitation_status", 0}});
    EXPECT_EQ(mine.at("pinfo").at_pointer("/1001/inf"), "Hello");
    EXPECT_FALSE(mine.contains("profile"));

    const auto invite = [&](const char* id) {
        return Ask("logged/player/invitetoguild", {{"player_id", id}}).at("invitation_status") == "";
    };
    for (const int exists : {0, 1}) {
        const Document profile = Ask("logged/player/getprofile", {{"id", 203}, {"check_invitation_status", 1}});
        EXPECT_EQ(At(profile, "/profile/invitation_exists"), exists);
        EXPECT_EQ(invite("203"), !exists);
    }
    EXPECT_FALSE(invite("101"));  // a guild mate
    EXPECT_FALSE(invite("5"));
}

TEST_F(WorldTest, AHistoryHasWhatWasWonAndNoSeasonToCome) {
    const auto rows = [&](PlayerId id) {
        return Ask("logged/player/gethistory", {{"id", id}}).at("player_history").at(Key(id)).as_array();
    };
    const auto seasonsOf = [&](PlayerId id) {
        std::set<std::int64_t> seasons;
        for (const value& row : rows(id)) seasons.insert(At(row, "/s"));
        return seasons;
    };
    EXPECT_THAT(seasonsOf(203), IsEmpty()) << "the first season has only just begun";
    EXPECT_THAT(rows(Me.Id()), IsEmpty());

    Wait(Hour / 2);
    EXPECT_THAT(rows(Me.Id()), IsEmpty()) << "the guild has fought without them";
    const BattleId running = At(Ask("logged/player/init"), "/guilds/10/battles/0");
    Ask("logged/battle/move", {{"battle_id", running}, {"line", 9}, {"multiplier", 1}, {"dev_force_move", "Attack"}});
    Wait(Hour / 2);
    ASSERT_THAT(rows(Me.Id()), SizeIs(1));
    const value won = rows(Me.Id())[0];
    EXPECT_EQ(At(won, "/s"), 1);
    EXPECT_EQ(At(won, "/g"), 10);
    EXPECT_GT(At(won, "/v/0"), 0);

    for (int season = 2; season <= 4; ++season) Wait(7 * Day);
    EXPECT_THAT(seasonsOf(203), ElementsAre(2, 3));
    EXPECT_EQ(At(rows(203).back(), "/g"), 20);
}

TEST_F(WorldTest, AMessagePaysOnceAndGoesWhenItExpires) {
    EXPECT_EQ(At(Me.Own["player_messages"], "/1/ts"), Start);
    EXPECT_EQ(At(Ask("logged/messages/markread", {{"msg_id", 1}}), "/player_messages/1/rd"), 1);
    const value claim = Ask("logged/messages/collect", {{"msg_id", 1}});
    EXPECT_EQ(At(claim, "/player_messages/1/tkn"), 1);
    EXPECT_EQ(At(claim, "/player/gems"), 70);
    for (const int refused : {1, 9})
        EXPECT_TRUE(Ask("logged/messages/collect", {{"msg_id", refused}}).contains("ysmg")) << refused;
    EXPECT_EQ(Me.Wire.at("gems"), 70);

    EXPECT_EQ(At(Ask("logged/player/init", {{"token", Game.AddPlayer(Now).Token}}), "/player_messages/1/tkn"), 0);
    Now += 30 * Day;
    EXPECT_FALSE(DocumentIn(Ask("logged/player/init"), "player_messages").contains("1"));
}

TEST_F(WorldTest, ALetterTellsOfTheNextSeasonOnTheLastDayOfThisOne) {
    const std::int64_t lastDay = SeasonEnd(Game) - Day;
    EXPECT_EQ(At(Ask("logged/player/init"), "/unread_messages"), 1);
    Wait(lastDay - 1 - Now);
    EXPECT_THAT(Me.Own["player_messages"], SizeIs(1));
    const auto isLetter = [](const Document& push) { return push.contains("player_messages"); };
    const auto pushes = Wait(1);
    const auto news = std::ranges::find_if(pushes, isLetter);
    ASSERT_NE(news, pushes.end());
    EXPECT_EQ(At(*news, "/unread_messages"), 2);
    EXPECT_EQ(At(DocumentIn(*news, "player_messages").begin()->value(), "/ts"), lastDay);
    EXPECT_THAT(Wait(Day - 1), Each(Not(Truly(isLetter)))) << "once";
}

TEST_F(WorldTest, FriendsRewardsAndCodesPayOnce) {
    const auto claim = [&](int no) { return Ask("logged/player/collectfacebookfriendsreward", {{"no", no}}); };
    Me.Own.Number("friends_count") = 3;
    const value second = claim(2);
    EXPECT_EQ(At(second, "/player/fbreward_tkn"), 0b10);
    EXPECT_EQ(At(second, "/player/en"), 150);
    for (const int refused : {2, 3, 4, 0, 99}) EXPECT_TRUE(claim(refused).contains("ysmg")) << refused;
    EXPECT_EQ(At(claim(1), "/player/fbreward_tkn"), 0b11);

    Me.Wire["platform"] = 4;
    Document bought;
    AddCopies(Me, 278, 1, bought);
    for (int link = 0; link < 2; ++link) Ask("logged/player/setplatformid", {{"facebook_id", "f1"}, {"fb_tkn", "t"}});
    EXPECT_EQ(CopiesOf(Me, 162), 1);
    EXPECT_EQ(CopiesOf(Me, 278), 1);

    for (const auto& [code, isNew] : {std::pair("ABC123", true), {"ABC123", false}, {"XYZ789", true}})
        EXPECT_EQ(Ask("logged/player/userfriendcode", {{"code", code}}).at("friend_code_status") == "ok", isNew);
    EXPECT_EQ(Me.Wire.at("en"), 175 + 20 + 50) << "what they owned already came as energy";
}

TEST_F(WorldTest, FrenchComesOnlyToThoseWhoAskForIt) {
    const auto tags = [&](const char* task, const char* language) {
        return Ask(task, {{"lang", language}}).at("static_clientstrings").as_object();
    };
    const auto isFrench = [](const auto& text) { return text.value().as_object().contains("fr"); };
    EXPECT_EQ(std::ranges::count_if(tags("unlogged/getstaticdata", "en"), isFrench), 1) << "the language's own name";
    EXPECT_GT(tags("unlogged/getclientstrings", "fr").size(), 1u);
    EXPECT_EQ(tags("unlogged/getstaticdata", "fr"), tags("unlogged/getclientstrings", "fr"));
}

}  // namespace
}  // namespace Server
