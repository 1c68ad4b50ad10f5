#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattleLineSlot.h"
#include "client/battle/preview/BattlePreviewPanel.h"
#include "client/battle/results/BattleRewardsPanel.h"
#include "engine/text/Label.h"
#include "tests/client/battle/LineTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

struct PreviewTest : LineTest {
    using LineTest::LineTest;

    void Open(BattlePreviewPanel::Config config) {
        PanelsManager::Show(PanelType::BattlePreview, config);
        ASSERT_TRUE(StepUntilShown("BattlePreview"));
        Settle();
        StepSeconds(0.5);
    }

    Engine::Ref<SceneObject> Line(int index) {
        for (const char* group : {"ThreePoints", "TwoPoints", "OnePoint"})
            for (const auto& line : Find(group)->Children())
                if (line->Get<BattleLineSlot>()->LineIndex == index) return line.get();
        return nullptr;
    }
    bool Shows(int line, std::string_view part) { return Line(line)->Find(part)->IsActiveInHierarchy(); }
    std::string Text(int line, std::string_view part) { return Line(line)->Find(part)->Get<Label>()->Text(); }
    int MarkerOf(int line) { return Find(fmt::format("Marker{}", line))->Get<MultiSwitch>()->State(); }
    bool IsInView(int line) { return Find("Lines")->WorldBounds().Contains(Line(line)->WorldPosition()); }
    std::int64_t Now() { return GameServices::GetCurrentTimestamp(); }

    // Battle 7, in which the player's guild is the second. Its lines take 10 s; the player owns line 0, with 60 against
    // 120.
    void AddBattle(int startsIn) {
        Answer("logged/battle/getbattle");
        std::string lines = fmt::format(R"("0": [{{"id": {}, "nm": "Me", "tm": 2, "ow": 1, "sc": 60}},
                                                 {{"id": 102, "nm": "Guest", "tm": 2, "ow": 0, "sc": 0}},
                                                 {{"id": 201, "nm": "Best", "tm": 1, "ow": 1, "sc": 120}}])",
                                        Data().Player.Id.Value);
        for (int line = 1; line < 10; ++line) lines += fmt::format(R"(, "{}": [])", line);
        Fill(fmt::format(
            R"({{"battle_log": {{"7": {{"guild1": 20, "guild2": 10, "r1": 2, "r2": 5, "sday": 3, "livets": {},
                              "linescnt": 10, "linesec": 10, "fighters": {{{}}}}}}}}})",
            Now() + startsIn, lines));
    }

    void Leap(int seconds) {
        Settle();
        _clock->Advance(seconds);
        StepSeconds(1.1);
    }
};

struct ProductPreviewTest : PreviewTest, WithParamInterface<const char*> {
    ProductPreviewTest() : PreviewTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductPreviewTest, Values("velmora", "kestrow"));

TEST_P(ProductPreviewTest, FromTheHomeScreenToAttackPointsOnTheOwnLineAndToTheReward) {
    GoHome();
    Settle();
    EXPECT_EQ(IsShown("Main/Ranking/Place"), _product == "kestrow");
    TakeTasks();
    Fill(R"({"battle_log": {"101": {"r1": 1}}})");
    StepFrames(2);
    Settle();
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getleague"))) << "for a score";
    TapWhenShown("Battles/Fight");
    ASSERT_TRUE(StepUntilShown("BattlePreview/OwnLine"));
    Settle();
    StepSeconds(1);
    Fill(R"({"battle_log": {"101": {"fighters": {"8": [{"id": 102, "nm": "Mate", "tm": 1, "ow": 1, "sc": 340},
                                                       {"id": 402, "nm": "Foe", "tm": 2, "ow": 1, "sc": 125}]}}}})");
    StepSeconds(0.4);
    EXPECT_EQ(TextOf("BattlePreview/Allies/Gain").front(), '+');
    TakePicture(_product + "-preview-scorers");
    TakePictures(_product + "-preview");

    Tap("BattlePreview/OwnLine");
    TapWhenShown("AttackPoints/Open");
    Fill(fmt::format(R"({{"gifts": {{"90": {{"layout": 1, "ts": {}, "expts": {}, "type": 1, "cnt": 5, "type2": 6,
                                             "cnt2": 777}}}}}})",
                     Now(), Now() + 60));
    EXPECT_EQ(TextOf("AttackPoints/Gifts/Amount"), "+777");
    EXPECT_FALSE(IsShown("Multiplier/Tooltip")) << "it would stick out behind the list";
    TakePictures(_product + "-attack-points");
    PressKey(Key::Escape);
    Step();
    EXPECT_FALSE(IsShown("AttackPoints/Choice"));
    Tap("AttackPoints/Open");
    TakeRequests();
    Tap("AttackPoints/SeasonPass/Entry");
    Settle();
    StepSeconds(1);
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/player/collectseasonpass {"no_normal":1,"no_premium":0})"));
    EXPECT_EQ(Data().BattleLog.GetBattle(101)->Actions().GetLineScore(10, 9).Team1, 200);
    EXPECT_TRUE(IsShown("AttackPoints/SeasonPass/Lock"));
    EXPECT_EQ(Find("AttackPoints/SeasonPass/Rows")->Children().size(), 1u);

    // The last line's end is that of the battle.
    _clock->Advance(601);
    _server.CatchUp();
    ASSERT_TRUE(StepUntilShown("LineOutcome/Reward"));
    Settle();
    StepSeconds(6);
    EXPECT_EQ(TextOf("LineOutcome/Winner"), Data().Guilds.GetGuild(10)->Name.Value);
    TakePictures(_product + "-battle-won");
    Tap("LineOutcome/Reward");
    ASSERT_TRUE(StepUntilShown("BattleSummary/Champion"));
    EXPECT_EQ(TextOf("BattleSummary/Champion/Name"), Data().Player.Name.Value);
    EXPECT_FALSE(IsShown("BattleSummary/Tank"));
    EXPECT_EQ(TextOf("Totals/Xp"), "+120");  // for taking part, winning, and the best score on the line and of all
    TakePictures(_product + "-summary");

    Tap("BattleSummary/Claim");
    ASSERT_TRUE(StepUntil([&] { return !IsShown("BattleSummary") && !IsShown("LineOutcome/Reward"); }));
    EXPECT_TRUE(StepUntil([&] { return TextOf("TopMenu/Xp/Amount") == "20/350"; }));
    StepSeconds(2);
    Tap("LevelUp/Collect");
    ASSERT_TRUE(StepUntil([&] { return !IsShown("LevelUp"); }));
    StepSeconds(4);
    TakePictures(_product + "-battle-collected");
    Tap("LineOutcome/GoHome");
    EXPECT_TRUE(StepUntilShown("Main/Battles"));
}

TEST_F(PreviewTest, GroupsLinesByTheirWorthAndScrollsToTheOwnOneOnce) {
    GoHome();
    Fill(R"({"setup": {"linepoints": [1, 3, 2, 2, 4, 0, 3, 1, 1, 1]}})");
    AddBattle(-5);
    const LinesByWorth groups = GroupLines(LinesOrderOf(Data().BattleLog.GetBattle(7).get()), Data().Setup);
    EXPECT_THAT(groups.Three, ElementsAre(6, 1));
    EXPECT_THAT(groups.Two, ElementsAre(3, 2));
    EXPECT_THAT(groups.Others, ElementsAre(9, 8, 7, 5, 4, 0));

    Open({.BattleId = 7});
    EXPECT_TRUE(IsInView(0));
    EXPECT_FALSE(IsShown("BottomArrow") || IsShown("TopArrow"));
    for (int pull = 0; pull < 2; ++pull) Drag({0, 80}, {0, -400});
    StepSeconds(3);
    EXPECT_TRUE(IsShown("BottomArrow"));
    TakePicture("preview-arrow");

    TakeTasks();
    Tap("BattlePreview/Back");
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    Open({.BattleId = 7});
    EXPECT_FALSE(IsInView(0));
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/delobserver")));
}

TEST_F(PreviewTest, OfMoreThanTwoOwnersThePlayerIsAlwaysInSight) {
    GoHome();
    AddBattle(-5);
    Fill(R"({"battle_log": {"7": {"fighters": {"0": [{"id": 103, "nm": "Second", "tm": 2, "ow": 1, "sc": 90},
                                                     {"id": 104, "nm": "First", "tm": 2, "ow": 1, "sc": 99}]}}}})");
    Open({.BattleId = 7});
    const auto nameOf = [this](std::string_view hero) {
        return Line(0)->Find(hero)->Find("HeroName")->Get<Label>()->Text();
    };
    EXPECT_EQ(nameOf("Hero1Team1") + nameOf("Hero2Team1"), "FirstMe");
    EXPECT_EQ(Text(0, "More1"), "+2");
}

TEST_F(PreviewTest, FollowsTheClockFromBeforeTheStartToAfterTheEndWithoutNews) {
    GoHome();
    AddBattle(4);
    Open({.BattleId = 7});
    EXPECT_TRUE(IsShown("BattlePreview/Hours"));
    TakePicture("preview-coming");
    EXPECT_FALSE(Shows(0, "Clock") || Shows(0, "Fight"));
    EXPECT_EQ(MarkerOf(0), 3);
    EXPECT_EQ(TextOf("Champion/Best"), "121");
    EXPECT_FLOAT_EQ(Find("Champion/Progress")->Get<ProgressBar>()->Value(), 60.f / 121);
    EXPECT_EQ(Text(0, "More1") + Text(0, "More2") + Text(0, "Number"), "+1I");
    EXPECT_FLOAT_EQ(Line(0)->Find("Share")->Get<ProgressBar>()->Value(), 1.f / 3);
    EXPECT_FLOAT_EQ(Line(1)->Find("Share")->Get<ProgressBar>()->Value(), 0.5);

    StepSeconds(6.5);
    EXPECT_TRUE(IsShown("Header/Begun") && Shows(0, "Clock"));
    TakePictures("preview-begun");
    EXPECT_TRUE(Shows(0, "Fight") && Shows(9, "Fight")) << "all lines are open from the start";
    EXPECT_EQ(TextOf("BattlePreview/Header/Score1"), "5");
    EXPECT_EQ(MarkerOf(0), 0);
    StepSeconds(4);
    EXPECT_TRUE(Shows(0, "NearEnd"));
    StepSeconds(5);
    EXPECT_TRUE(Shows(0, "Lost") && Shows(1, "Clock") && !Shows(0, "Fight"));

    Leap(90);
    EXPECT_TRUE(Shows(1, "Draw") && Shows(9, "Draw"));
    EXPECT_TRUE(IsShown("ChampionAndTank/Victory"));
    EXPECT_FALSE(IsShown("ChampionAndTank/Tank"));
    EXPECT_EQ(TextOf("Champion/Holder/Name") + TextOf("Champion/Best"), "Best120");
}

TEST_F(PreviewTest, AChampionOfNoKnownGuildIsAskedFor) {
    GoHome();
    AddBattle(-200);
    Fill(R"({"battle_log": {"7": {"fighters": {"3": [{"id": 501, "nm": "Stranger", "tm": 1, "ow": 1, "sc": 900},
                                                     {"id": 103, "nm": "Mate", "tm": 2, "ow": 1, "shc": 4}],
                                               "9": [{"id": 104, "nm": "Winner", "tm": 2, "ow": 1, "sc": 5}]}}}})");
    Answer("logged/player/getprofile", R"({"pinfo": {"501": {"guild": 50, "skin": [0, 0, 0, 0, 0, 0, 0]}}})");
    LocalData().ScrolledToLines.push_back(7);
    Open({.BattleId = 7});
    EXPECT_TRUE(Data().Guilds.GetGuild(50));
    EXPECT_EQ(Find("Champion/Best")->Get<MultiSwitch>()->State(), 2);
    EXPECT_EQ(Find("Tank/Best")->Get<MultiSwitch>()->State(), 1);
    TakePictures("preview-ended");

    Fill(R"({"battle_log": {"7": {"fighters": {"3": [{"id": 502, "nm": "Nobody", "tm": 1, "ow": 1, "sc": 950}]}}}})");
    Answer("logged/player/getprofile", R"({"ysmg": "Nobody knows him."})");
    TakeTasks();
    for (int score : {960, 970, 980}) {
        Fill(fmt::format(R"({{"battle_log": {{"7": {{"fighters": {{"3": [{{"id": 502, "sc": {}}}]}}}}}}}})", score));
        StepFrames(2);
        Settle();
    }
    EXPECT_THAT(TakeTasks(), Contains("logged/player/getprofile").Times(1)) << "for their look and their guild";
}

TEST_F(PreviewTest, ABattleOfOtherGuildsFillsWhenItComesAndIsObservedUntilTheClose) {
    GoHome();
    Answer("logged/battle/getbattle", R"({"ysmg": "Later"})");
    Open({.BattleId = 102, .AddObserver = true, .IsPreview = true});
    EXPECT_TRUE(IsShown("BattlePreview/Cover") && IsShown("Panels/Main"));
    EXPECT_EQ(TextOf("BattlePreview/Counter") + TextOf("BattlePreview/Header/Score1"), "Day 0 of 0");
    TakePicture("preview-loading");

    Answer("logged/battle/getbattle", "");
    TakeRequests();
    PanelsManager::GetShowedPanel<BattlePreviewPanel>(PanelType::BattlePreview)->RequestRefreshedData();
    ASSERT_TRUE(StepUntil([&] { return !IsShown("BattlePreview/Cover"); }));
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("add_observer":1)")));
    EXPECT_FALSE(IsShown("ChampionAndTank") || IsShown("BattlePreview/OwnLine") || IsShown("BattlePreview/Fight"));
    TakePictures("preview-foreign");

    Tap("BattlePreview/Back");
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/delobserver").Times(1));
}

TEST_F(PreviewTest, ABattleOfOtherGuildsIsObservedWhileOneOfItsScreensIsOn) {
    GoHome();
    const auto tasksAfter = [this](auto goes) {
        TakeRequests();
        goes();
        StepSeconds(1);
        Settle();
        return TakeRequests();
    };
    const auto observes = Contains(HasSubstr(R"("add_observer":1)"));
    const auto stops = Contains(R"(logged/battle/delobserver {"battle_id":102})");
    EXPECT_THAT(tasksAfter([this] { Open({.BattleId = 102, .AddObserver = true}); }), observes);
    EXPECT_THAT(tasksAfter([this] { OpenLine(3, 102); }), Not(stops));
    EXPECT_THAT(tasksAfter([this] { Tap("BottomMenu/HeroTab"); }), stops);
    EXPECT_THAT(tasksAfter([] { PanelsManager::GetShowedPanel(PanelType::Hero)->Close(); }), observes);
    EXPECT_THAT(tasksAfter([this] { Tap("LineHeader/Back"); }), Not(stops));
    EXPECT_THAT(tasksAfter([this] { Tap("BottomMenu/Home"); }), stops);
}

TEST_F(PreviewTest, AttackPointsAreOfferedOnlyOnTheLineThatTheyGoTo) {
    GoHome();
    const struct {
        int Line, Battle;
        bool IsOffered;
    } cases[] = {{8, 101, false}, {9, 101, true}, {9, 103, false}};
    for (const auto& c : cases) {
        OpenLine(c.Line, c.Battle);
        EXPECT_EQ(IsShown("AttackPoints/Open"), c.IsOffered) << c.Line << " of " << c.Battle;
        if (c.IsOffered) {
            Tap("AttackPoints/Open");
            PanelsManager::GetShowedPanel(PanelType::Battle)->RequestRefreshedData();
            EXPECT_TRUE(IsShown("AttackPoints/Choice"));
        }
        Tap("BottomMenu/Home");
        ASSERT_TRUE(StepUntilShown("Panels/Main"));
    }
}

TEST_F(PreviewTest, TheListOfAttackPointsDoesNotOpenAgainByItself) {
    GoHome();
    OpenLine();
    Tap("AttackPoints/Open");
    Fill(R"({"player": {"spass": {"tkn_n": 1, "tkn_p": 1}}})");
    Tap("AttackPoints/Gifts/Entry");
    Settle();
    ASSERT_FALSE(IsShown("AttackPoints/Open")) << "nothing is left";
    Fill(fmt::format(R"({{"gifts": {{"90": {{"layout": 1, "ts": {}, "expts": {}, "type": 6, "cnt": 150}}}}}})", Now(),
                     Now() + 60));
    EXPECT_TRUE(IsShown("AttackPoints/Open"));
    EXPECT_FALSE(IsShown("AttackPoints/Choice"));
}

TEST_F(PreviewTest, ResultsAreSeenFromTheGuildOfThatTimeAndOnlyTheRewardsScreenClosesUpEmptyRows) {
    GoHome();
    Gameplay().PlayerActions.GetPlayerProfile(201);
    Gameplay().PlayerActions.GetPlayerProfile(301);
    Fill(fmt::format(
        R"({{"gifts": {{"50": {{"layout": 16, "ts": 1, "expts": {}, "g1": 20, "g2": 30, "r1": 9, "r2": 4, "pg": 30,
        "type": 2, "cnt": 0, "type2": 1, "cnt2": 50, "type3": 10, "cnt3": 8, "own_sc": 310, "own_shc": 2,
        "champion_id": 201, "champion_guild_id": 20, "champion_sc": 12400, "tank_id": 301, "tank_guild_id": 30, "tank_sc": 7,
        "details": {{"Battle": {{"xp": 0}}, "WinBattle": {{"en": 5, "spass": 3}}, "Tank": {{"xp": 50, "en": 1, "spass": 5}}}}}}}}}})",
        Now() + 600));
    Settle();
    const auto rewards = Data().Gifts.Get(50)->Details.GetAll();
    EXPECT_EQ(TextOf("Main/Results/Score1"), "4");
    TapWhenShown("Main/Results/Claim");
    ASSERT_TRUE(StepUntilShown("BattleSummary/NoVictory"));
    EXPECT_EQ(TextOf("BattleSummary/Title"), "First round");
    EXPECT_EQ(TextOf("BattleSummary/Score1"), "4");
    EXPECT_EQ(Find("BattleSummary/Champion")->Get<MultiSwitch>()->State(), 0);
    EXPECT_EQ(Find("BattleSummary/Tank")->Get<MultiSwitch>()->State(), 1);
    EXPECT_EQ(Find("Details/Rows")->Children().size(), 6u);
    EXPECT_FALSE(IsShown("Totals/Energy"));
    EXPECT_EQ(TextOf("Totals/Xp") + TextOf("Totals/SeasonPoints"), "+50+8");
    TakePictures("summary-tournament");
    Tap("BattleSummary/Help");
    TakePictures("summary-help");
    Tap("TooltipCloser");
    EXPECT_FALSE(IsShown("BattleSummary/Tooltip"));

    Tap("BattleSummary/Claim");  // the server has never heard of it
    Settle();
    StepSeconds(0.5);
    ASSERT_TRUE(IsShown("BattleSummary"));
    Tap("BattleSummary/Claim");  // and now the client knows that the gift is gone
    StepFrames(2);
    EXPECT_EQ(TextOf("Alert"), "This reward is gone.");
    EXPECT_TRUE(StepUntil([&] { return !IsShown("BattleSummary"); }));
    StepSeconds(5);

    int closings = 0;
    PanelsManager::Show(PanelType::BattleRewards,
                        BattleRewardsPanel::Config{Late([&] { ++closings; }), 20, 30, 9, 4, rewards});
    ASSERT_TRUE(StepUntilShown("BattleRewards/Row2"));
    EXPECT_FALSE(IsShown("BattleRewards/Row3"));
    EXPECT_EQ(TextOf("Row1/Name") + TextOf("Row1/Number"), "Battle won5");
    TakePictures("battle-rewards");
    Tap("BattleRewards/Collect");
    EXPECT_TRUE(StepUntil([&] { return !IsShown("BattleRewards"); }));
    EXPECT_EQ(closings, 1);
}

}  // namespace
}  // namespace Velmora
