// Purchases, accounts, friends and links in the local world.
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct PlatformTasksTest : WorldTest {
    Document Verify(std::string_view id, std::string_view product = "com.example.velmora.gems_80") {
        return Ask("logged/offer/verify", {{"product_id", product}, {"trans_id", id}});
    }
};

TEST_F(PlatformTasksTest, APurchaseNeedsItsAnnouncementAndGivesOnce) {
    const std::int64_t gems = At(Me.Wire, "/gems");
    EXPECT_TRUE(Ask("logged/offer/addpending", {{"product_id", "castle"}}).contains("ysmg"));
    EXPECT_EQ(Verify("t1").at("payment_status"),
              parse(R"({"status": "Error", "confirmed_transactions": [], "error_transactions": ["t1"]})"));

    Ask("logged/offer/addpending", {{"product_id", "gems_80"}, {"sub_id", 901}});
    EXPECT_EQ(Verify("t0", "com.example.velmora.gems_500").at("payment_status").at("status"), "Error");
    for (int time = 0; time < 2; ++time) {
        const Document answer = Verify("t1");
        EXPECT_EQ(answer.at("payment_status"), parse(R"({"status": "Ok", "error_transactions": [],
            "confirmed_transactions": [{"trans_id": "t1", "prod_id": "gems_80", "sub_id": 901, "price": "2"}]})"));
        EXPECT_EQ(At(answer, "/player/gems"), gems + 80);
        EXPECT_EQ(At(answer, "/offers/901/cnt"), 1);
    }
    EXPECT_EQ(Verify("t2").at("payment_status").at("status"), "Error");

    const Document again = Restarted().Answer(
        {{"task", "logged/offer/verify"}, {"token", Me.Token}, {"product_id", "gems_80"}, {"trans_id", "t1"}}, Now);
    EXPECT_EQ(again.at("payment_status").at("status"), "Ok");
    EXPECT_EQ(At(again, "/player/gems"), gems + 80);
}

TEST_F(PlatformTasksTest, AnAccountBelongsToOnePlayerAndMovesOnlyWhenConfirmed) {
    const Player& other = Game.AddPlayer(Now);
    const auto ownerOfAccount = [&] {
        return NumberIn(DocumentIn(Ask("unlogged/loginbyplatformid", {{"google_id", "g"}}), "login"), "id");
    };
    EXPECT_EQ(ownerOfAccount(), 0);
    EXPECT_TRUE(Ask("logged/player/setplatformid", {{"facebook_id", "f"}}).contains("ysmg"));
    const Document both{{"google_id", "g"}, {"facebook_id", "f"}, {"fb_tkn", "t"}};
    EXPECT_EQ(At(Ask("logged/player/setplatformid", both), "/player/platform"), 6);

    Document taking{{"google_id", "g"}, {"token", other.Token}};
    EXPECT_EQ(Ask("logged/player/setplatformid", taking).at("set_platform_id"), "need-confirm");
    EXPECT_EQ(ownerOfAccount(), Me.Id());
    taking["confirm"] = 1;
    Me.Language = "de";
    EXPECT_EQ(At(Ask("logged/player/setplatformid", taking), "/player/platform"), 2);
    EXPECT_EQ(ownerOfAccount(), other.Id());
    EXPECT_THAT(Game.TakePushes(),
                Contains(AllOf(Field(&Push::To, Me.Id()),
                               Field(&Push::Text, AllOf(HasSubstr(R"("platform":4)"), HasSubstr("Dein Konto"))))))
        << "the former owner hears of it";
    EXPECT_EQ(At(Ask("logged/player/setplatformid", {{"facebook_id", "NULL"}}), "/player/platform"), 0);
}

TEST_F(PlatformTasksTest, FriendsAreThoseWhoPlayAndAreRemembered) {
    const Player& other = Game.AddPlayer(Now);
    Ask("logged/player/setplatformid", {{"facebook_id", "ann"}, {"fb_tkn", "t"}, {"token", other.Token}});
    for (const char* ids : {"social-102,ann,social-999,stranger", ""}) {
        const Document answer = Ask("logged/player/fbfriends", {{"facebookid_csv", ids}});
        EXPECT_EQ(answer.at("player2facebook"), (Document{{"102", "social-102"}, {Key(other.Id()), "ann"}}));
        EXPECT_EQ(DocumentIn(answer, "pinfo").size(), 2u);
    }
}

}  // namespace
}  // namespace Server
