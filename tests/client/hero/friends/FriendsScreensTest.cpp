#include "client/shell/players/GrowingAge.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {

namespace {

using namespace testing;

TEST(GrowingAgeTest, EachMinuteForADay) {
    const std::pair<int, std::optional<std::int64_t>> cases[] = {{-5, 61},   {60, 61},       {61, 120},
                                                                 {310, 360}, {86399, 86400}, {86400, {}}};
    for (const auto& [age, next] : cases) EXPECT_EQ(NextAgeRefresh(0, age), next) << age;
}

using FriendsScreensTest = PlayerScreensTest;
IN_BOTH_PRODUCTS(FriendsScreensTest);

TEST_P(FriendsScreensTest, FromTheLinkToTheLastReward) {
    Do("BottomMenu/Friends");
    Pictures("friends-offer");
    if (_product == "kestrow") {
        EXPECT_THAT((std::array{TextOf("First/Type"), TextOf("Second/Type")}), Contains("Character"));
    }
    Do("FacebookConnectPanel/Connect");
    ASSERT_TRUE(StepUntilShown("FriendsPanel/Friend"));
    Rest();
    EXPECT_FALSE(IsShown("FacebookConnectPanel"));
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr("social-102")).Times(1));
    EXPECT_EQ(TextOf("Track/Count"), "1 / 1") << "of four";
    EXPECT_TRUE(IsShown("BottomMenu/Friends/Badge/Dot"));
    Do("Friend/Name");
    EXPECT_TRUE(IsShown("HeroPreview"));
    Do("HeroPreview/CloseButton");

    for (const char* way : {"FriendsPanel/Post", "FriendsPanel/Invite"}) {
        _application->SetClipboard("");
        Do(way);
        EXPECT_EQ(_application->Clipboard(), Data().StaticGameSettings.ShareLink.Value) << way;
        EXPECT_THAT(Alert(), HasSubstr("copied")) << way;
        StepSeconds(3);
        EXPECT_EQ(Alert(), "");
    }

    Answer("logged/player/collectfacebookfriendsreward", R"({"ysmg": "Not today."})");
    Do("Track/Claim");
    Answer("logged/player/collectfacebookfriendsreward", "");
    const auto energy = Data().Player.Energy.Value;
    Do("Track/Claim");
    StepSeconds(2);
    Pictures("friends");
    Do("Track/Claim");
    EXPECT_EQ(Data().Player.Energy.Value, energy + 75);
    EXPECT_EQ(TextOf("Track/Count"), "4 / 10");
    EXPECT_FALSE(IsShown("Track/Claim") || IsShown("BottomMenu/Friends/Dot"));

    Do("BottomMenu/Home");
    Fill(R"({"player": {"fbreward_tkn": 15}, "player2facebook": {"401": "social-401"}})");
    EXPECT_EQ(TextOf("BottomMenu/NewFriends"), "1");
    Do("BottomMenu/Friends");
    EXPECT_THAT(TakeRequests(), Not(Contains(HasSubstr("social-102"))));
    EXPECT_THAT(TextOf("Track/Count"), EndsWith("/ 10"));
    EXPECT_TRUE(IsShown("Track/Done"));
    EXPECT_FALSE(IsShown("BottomMenu/Friends/Dot"));
    Pictures("friends-all-claimed");

    const auto marisol = Data().PlayersInfo.GetPlayer(102);
    marisol->Clear();
    marisol->SetOnlineTimestamp(GameServices::GetCurrentTimestamp() - 357);
    Fill(R"({"pinfo": {"102": {"name": "Marisol"}}})");
    EXPECT_THAT(TextOf("Friend/Seen"), HasSubstr("5 minutes"));
    StepSeconds(4);
    EXPECT_THAT(TextOf("Friend/Seen"), HasSubstr("6 minutes"));
}

TEST_P(FriendsScreensTest, OnlyAnAcceptedCodeCounts) {
    constexpr const char* Task = "logged/player/userfriendcode";
    Open(PanelType::FriendCode);
    Write("FriendCode/Input", "äöüäö");
    Do("FriendCode/Send");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("invalid friend code")));
    EXPECT_THAT(TakeTasks(), Not(Contains(Task)));
    EXPECT_EQ(Alert(), "A friend code has 6 to 12 characters.");

    _application->SetClipboard("1234567\n");  // a whole line
    Do("FriendCode/Paste");
    EXPECT_EQ(TextOf("FriendCode/Input"), "äöüäö1234567");
    Pictures("friend-code");
    Do("FriendCode/Send");
    EXPECT_TRUE(IsShown("FriendCode/Accepted"));
    StepSeconds(1);
    EXPECT_EQ(TextOf("FriendCode/Input"), "");

    Answer(Task, R"({"ysmg": "Not today."})");
    Do("FriendCode/Paste");
    Do("FriendCode/Send");
    EXPECT_EQ(Alert(), "Not today.");
    Answer(Task, R"({"friend_code_status": "used"})");
    Do("FriendCode/Send");
    EXPECT_EQ(Alert(), "error: used");
    EXPECT_TRUE(IsShown("FriendCode/Send"));
}

}  // namespace

}  // namespace Velmora
