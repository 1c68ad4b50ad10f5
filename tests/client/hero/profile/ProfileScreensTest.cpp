#include "client/hero/profile/HeroHistoryPanel.h"
#include "client/hero/profile/HeroPreviewPanel.h"
#include "client/hero/profile/InvitationRules.h"
#include "engine/text/Label.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {

namespace {

using namespace testing;

struct ProfileScreensTest : PlayerScreensTest {
    void OpenProfile(std::int64_t id) { Open(PanelType::HeroPreview, HeroPreviewPanel::Config{id}); }
};
IN_BOTH_PRODUCTS(ProfileScreensTest);

TEST_P(ProfileScreensTest, AnInvitationCountsAsSentOnlyWhenTheServerTakesIt) {
    constexpr const char* Task = "logged/player/invitetoguild";
    OpenProfile(201);
    EXPECT_EQ(TextOf("HeroPreview/UserName"), MemberName(201));
    EXPECT_EQ(TextOf("HeroPreview/GuildName"), GuildName(20));
    Pictures("profile");

    for (const char* refusal : {R"({"ysmg": "Not today."})", R"({"invitation_status": "Not today."})"}) {
        Answer(Task, refusal);
        Do("HeroPreview/Invite");
        Do("PlayerInvitationMessagePanel/Send");
        EXPECT_EQ(Alert(), "Not today.");
        ASSERT_TRUE(IsShown("HeroPreview/Invite")) << refusal;
    }
    Answer(Task, "");
    Do("HeroPreview/Invite");
    Write("PlayerInvitationMessagePanel/Input", "Grüße!");
    EXPECT_EQ(TextOf("PlayerInvitationMessagePanel/Counter"), "6 / 120");
    StepSeconds(2);
    Pictures("invitation");
    TakeRequests();
    Do("PlayerInvitationMessagePanel/Send");
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr(Task), HasSubstr("201"), HasSubstr("e!"))));
    EXPECT_EQ(Alert(), "Invitation sent!");
    EXPECT_FALSE(IsShown("HeroPreview/Invite"));

    Do("HeroPreview/CloseButton");
    OpenProfile(201);
    Do("HeroPreview/Invite");
    EXPECT_EQ(Alert(), "This player has already been invited.");

    Do("HeroPreview/CloseButton");
    Answer("logged/player/getprofile");
    OpenProfile(999);
    EXPECT_EQ(TextOf("HeroPreview/UserName"), "");
    EXPECT_FALSE(IsShown("HeroPreview/Message"));
    EXPECT_FALSE(IsShown("HeroPreview/Invite"));
}

TEST_P(ProfileScreensTest, ThePortraitLeadsToTheOwnProfileAndItsHistory) {
    Do("TopMenu/Portrait");
    EXPECT_EQ(TextOf("HeroPreview/UserName"), Data().Player.Name.Value);
    EXPECT_FALSE(IsShown("HeroPreview/Invite"));
    Pictures("profile-own");
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/player/getprofile")));

    Answer("logged/player/gethistory", fmt::format(R"({{"player_history": {{"{0}": [
        {{"g": {1}, "s": 1, "v": [20, 3, 1, 0, 2, 1, 0, 0]}}, {{"g": {1}, "s": 2, "v": [7, 1, 2, 0, 0, 0, 2, 0]}},
        {{"g": 150, "s": 2, "v": [100, 9, 0, 0, 1, 0, 1, 0]}}]}}}})",
                                                   Data().Player.Id.Value, Data().Player.GuildId.Value));
    Do("HeroPreview/History");
    for (const auto& [total, text] : {std::pair("AllLines", "127"),
                                      {"AllBattles", "13"},
                                      {"AllTrophies", "1"},
                                      {"AllBosses", "0"},
                                      {"AllTanks", "3"},
                                      {"OwnTrophies", "4"}})
        EXPECT_EQ(TextOf(total), text) << total;
    EXPECT_EQ(TextOf("Seasons/Season"), "Season 2");
    const auto namesOfGuilds = [this] {
        std::vector<std::string> names;
        for (const auto& label : Find("Seasons")->GetAll<Label>())
            if (label->Object().Name == "GuildName") names.push_back(label->Text());
        return names;
    };
    EXPECT_THAT(namesOfGuilds(), Contains(Data().Guilds.GetGuild(150)->Name.Value)) << "asked for by its banner";
    Pictures("history");
    Do("OwnTrophies");
    EXPECT_EQ(TextOf("Bubble/AllGold"), "3");
    Pictures("history-trophies");
    Do("Bubble");
    Do("HeroHistory/CloseButton");

    Answer("logged/player/gethistory");
    Open(PanelType::HeroHistory, HeroHistoryPanel::Config{102});
    EXPECT_EQ(TextOf("HeroHistory/UserName"), MemberName(102));
    EXPECT_EQ(TextOf("AllLines"), "0");
    EXPECT_TRUE(IsShown("NoSeasons"));
    Do("OwnTrophies");
    EXPECT_FALSE(IsShown("Bubble"));
}

TEST_P(ProfileScreensTest, AGuildThatWasRefusedIsAskedForAgainAtTheNextOpening) {
    constexpr const char* Task = "logged/guild/getotherguild";
    Answer("logged/player/getprofile", R"({"pinfo": {"555": {"name": "Olga", "guild": 940}}})");
    for (const auto& [answer, name] :
         {std::pair(R"({"ysmg": "Later."})", ""), {R"({"guilds": {"940": {"n": "Night Owls"}}})", "Night Owls"}}) {
        Answer(Task, answer);
        OpenProfile(555);
        EXPECT_EQ(TextOf("HeroPreview/GuildName"), name);
        EXPECT_THAT(Requests(Task), SizeIs(1)) << "whatever is redrawn";
        Do("HeroPreview/CloseButton");
    }
}

using InvitationRulesTest = GameTest;

TEST_F(InvitationRulesTest, WhoMayInviteWhom) {
    Fill(R"({"player": {"id": 1, "guild": 5}, "pinfo": {"7": {"lvl": 4}, "8": {"lvl": 3}}})");
    EXPECT_FALSE(MayOfferInvitation(Data(), 7)) << "before the profile's answer";
    Fill(R"({"profile": {"invitation_exists": 0}, "guilds": {"5": {"members": {"1": {"lvl": 1}, "2": {"lvl": 1}}}}})");
    for (const auto& [id, isOffered] : {std::pair(7, true), {0, false}, {1, false}, {2, false}})
        EXPECT_EQ(MayOfferInvitation(Data(), id), isOffered) << id;

    const struct {
        bool LeadersOnly, IsOpen, IsDeputy;
        int Guest, Invitations;
        std::string_view Objection;
    } cases[] = {{true, false, false, 8, 1, "I_GUILD_INVITE_POS_REQ_NOT_MET"},
                 {true, false, true, 8, 1, "I_GUILD_INVITE_LEVEL_REQ_NOT_MET"},
                 {true, true, false, 7, 1, "I_GUILD_INVITE_ALREADY_INVITED"},
                 {false, false, false, 7, 0, ""}};
    const auto guild = Data().Guilds.GetGuild(5);
    ASSERT_TRUE(guild && guild->Members.GetMember(1));
    guild->ReqLevel.Set(4);
    for (const auto& c : cases) {
        Data().StaticGameSettings.InvitationGmOnly.Value = c.LeadersOnly;
        guild->IsOpen.Set(c.IsOpen);
        guild->Members.GetMember(1)->Deputy.Set(c.IsDeputy);
        Data().LatestViewedPlayerProfile.InvitationExists.Set(c.Invitations);
        EXPECT_EQ(ObjectionToInviting(Data(), c.Guest), c.Objection);
    }
    Data().Player.GuildId.Set(0);
    EXPECT_FALSE(MayOfferInvitation(Data(), 7));
}

}  // namespace

}  // namespace Velmora
