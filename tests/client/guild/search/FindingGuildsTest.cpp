/*
 * Plays the ways into a guild through the client's real panels: searching, previewing, joining,
 * applying, being invited or recommended, and losing a guild. A test taps objects by path, lets
 * the screen come to rest, and checks what is shown and which requests went out. Answer sets the
 * reply to a task and an empty text lifts it again, Fill puts data straight into the client, and
 * Control gives the server orders such as a kick or a dropped connection. A successful join or
 * accepted application restarts the client, so those tests end a step by waiting for the loading
 * screen and the new guild's name.
 */
#include "client/guild/members/GuildRankingPositionChangedPanel.h"
#include "client/guild/search/ChooseGuildPanelV2.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Canvas.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/support/client/FindTagged.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

Server::WorldSettings WorldWhere(bool newPlayersHaveGuild) {
    Server::WorldSettings world = Server::WithPastSeasons();
    world.NewPlayersHaveGuild = newPlayersHaveGuild;
    return world;
}

class FindingGuildsTest : public ShellTest {
protected:
    // The defaults let TEST_F build the fixture without arguments, while the parameterised
    // fixtures below hand in their product. The world must be ready here, since the base class
    // takes it in its constructor.
    explicit FindingGuildsTest(std::string product = "velmora", bool hasGuild = true)
        : ShellTest(std::move(product), WorldWhere(hasGuild)) {}

    void Rest() {
        StepSeconds(0.3);
        Settle();
        StepFrames(2);
    }
    // Checks may follow at once, as the screen has come to rest. Where something must be seen on
    // the way, or a restart follows, the tests use Tap or TapWhenShown instead.
    void Choose(std::string_view path) {
        TapWhenShown(path);
        Rest();
    }
    void OpenSearch() {
        Choose("BottomMenu/GuildButton");
        Choose("Guild/Move");
    }
    void SearchFor(const std::string& name) {
        // Emptied first, so that the text of an earlier search does not mix with the new one. The
        // tap on the field then gives it the focus that Type needs.
        Find("Query")->Get<InputField>()->SetText("");
        Choose("Query");
        Type(name);
        Choose("Find");
    }
    // The loading screen has to be seen first: without that wait, GoHome could find the old
    // session still running. A failed ASSERT leaves only this helper, and the calling test goes
    // on.
    void ExpectRestartInto(const std::string& guild) {
        ASSERT_TRUE(StepUntilShown("Panels/Loading"));
        GoHome();
        EXPECT_EQ(TextOf("Main/Battles/Guild1/Name"), guild);
    }
    // The texts of the objects of this name, in the order of the list.
    std::vector<std::string> TextsOf(std::string_view list, std::string_view name) {
        std::vector<std::string> texts;
        // Hidden rows are left out, but a visible label with no text counts as an empty string,
        // which is how a guild without a known name shows up in the expected lists.
        for (const auto& label : Find(list)->GetAll<Label>())
            if (label->Object().Name == name && label->Object().IsActiveInHierarchy()) texts.push_back(label->Text());
        return texts;
    }
    int HighlightedRows() {
        // The children of the list must all carry a MultiSwitch, as its state is read without a
        // check. State 1 is the highlighted look.
        return std::ranges::count_if(Find("Guilds")->Children(),
                                     [](const auto& row) { return row->template Get<MultiSwitch>()->State() == 1; });
    }
    void Picture(const std::string& name) {
        // The counter lives inside the lambda, so the wait ends on its 31st call, when frames is
        // 31. The product is part of the file name, which keeps the pictures of the two products
        // apart.
        EXPECT_TRUE(WaitUntil([&, frames = 0]() mutable { return ++frames > 30; }));  // banners and faces
        TakePictures(_product + "-search-" + name);
    }
};

struct WithoutGuildTest : FindingGuildsTest, WithParamInterface<const char*> {
    WithoutGuildTest() : FindingGuildsTest(GetParam(), false) {
        // The order reaches the server before the guest logs in, so the session starts with the
        // choice of a guild. EXPECT is used since a constructor cannot hold an ASSERT.
        _server.Control("tutorial 999");
        PlayAsGuest();
        EXPECT_TRUE(StepUntilShown("ChooseGuild/GuildSlot"));
        Rest();
    }
};
struct WithGuildTest : FindingGuildsTest, WithParamInterface<const char*> {
    WithGuildTest() : FindingGuildsTest(GetParam()) { GoHome(); }
};
// The TEST_P cases run once for each product, whereas the TEST_F cases use the default one.
INSTANTIATE_TEST_SUITE_P(FindingGuilds, WithoutGuildTest, Values("velmora", "kestrow"));
INSTANTIATE_TEST_SUITE_P(FindingGuilds, WithGuildTest, Values("velmora", "kestrow"));

TEST_P(WithoutGuildTest, APlayerSearchesLooksAtAGuildAndJoinsIt) {
    EXPECT_EQ(HighlightedRows(), 3);
    EXPECT_EQ(FindTagged("guild_slot_join").size(), 11u);
    Picture("choice");
    // Empties the record, so that the check after typing sees only the tasks sent since. Typing
    // alone must not search; Enter does.
    TakeTasks();
    Choose("Query");
    Type("zzz");
    Rest();
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/guild/search")));
    PressKey(Key::Enter);
    Rest();
    EXPECT_TRUE(IsShown("NoGuilds"));
    Picture("nothing");
    // Emptying the field brings the list back without a tap on Find.
    Find("Query")->Get<InputField>()->SetText("");
    Rest();
    EXPECT_EQ(TextsOf("Guilds", "Name").size(), 16u);

    SearchFor(GuildName(70));
    EXPECT_THAT(TextsOf("Guilds", "Name"), ElementsAre(GuildName(70)));
    EXPECT_EQ(HighlightedRows(), 0);
    Choose("Guilds/GuildSlot/Name");
    EXPECT_THAT(TextOf("GuildPreview/Member/Name"), StartsWith("1. "));
    Picture("preview");
    Choose("GuildPreview/ToHistory");
    EXPECT_TRUE(IsShown("GuildPreview/Trophy"));
    Picture("history");
    Choose("GuildPreview/Join");
    Picture("join");

    TapWhenShown("GuildJoin/Join");
    // Only this product is checked in mid-run: after 1.5 seconds the runner has moved to the right
    // of its start, yet the join is sent only when the run is over.
    if (_product == "velmora") {
        StepSeconds(1.5);
        EXPECT_GT(Find("Runner")->LocalPosition().X, Find("GuildJoin/Start")->LocalPosition().X);
        EXPECT_THAT(TakeTasks(), Not(Contains("logged/guild/join")));
        TakePicture("velmora-search-run");
    }
    ExpectRestartInto(GuildName(70));
}

TEST_P(WithoutGuildTest, TheyAreAtHomeInTheGuildThatHasTakenThemInWhileTheyWereAway) {
    // The request must have reached the server before the client is paused. Time then passes and
    // the server catches up during the pause, so the client learns of its new guild only on its
    // return. It must restart there, with neither the application message nor an alert left open.
    const auto beTakenIn = [this](std::int64_t guildId) {
        ASSERT_TRUE(WaitUntil([this] { return _server.Requests().back().Task == "logged/guild/applicationcreate"; }));
        Core().ApplicationController.NotifyApplicationPaused(true);
        _clock->Advance(30);
        _server.CatchUp();
        Core().ApplicationController.NotifyApplicationPaused(false);
        ExpectRestartInto(GuildName(guildId));
        EXPECT_FALSE(IsShown("GuildApplicationMessage") || IsShown("AlertText"));
    };
    SearchFor(GuildName(110));
    Choose("GuildSlot/Apply");
    Control("mute logged/guild/applicationcreate");
    Tap("GuildApplicationMessage/Send");
    beTakenIn(110);

    // Starts from guild 110, where the first round ended, and sends without the message panel, so
    // a player who already has a guild is covered too.
    Gameplay().GuildActions.ApplyToGuild(20, "");
    Rest();
    beTakenIn(20);
}

TEST_P(WithoutGuildTest, NoHeadingStandsAboveARefusedSearch) {
    EXPECT_TRUE(IsShown("ChooseGuild/Recommended"));
    // A refusal does not say whether guilds exist, so neither heading may appear. The empty answer
    // set further down is a real result, and only that one shows NoGuilds.
    Answer("logged/guild/search", R"({"ysmg": "Not today."})");
    Choose("Find");
    EXPECT_FALSE(IsShown("ChooseGuild/Recommended") || IsShown("ChooseGuild/NoGuilds"));
    Picture("refused");
    Answer("logged/guild/search", "{}");
    Choose("Find");
    EXPECT_TRUE(IsShown("ChooseGuild/NoGuilds"));
}

TEST_P(WithoutGuildTest, TheLegendLiesOverWhicheverRowIsFirstAndARowJoinsAtOnce) {
    const auto screen = PanelsManager::GetShowedPanel<ChooseGuildPanelV2>(PanelType::ChooseGuildPanelV2);
    // Looks up the legend and the first row anew on each call, because a refresh destroys the
    // rows. The legend must reach the row's top edge within one unit and sort above the row's
    // Canvas, or the row would cover it.
    const auto expectLegend = [&] {
        Rest();
        const auto legend = FindTagged("guild_slot_tooltips_close");
        const auto row = Find("Guilds/GuildSlot");
        ASSERT_EQ(legend.size(), 1u);
        EXPECT_NEAR(legend[0]->WorldBounds().Max.Y, row->WorldBounds().Max.Y, 1);
        EXPECT_GT(legend[0]->Get<Canvas>()->SortingOrder, row->Get<Canvas>()->SortingOrder);
        EXPECT_TRUE(row->Get<GuildSlot>()->IsAnyTooltipActive());
        EXPECT_FALSE(row->Find("Description")->Get<Label>()->IsEnabled()) << "they would lie on it";
    };
    EXPECT_FALSE(screen->WaitForSetup());
    screen->ShowGuildSlotTooltipsLegend();
    expectLegend();
    Picture("legend");
    screen->RequestRefreshedData();  // destroys every row
    expectLegend();

    // The same panel object is used throughout, so its waiting state must start again and the old
    // legend must be gone. The legend is asked for only once WaitForSetup is false, when there are
    // rows to lie on.
    PanelsManager::Show(PanelType::Guild);  // the screen is kept, and set up again
    TapWhenShown("BottomMenu/Home");
    ASSERT_TRUE(StepUntilShown("ChooseGuild/Waiting"));
    EXPECT_TRUE(screen->WaitForSetup());
    EXPECT_FALSE(IsShown("Legend"));
    ASSERT_TRUE(WaitUntil([&] { return !screen->WaitForSetup(); }));
    screen->ShowGuildSlotTooltipsLegend();
    expectLegend();
    screen->DisableGuildSlotTooltipsLegend();
    Rest();
    // The row has to lose its own Canvas as well; Get gives null then, which counts as false in
    // this condition.
    EXPECT_FALSE(IsShown("Legend") || IsShown("Tooltip") || Find("Guilds/GuildSlot")->Get<Canvas>());

    Choose("GuildSlot/Power");
    EXPECT_TRUE(IsShown("Power/Tooltip"));
    // A tooltip opened by a tap goes away when the list is dragged.
    Drag({0, -100}, {0, -60});
    StepSeconds(1);
    EXPECT_FALSE(IsShown("Tooltip"));

    SearchFor(GuildName(30));
    // No join panel comes between: the tap on the row leads straight to the restart.
    Tap("GuildSlot/Join");
    ExpectRestartInto(GuildName(30));
}

TEST_P(WithGuildTest, ARemovedMemberIsShownOtherGuildsAndMustWaitForTheOld) {
    // Set before the kick, so the panel opens without suggestions. Once the refusal is lifted, the
    // dropped connection makes the client ask again and the two guilds appear.
    Answer("logged/guild/search", R"({"ysmg": "no"})");
    Control("kick");
    ASSERT_TRUE(StepUntilShown("GuildKicked"));
    Rest();
    EXPECT_EQ(TextOf("LostName"), GuildName(10));
    EXPECT_FALSE(IsShown("GuildKicked/GuildSlot"));
    Answer("logged/guild/search", "");
    Control("drop");
    ASSERT_TRUE(StepUntilShown("GuildKicked/GuildSlot"));
    EXPECT_THAT(TextsOf("Suggestions", "Name"), ElementsAre(GuildName(20), GuildName(30)));
    Picture("kicked");

    // A guild whose answer is refused or lost is asked for again on the next connection.
    Answer("logged/guild/getotherguild", R"({"ysmg": "no"})");
    Answer("logged/player/init", R"({"guilds": {"20": {}}})");
    // The client has no data on guild 900, so its name must be requested. The refusal leaves
    // LostName empty, and the request after the drop brings "Owls". The fixed init answer holds
    // during that reconnect and is lifted afterwards.
    Fill(R"({"player": {"kicked_from_guild": 900}, "guilds": {"20": {}}})");
    Rest();
    EXPECT_EQ(TextOf("LostName"), "");
    Answer("logged/guild/getotherguild", R"({"guilds": {"900": {"n": "Owls"}}})");
    Control("drop");
    ASSERT_TRUE(StepUntil([this] { return TextOf("LostName") == "Owls"; }));
    Answer("logged/guild/getotherguild", "");
    Answer("logged/player/init", "");

    Choose("GuildKicked/More");
    EXPECT_FALSE(IsShown("GuildSearch/Create"));
    // The guild that removed the player can still be found, but a countdown of just under seven
    // days stands in place of the join button.
    SearchFor(GuildName(10));
    Choose("GuildSearch/GuildSlot/Join");
    EXPECT_FALSE(IsShown("GuildJoin/Join"));
    EXPECT_THAT(TextOf("Blocked/Countdown"), StartsWith("6d 23:59"));
    Picture("blocked");
    Choose("GuildJoin/Close");
    Choose("GuildSearch/Close");
    EXPECT_THAT(TextsOf("Suggestions", "Name"), ElementsAre(GuildName(20), GuildName(30)));

    // A player whom no guild takes can found their own.
    Choose("BottomMenu/GuildButton");
    // Opened from the guild's own panel, the search offers to found a guild; opened from the
    // kicked panel above, it does not.
    Choose("Guild/Find");
    EXPECT_TRUE(IsShown("GuildSearch/Create"));
    Choose("GuildSearch/Close");

    Answer("logged/guild/search", R"({"ysmg": "no"})");
    // Without this the older panel could show the guilds of the last search and would not depend
    // on the refused request.
    Data().GuildSearchResult.Clear();
    PanelsManager::Show(PanelType::ChooseGuildPanel);
    Rest();
    Answer("logged/guild/search", "");
    Control("drop");
    EXPECT_TRUE(StepUntil([this] { return !TextsOf("ChooseGuildBanners", "Name").empty(); }));
    // Guild 999 is unknown and is skipped, so the second banner is guild 30. That is the guild
    // joined below, after the refusal of the first has left the panel usable.
    Fill(R"({"guild_search_ids": [20, 999, 30]})");
    EXPECT_THAT(TextsOf("ChooseGuildBanners", "Name"), ElementsAre(GuildName(20), GuildName(30)));
    Picture("older-choice");
    Answer("logged/guild/join", R"({"ysmg": "No."})");
    Choose("ChooseGuildBanners/First");
    Rest();
    Answer("logged/guild/join", "");
    TapWhenShown("ChooseGuildBanners/Second");
    ExpectRestartInto(GuildName(30));
}

TEST_P(WithGuildTest, AnApplicationSurvivesALostConnectionAndIsAccepted) {
    OpenSearch();
    EXPECT_TRUE(IsShown("Guilds/GuildSlot/Mine"));
    Picture("list");
    SearchFor(GuildName(110));
    Choose("GuildSlot/Apply");
    Choose("GuildApplicationMessage/Input");
    Type("Őrség calls");
    // Letters are counted, not bytes: the text has 11 letters and spaces, but two accented letters
    // make it 13 bytes in UTF-8.
    EXPECT_EQ(TextOf("GuildApplicationMessage/Count"), "11/140");
    const auto row = Find("Guilds/GuildSlot");
    Control("drop");
    // The handle turns empty when its object is destroyed, which proves that the reconnect has
    // rebuilt the list. The message typed before must outlive that, as the request sent afterwards
    // still contains it.
    ASSERT_TRUE(WaitUntil([&] { return !row; }, 30));
    Rest();
    Picture("application");
    TakeRequests();
    Choose("GuildApplicationMessage/Send");
    EXPECT_THAT(TakeRequests(), Contains(AllOf(StartsWith("logged/guild/applicationcreate"), HasSubstr("calls"))));
    EXPECT_EQ(TextOf("Alert"), "Your application is on its way.");
    Choose("Guilds/GuildSlot/Name");
    EXPECT_TRUE(IsShown("GuildPreview/Sent"));
    Picture("applied");

    _clock->Advance(30);
    _server.CatchUp();
    ASSERT_TRUE(WaitUntil([&] { return IsShown("Panels/Loading"); }));
    ExpectRestartInto(GuildName(110));
}

TEST_P(WithGuildTest, ARecommendationComesByItsIconAndOnceAfterAPurchase) {
    EXPECT_TRUE(IsShown("RecommendationIcon/Dot"));
    Picture("home");
    TakeRequests();
    Choose("RecommendationIcon");
    EXPECT_THAT(TextsOf("GuildRecommendation/Guilds", "Name"), ElementsAre(GuildName(50)));
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/guild/joinpopupstatus {"type":"click"})"));
    Picture("recommendation");
    Choose("GuildRecommendation/Close");
    EXPECT_TRUE(IsShown("RecommendationIcon/Dot")) << "for the personal invitation";

    // All four invitations are automatic, but only three rows appear: 20, 40 and the unknown 999
    // with an empty name. Guild 30 comes fourth and is left out.
    Fill(R"({"static_gamesettings": {"guild_recommendation_panel_ver": 1}, "invitation_list": [
        {"invitation_id": 5, "to_guild": {"id": 20}, "is_auto": 1}, {"invitation_id": 6, "to_guild": {"id": 40}, "is_auto": 1},
        {"invitation_id": 7, "to_guild": {"id": 999}, "is_auto": 1}, {"invitation_id": 8, "to_guild": {"id": 30}, "is_auto": 1}]})");
    LocalData().ShowGuildRecommendationPanel = true;
    // Leaving the home screen and coming back is what opens the panel, once the flag above is set.
    Choose("BottomMenu/GuildButton");
    Choose("BottomMenu/Home");
    ASSERT_TRUE(StepUntilShown("GuildRecommendationV2"));
    Rest();
    EXPECT_THAT(TextsOf("GuildRecommendationV2/Guilds", "Name"), ElementsAre(GuildName(20), GuildName(40), ""));
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/guild/joinpopupstatus {"type":"auto"})"));
    EXPECT_FALSE(IsShown("RecommendationIcon/Dot"));
    Picture("recommendation-2");
    Choose("GuildRecommendationV2/More");
    EXPECT_TRUE(IsShown("GuildSearch/Create"));
    Choose("GuildSearch/Close");
    EXPECT_FALSE(IsShown("GuildRecommendationV2"));
}

TEST_P(WithGuildTest, ThePlayersRowMovesInTheRanking) {
    // Plays one move and returns the rows as text. The player's own row must end on the gap and
    // inside the visible part. One character is enough for the place because no place here exceeds
    // 9. The checks are EXPECTs since a lambda that returns a string cannot hold an ASSERT.
    const auto play = [&](int from, int to) {
        PanelsManager::Show(PanelType::GuildRankingPositionChangedPanel,
                            GuildRankingPositionChangedPanel::Config{from, to});
        EXPECT_TRUE(StepUntilShown("GuildRanking"));
        StepSeconds(1.5);
        EXPECT_NEAR(Find("Climb/Me")->WorldPosition().Y, Find("NewPlace")->WorldPosition().Y, 1);
        EXPECT_TRUE(Find("Climb")->WorldBounds().Contains(Find("Climb/Me")->WorldPosition()));
        std::string order;  // a sign for each arrow, and "_" for the gap
        for (const auto& row : Find("Climb/Rows")->Children()) {
            if (row->Name == "NewPlace") order += "_ ";
            if (row->Name != "Rank" && row->Name != "Me") continue;
            order += row->Find("Name")->Get<Label>()->Text().substr(0, 1);
            order += row->Find("Up")->IsActive() ? "+ " : row->Find("Down")->IsActive() ? "- " : " ";
        }
        return order;
    };
    Fill(R"({"player": {"lvl": 11}})");
    // A climb from 9 to 2 marks the places from 3 to 9 as fallen, and the player's row, last among
    // the children, as risen. In the fall from 2 to 5 only the player's row has an arrow.
    EXPECT_EQ(play(9, 2), "1 _ 3- 4- 5- 6- 7- 8- 9- 2+ ");
    EXPECT_EQ(TextOf("Me/Level"), "11");
    Picture("ranking");
    Choose("GuildRanking/Ok");
    EXPECT_EQ(play(2, 5), "1 2 3 4 _ 6 7 8 9 5- ");
    Choose("GuildRanking/Ok");
    // Removes the player from the guild's members. The move must still play, with the place alone
    // and no name behind it. The doubled braces are fmt's way to write single ones.
    Fill(fmt::format(R"({{"guilds": {{"10": {{"members": {{"{}": {{"del": 1}}}}}}}}}})", Data().Player.Id.Value));
    EXPECT_EQ(play(5, 3), "1 2 _ 4- 5- 6 7 8 9 3+ ");
    EXPECT_EQ(TextOf("Me/Name"), "3. ");
}

TEST_F(FindingGuildsTest, APreviewWaitsForTheMembers) {
    GoHome();
    OpenSearch();
    SearchFor("granite");
    // With no reply text given, the members stay outstanding, and the list must say that it waits,
    // not that nobody is there. Fill then delivers a member as a late answer would.
    Answer("logged/guild/getotherguild");
    Choose("GuildSlot/Name");
    EXPECT_TRUE(IsShown("GuildMemberList/Waiting"));
    EXPECT_FALSE(IsShown("GuildMemberList/Nobody"));
    Fill(R"({"guilds": {"70": {"members": {"501": {"name": "Ortwin"}}}}})");
    EXPECT_TRUE(IsShown("GuildPreview/Member"));
    EXPECT_FALSE(IsShown("GuildMemberList/Waiting"));
}

TEST_F(FindingGuildsTest, ARefusalEndsTheWaiting) {
    GoHome();
    OpenSearch();
    constexpr const char* refusal = R"({"ysmg": "Not today."})";
    Answer("logged/guild/search", refusal);
    SearchFor("granite");
    EXPECT_FALSE(IsShown("GuildSearch/Waiting") || IsShown("GuildSearch/NoGuilds")) << "there may be some";

    Answer("logged/guild/search", "");
    SearchFor("granite");
    Answer("logged/guild/getotherguild", refusal);
    Answer("logged/guild/gethistory", refusal);
    Choose("GuildSlot/Name");
    // The member list does fall back to Nobody after a refusal, unlike the search and the
    // trophies, which show neither waiting nor an empty notice.
    EXPECT_TRUE(IsShown("GuildMemberList/Nobody") && !IsShown("GuildMemberList/Waiting"));
    Picture("refused");
    Choose("GuildPreview/ToHistory");
    EXPECT_FALSE(IsShown("GuildAchivements/Waiting") || IsShown("GuildAchivements/NoTrophies"));
}

TEST_F(FindingGuildsTest, AnApplicationCountsOnceTheServerHasTakenIt) {
    GoHome();
    OpenSearch();
    SearchFor("owls");
    Choose("GuildSlot/Name");
    Choose("GuildPreview/Apply");
    Choose("GuildApplicationMessage/Input");
    Type("Let me in");
    // A refused application must leave everything as it was: Apply is still offered and the 9
    // characters stay in the field. Only the accepted one closes the message and takes Apply from
    // the preview and the row.
    Answer("logged/guild/applicationcreate", R"({"ysmg": "Not today."})");
    Choose("GuildApplicationMessage/Send");
    EXPECT_TRUE(IsShown("GuildPreview/Apply"));
    EXPECT_EQ(TextOf("GuildApplicationMessage/Count"), "9/140") << "it need not be written again";
    Picture("refused-application");

    Answer("logged/guild/applicationcreate", "");
    Choose("GuildApplicationMessage/Send");
    EXPECT_TRUE(IsShown("GuildPreview/Sent") && !IsShown("GuildApplicationMessage"));
    Choose("GuildPreview/Close");
    EXPECT_FALSE(IsShown("GuildSlot/Apply"));
}

TEST_F(FindingGuildsTest, AJoinCanBeDeclinedBrokenOffAndRefused) {
    GoHome();
    OpenSearch();
    SearchFor("storm");
    TakeRequests();
    Choose("GuildSlot/Join");
    EXPECT_EQ(TextOf("Alert"), "You need level 10 for this guild.");
    // The level is checked in the client, which reports the failure with the same reason text that
    // CheckJoin gives.
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr("biguildjoinfail"), HasSubstr("I_LEVEL_REQ_NOT_MET"))));

    Fill(R"({"player": {"lvl": 12}})");  // the level cap of that guild's division
    SearchFor("meadow");
    Choose("GuildSlot/Join");
    EXPECT_TRUE(IsShown("GuildJoin/Lower"));
    Picture("lower-division");
    Choose("GuildJoin/Join");
    Choose("ConfirmLowerDivisionTransfer/No");
    EXPECT_FALSE(IsShown("GuildJoin/Blocker"));
    Choose("GuildJoin/Join");
    Choose("ConfirmLowerDivisionTransfer/Yes");
    EXPECT_TRUE(IsShown("GuildJoin/Blocker"));
    // Escape breaks off the confirmed run. The 3 seconds that follow outlast it, so a run that was
    // merely hidden would send its join here, although the panel now shows another guild.
    PressKey(Key::Escape);
    Rest();
    Choose("Invitation/Accept");  // another guild, while the run would still last
    StepSeconds(3);
    Settle();
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/guild/join")));

    Answer("logged/guild/join", R"({"ysmg": "Not today."})");
    Choose("GuildJoin/Join");
    StepSeconds(3);
    Rest();
    // The join carries the invitation it was opened from. After the refusal the runner must be
    // back at the start, so that the next tap can begin a new run.
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr(R"("guild_id":50)"), HasSubstr("invitation_id"))));
    EXPECT_EQ(TextOf("Alert"), "Not today.");
    EXPECT_EQ(Find("Runner")->LocalPosition(), Find("GuildJoin/Start")->LocalPosition());
    Answer("logged/guild/join", "");
    TapWhenShown("GuildJoin/Join");
    ExpectRestartInto("Amber Lanterns");
}

TEST_F(FindingGuildsTest, InvitationsLightTheBadgeUntilTheSearchHasShownThem) {
    GoHome();
    EXPECT_TRUE(IsShown("GuildButton/InvitationBadge/Dot"));
    OpenSearch();
    EXPECT_FALSE(IsShown("GuildButton/InvitationBadge/Dot"));
    Choose("Invitation/Reject");
    EXPECT_THAT(TextsOf("Invitations", "Name"), ElementsAre("Order of the Thorn"));
    SearchFor("thorn");
    Choose("Guilds/GuildSlot/Name");
    EXPECT_TRUE(IsShown("GuildPreview/Invited"));
    Picture("invited");
    Choose("GuildPreview/Close");

    // Without the message, and on a row that goes on to show another guild.
    Fill(R"({"static_gamesettings": {"application_message_enabled": false}})");
    Choose("GuildSlot/Apply");
    EXPECT_FALSE(IsShown("GuildSlot/Apply"));
    // The row that has just hidden Apply for one guild now shows guild 40, so the hidden button
    // must not be carried over.
    Fill(R"({"guild_search_ids": [40]})");
    EXPECT_TRUE(IsShown("GuildSlot/Apply"));
    Choose("GuildSearch/Close");

    Fill(R"({"new_invitation": {"invitation_id": 2}})");
    EXPECT_TRUE(IsShown("GuildButton/InvitationBadge/Dot"));
}

TEST_F(FindingGuildsTest, AMasterCountsAndAnswersApplications) {
    GoHome();
    // An application in the data is not enough for a badge; the player must also have a role that
    // can answer it. Founding a guild below gives that role.
    Fill(R"({"guild_applications": {"99": {"p": 701}}})");
    EXPECT_FALSE(IsShown("GuildButton/ApplicationBadge/New")) << "for a plain member";
    Gameplay().GuildActions.CreateGuild("Larks", "", {}, 0, false);
    ExpectRestartInto("Larks");
    // Three rounds of time bring three applications, which the badge then counts. The server has
    // to catch up after each advance, and the client needs the rest to receive the news.
    for (int count = 0; count < 3; ++count) {
        _clock->Advance(30);
        _server.CatchUp();
        Rest();
    }
    ASSERT_TRUE(WaitUntil([&] { return TextOf("GuildButton/ApplicationBadge/New") == "3"; }));
    LocalData().SeenGuildMasterTips.Set(true);
    Choose("BottomMenu/GuildButton");
    Choose("Guild/Manage");
    Picture("badges");
    Fill(R"({"guild_applications": {"98": {"p": 701}}})");  // a deputy has answered it
    Choose("Guild/Applications");
    EXPECT_FALSE(IsShown("GuildButton/ApplicationBadge/New"));
    Picture("applications");
    // Read before Accept, because the row goes away with the answer. The three answers that follow
    // empty the list, and only this name may join the founder among the members.
    const std::string newest = TextOf("Application/Name");
    Choose("Application/Accept");
    Choose("Application/Reject");
    Choose("Application/Reject");
    EXPECT_TRUE(IsShown("GuildApplications/Nobody"));
    Picture("no-applications");
    Choose("GuildApplications/Close");
    EXPECT_THAT(TextsOf("Guild/GuildMemberList", "Name"),
                UnorderedElementsAre(EndsWith(newest), EndsWith("Player1001")));
}

}  // namespace
}  // namespace Velmora
