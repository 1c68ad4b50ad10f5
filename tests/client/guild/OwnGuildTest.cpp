#include "client/guild/members/GuildMemberList.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/input/Button.h"
#include "engine/input/InputField.h"
#include "framework/assets/AssetImage.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

class OwnGuildTest : public ShellTest {
protected:
    explicit OwnGuildTest(std::string product = "velmora") : ShellTest(std::move(product), Server::WithPastSeasons()) {
        GoHome();
    }

    void Choose(std::string_view path) {
        TapWhenShown(path);
        StepSeconds(0.3);
        Settle();
    }
    void OpenGuild() {
        Choose("BottomMenu/GuildButton");
        ASSERT_TRUE(IsShown("Panels/Guild"));
    }
    void TapChild(std::string_view list, int index) {
        StepFrames(2);
        Tap(*Find(list)->Find("Rows")->Children().at(index));
        StepFrames(2);
    }
    void Write(std::string_view field, const std::string& text) {
        Choose(field);
        Find(field)->Get<InputField>()->MoveCaretToEnd();
        Type(text);
    }
    bool CanSubmit() { return Find("Submit")->Get<Button>()->IsInteractable(); }
    SceneObject& Row(int index) { return *Find("GuildMemberList")->Get<GuildMemberList>()->RowAt(index); }
    void WaitForPictures() {
        EXPECT_TRUE(WaitUntil([&] {
            return std::ranges::all_of(Find("Panels/Guild")->GetAll<Image>(), [](const auto& image) {
                const auto& name = image->Object().Name;
                return !image->Object().IsActiveInHierarchy() || (name != "HeroImage" && name != "Picture") ||
                       image->GetSprite();
            });
        }));
    }
    std::int64_t MyId() { return Data().Player.Id.Value; }
    void Picture(const std::string& name) { TakePictures(_product + "-guild-" + name); }

    // Only the client believes it: the server refuses what they do as master.
    void PretendToBeMaster() {
        Answer("logged/guild/getotherguild");
        Fill(fmt::format(R"({{"guilds": {{"10": {{"members": {{"101": {{"gm": false}}, "{}": {{"gm": true}}}}}}}}}})",
                         MyId()));
    }
};

class OwnGuildStoryTest : public OwnGuildTest, public WithParamInterface<const char*> {
protected:
    OwnGuildStoryTest() : OwnGuildTest(GetParam()) {}
};

TEST_P(OwnGuildStoryTest, AMemberSeesTheirMatesAndTheGuildsPast) {
    OpenGuild();
    EXPECT_EQ(TextOf("Guild/GuildName"), GuildName(10));
    EXPECT_EQ(TextOf("Guild/MemberCount"), "9/10");
    EXPECT_EQ(TextOf("Guild/Member/Name"), "1. " + MemberName(101));
    for (const auto path : {"Guild/Manage", "Guild/OpenMenu", "Guild/CapRow"}) EXPECT_FALSE(IsShown(path)) << path;
    WaitForPictures();
    Picture("members");

    Choose("Guild/ToHistory");  // the answer has come behind the other tab
    EXPECT_TRUE(IsShown("Guild/Trophy"));
    EXPECT_NE(TextOf("Guild/First/Name"), "");
    WaitForPictures();
    Picture("history");

    Choose("BottomMenu/Home");
    OpenGuild();
    EXPECT_TRUE(IsShown("Guild/Member"));
}

TEST_P(OwnGuildStoryTest, APlayerFoundsAGuildLeadsItAndChangesIt) {
    OpenGuild();
    Choose("Guild/Move");
    Choose("GuildSearch/Create");
    ASSERT_TRUE(StepUntilShown("GuildBannerCreate"));
    EXPECT_EQ(IsShown("CrownTab"), _product == "velmora");
    TapChild("Choices", 4);
    Picture("create-banner");
    Choose("GuildBannerCreate/Done");

    Write("NameInput", "Őrs");
    EXPECT_FALSE(CanSubmit());
    Type("é");
    EXPECT_EQ(TextOf("NameCount"), "4/24");
    EXPECT_TRUE(CanSubmit());
    Write("DescriptionInput", "We hunt at dusk, and nobody is left behind. Say hello in the chat!");
    Choose("GuildCreate/EditBanner");
    Choose("GuildBannerEdit/IconColorTab");
    TapChild("GuildBannerEdit/Choices", 4);
    Picture("edit-banner");
    Choose("GuildBannerEdit/Done");
    EXPECT_EQ(TextOf("FormerGuild"), "You leave " + GuildName(10) + " for at least seven days.");
    Choose("ChooseLevel");
    PressKey(Key::Escape);
    EXPECT_TRUE(IsShown("GuildCreate/Submit") && !IsShown("GuildCreate/Beside"));
    Choose("ChooseLevel");
    Picture("create-levels");
    TapChild("Levels", 1);
    Choose("ChooseType");
    TapChild("Types", 0);
    Picture("create");
    TakeRequests();
    Choose("GuildCreate/Submit");
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr("guild/takeover"), HasSubstr(R"("banner_csv":"4,4,0,0,0,0")"),
                                               HasSubstr(R"("is_open":0,"req_level":10)"))));
    GoHome();
    ASSERT_EQ(OwnGuild()->Name.Value, "Őrsé");
    EXPECT_EQ(Data().Player.Gems.Value, 0);

    _clock->Advance(31);
    _server.CatchUp();
    ASSERT_TRUE(WaitUntil([&] { return IsShown("GuildButton/ApplicationBadge/New"); }));
    OpenGuild();
    Choose("Guild/Manage");
    EXPECT_TRUE(IsShown("Guild/Camp")) << "there is room for more";
    Picture("manage");
    Choose("Guild/Applications");
    const std::string applicant = TextOf("Application/Name");
    Fill(R"({"guild_applications": {"99": {"p": 701, "ts": 9999999999}}})");
    EXPECT_EQ(TextOf("Application/Name"), applicant) << "nobody slips in under the finger";
    Choose("GuildApplications/Accept");
    for (const char* closed : {"Panels/GuildApplications", "LeaderMenu"}) {
        PressKey(Key::Escape);
        StepSeconds(0.5);
        EXPECT_FALSE(IsShown(closed)) << closed;
    }
    EXPECT_EQ(TextOf("Guild/MemberCount"), "2/10");
    Choose("Guild/Move");
    Choose("GuildSearch/Create");
    EXPECT_FALSE(IsShown("GuildBannerCreate")) << "the guild would be without a master";
    PressKey(Key::Escape);
    StepSeconds(0.5);
    Choose("Member/OpenMenu");
    WaitForPictures();
    Picture("member-menu");
    Choose("Member/Promote");
    Choose("Confirm/Yes");
    EXPECT_TRUE(IsShown("Member/Stripes"));

    Choose("Guild/Manage");
    Choose("Guild/EditDetails");
    EXPECT_FALSE(IsShown("GuildEdit/EditBanner"));
    EXPECT_EQ(TextOf("GuildEdit/ChooseType"), "Closed");
    Write("GuildEdit/NameInput", "g");
    Picture("edit");
    TakeRequests();
    Choose("GuildEdit/Submit");
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("is_open":0)")));
    ASSERT_TRUE(StepUntil([&] { return !IsShown("GuildEdit"); }));
    EXPECT_EQ(TextOf("Guild/GuildName"), "Őrség");
    EXPECT_FALSE(IsShown("Guild/LeaderMenu"));

    const Sprite fox = Find("OwnBanner/Emblem")->Get<Image>()->GetSprite();
    Choose("Guild/Manage");
    Choose("Guild/EditBanner");
    Choose("GuildBannerEdit/IconTab");
    TapChild("GuildBannerEdit/Choices", 5);
    EXPECT_EQ(OwnGuild()->Banner.Value.IconId, 4) << "not before it is saved";
    Answer("logged/guild/setbanner");
    TakeRequests();
    Choose("GuildBannerEdit/Done");
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/guild/setbanner {"banner_csv":"5,4,0,0,0,0"})"));
    EXPECT_NE(Find("OwnBanner/Emblem")->Get<Image>()->GetSprite(), fox) << "without a word from the server";
    Choose("Guild/ToHistory");
    EXPECT_TRUE(IsShown("NoTrophies"));
    Picture("no-history");

    Choose("BottomMenu/Home");
    EXPECT_TRUE(WaitUntil([&] { return Core().FileStorage.FileExists("guildBanners/5_4_0_0_0_0.png"); }))
        << "the battles show the new banner";
}

INSTANTIATE_TEST_SUITE_P(Products, OwnGuildStoryTest, Values("velmora", "kestrow"));

TEST_F(OwnGuildTest, TheMemberAskedAboutIsRemovedAndARefusalBringsThemBack) {
    LocalData().SeenGuildMasterTips.Set(true);
    PretendToBeMaster();
    OpenGuild();
    TakeRequests();
    Tap(*Row(3).Find("OpenMenu"));
    Choose("Member/Kick");
    EXPECT_THAT(TextOf("Confirm/Message"), HasSubstr(MemberName(104)));
    Choose("Confirm/No");
    EXPECT_EQ(TextOf("Guild/MemberCount"), "9/10");

    Fill(R"({"guilds": {"10": {"members": {"108": {"sh": 1}}}}})");  // leaves the menu open
    Choose("Member/Kick");
    Fill(R"({"guilds": {"10": {"members": {"108": {"lvl": 40}}}}})");  // all rows move on behind the question
    EXPECT_FALSE(IsShown("Member/Kick")) << "the menu has not gone over to somebody else";
    Choose("Confirm/Yes");
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/guild/removemember {"member_id":104})"));
    EXPECT_TRUE(IsShown("Alert"));
    EXPECT_EQ(TextOf("Guild/MemberCount"), "8/10");
    EXPECT_FALSE(OwnGuild()->Members.GetMember(104));

    Answer("logged/guild/getotherguild", "");
    Choose("BottomMenu/Home");
    OpenGuild();
    EXPECT_EQ(TextOf("Guild/MemberCount"), "9/10");
    EXPECT_TRUE(OwnGuild()->Members.GetMember(104));
}

TEST_F(OwnGuildTest, EachGuildMasterSeesTheTipsOnce) {
    PretendToBeMaster();
    for (int master = 0; master < 2; ++master) {
        LocalData().SeenGuildMasterTips.Set(false);
        OpenGuild();
        ASSERT_TRUE(StepUntilShown("MenuTip"));
        EXPECT_EQ(Find("Cutout")->WorldPosition(), Find("Guild/Manage")->WorldPosition());
        Picture("tip-menu");
        const Vector2 place = Find("Cutout")->WorldPosition();
        for (int tap = 0; tap < 2; ++tap) Tap(place);
        StepSeconds(1);
        EXPECT_LT((Find("Cutout")->WorldPosition() - Row(1).Find("OpenMenu")->WorldPosition()).Length(), 1);
        Picture("tip-member");
        EXPECT_FALSE(LocalData().SeenGuildMasterTips.Get());
        Choose("Cutout");
        Choose("BottomMenu/Home");
    }
    OpenGuild();
    EXPECT_FALSE(IsShown("GuildMasterTips"));
}

TEST_F(OwnGuildTest, TheLeadersMenuGoesWithTheRole) {
    LocalData().SeenGuildMasterTips.Set(true);
    PretendToBeMaster();
    OpenGuild();
    Choose("Guild/Manage");
    ASSERT_TRUE(IsShown("Guild/LeaderMenu"));
    Fill(R"({"guild_applications": {"99": {"p": 701}}})");
    Choose("Guild/Applications");
    Choose("Application/Accept");
    EXPECT_TRUE(IsShown("Application/Accept")) << "the server has refused";
    Fill(fmt::format(R"({{"guilds": {{"10": {{"members": {{"{}": {{"gm": false}}}}}}}}}})", MyId()));
    EXPECT_TRUE(StepUntil([&] { return !IsShown("GuildApplications"); }));
    EXPECT_FALSE(IsShown("Guild/LeaderMenu"));
}

TEST_F(OwnGuildTest, TheCapRowFollowsThoseWhoHaveReachedIt) {
    Answer("logged/guild/getotherguild");
    Fill(R"({"static_divisionlevel": [{"div_no": 9, "max_lvl": 10}], "guilds": {"10": {"div": 9}}})");
    OpenGuild();
    const LayoutGroup& rows = *Find("GuildMemberList/Rows")->Get<LayoutGroup>();
    EXPECT_EQ(Find("CapRow")->SiblingIndex(), Row(1).SiblingIndex() + 1);
    EXPECT_EQ(rows.Padding.Top, 12);

    Data().Player.Level.Set(10);
    Fill(R"({"guilds": {"10": {"p": 600, "desc": ""}}})");
    EXPECT_TRUE(IsShown("CapReached/Notice"));
    EXPECT_TRUE(IsShown("Undescribed"));
    EXPECT_EQ(rows.Padding.Top, 64);
    Picture("cap");
    Fill(R"({"static_gamesettings": {"division_limits_enabled": false}, "guilds": {"10": {"p": 601}}})");
    EXPECT_FALSE(IsShown("CapRow") || IsShown("CapReached/Notice"));
}

TEST_P(OwnGuildStoryTest, WithoutAGuildTheScreenLeadsToTheSearch) {
    Data().Player.GuildId.Set(0);
    OpenGuild();
    EXPECT_FALSE(IsShown("GuildSummary") || IsShown("GuildMemberList"));
    Picture("none");
    Choose("Guild/Find");
    EXPECT_TRUE(IsShown("GuildSearch"));
    Choose("BottomMenu/ChatButton");
    EXPECT_TRUE(IsShown("GuildChat"));
    EXPECT_FALSE(IsShown("SayHello")) << "to nobody";
}

TEST_F(OwnGuildTest, BeingAssignedAGuildLeadsToASearchWithoutFounding) {
    PanelsManager::Show(PanelType::GuildAssign);
    ASSERT_TRUE(StepUntilShown("GuildSearch"));
    EXPECT_FALSE(IsShown("GuildSearch/Create"));
}

TEST_F(OwnGuildTest, AFoundingNeedsTheGemsAndCanBeLeftAtOnce) {
    Fill(R"({"player": {"gems": 49}})");
    PanelsManager::Show(PanelType::GuildBannerCreate);
    Choose("GuildBannerCreate/Done");
    Write("NameInput", "Owls");
    EXPECT_FALSE(CanSubmit());
    Choose("ChooseType");
    Tap(Vector2{0, 400});
    EXPECT_FALSE(IsShown("Types") || IsShown("GuildCreate/Beside"));
    Choose("ChooseLevel");
    PressKey(Key::Escape);
    EXPECT_FALSE(IsShown("Levels"));
    EXPECT_EQ(TextOf("NameInput"), "Owls") << "the screen has stayed";

    Choose("GuildCreate/EditBanner");
    TapChild("GuildBannerEdit/Choices", 2);
    Choose("GuildBannerEdit/Close");
    const Sprite pine = Find("GuildCreate/Emblem")->Get<Image>()->GetSprite();
    Choose("GuildCreate/Back");
    EXPECT_EQ(Find("GuildBannerCreate/Emblem")->Get<Image>()->GetSprite(), pine);

    Choose("GuildBannerCreate/Done");
    Choose("GuildCreate/Close");
    EXPECT_FALSE(IsShown("GuildCreate") || IsShown("GuildBannerCreate"));
    PanelsManager::Show(PanelType::GuildBannerCreate);
    ASSERT_TRUE(StepUntilShown("GuildBannerCreate"));
    EXPECT_NE(Find("GuildBannerCreate/Emblem")->Get<Image>()->GetSprite(), pine);
}

}  // namespace
}  // namespace Velmora
