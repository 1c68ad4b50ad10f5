#include "client/battle/boss/BossEventPanel.h"
#include "client/battle/boss/BossEventRewardPanel.h"
#include "client/battle/boss/BossEventRules.h"
#include "client/battle/roll/PlayButton.h"
#include "client/shell/DateText.h"
#include "client/shell/widgets/PanelButtons.h"
#include "engine/canvas/Image.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "tests/support/client/RoadTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

TEST(BossEventRulesTest, ThePreviewShowsFourPlacesAroundThePlayerAndNoneBeforeTheFirst) {
    // By the number of fighters: first for a player who is absent, then for one at each place.
    const std::vector<int> starts[] = {{0, 0},          {0, 0, 0},          {0, 0, 0, 0},
                                       {0, 0, 0, 0, 0}, {0, 0, 0, 1, 1, 1}, {0, 0, 0, 1, 2, 2, 2}};
    for (int count = 1; count <= 6; ++count)
        for (int own = -1; own < count; ++own)
            EXPECT_EQ(PreviewWindowStart(own, count), starts[count - 1][own + 1]) << own << " of " << count;

    EXPECT_FLOAT_EQ(PreviewShare(60, 0, 100), 0.6f);
    EXPECT_EQ(PreviewShare(0, 0, 0), 0);
    EXPECT_EQ(PreviewShare(50, 50, 50), 0);
}

// The world's own people don't score, so every change is the test's. Event 1 runs, event 2 has ended.
class BossEventTest : public RoadTest {
protected:
    explicit BossEventTest(std::string product = "velmora", std::int64_t scoreSeconds = 1'000'000)
        : RoadTest(std::move(product), World(scoreSeconds)) {}

    static Server::WorldSettings World(std::int64_t scoreSeconds) {
        Server::WorldSettings world = Server::WithEvents();
        world.ScoreSeconds = scoreSeconds;
        return world;
    }

    void TearDown() override {
        EXPECT_THAT(Problems(), Each(HasSubstr("cannot download avatar")));
        RoadTest::TearDown();
    }

    std::int64_t Running() { return Data().BattleLog.GetCurrentBossEvent(Now()).value(); }
    std::int64_t Ended() { return Data().BattleLog.GetFinishedBossEvents(Now() + 1).at(0)->Id; }

    void Open(std::int64_t battleId) {
        if (!IsShown("Panels/Main")) TapWhenShown("BottomMenu/Home");
        StepSeconds(0.5);
        LocalData().BattleUtilsEnabled.Set(true);
        PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = battleId});
        ASSERT_TRUE(StepUntilShown("BossEvent/Battlefield"));
        ASSERT_TRUE(WaitUntil([this] { return !IsShown("Battlefield/Cover"); }));
        StepSeconds(0.5);
        Settle();
    }

    void Throw(const std::string& symbol) {
        Tap("RollArea/ForcedMove");
        Step();
        Tap("ForcedMove/Options/" + symbol);
        Tap("RollArea/Roll");
        Settle();
    }
    [[nodiscard]] bool AwaitFree() {
        return StepUntil([this] { return Find("RollArea/Roll")->Get<PlayButton>()->IsFree(); });
    }

    void Score(std::int64_t fighter, int score) {
        Fill(fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"0": [{{"id": {}, "sc": {}}}]}}}}}}}})", Running(),
                         fighter, score));
        StepFrames(2);
    }

    std::ptrdiff_t Downloads(const std::string& name) {
        return std::ranges::count_if(_server.AssetRequests(),
                                     [&](const std::string& file) { return file.find(name) != file.npos; });
    }
};

TEST_F(BossEventTest, ThePlaceMovesOnlyWhenTheOwnScoreHasFlownIn) {
    GoHome();
    EXPECT_TRUE(Root().GetBelow<BossEventPanel>());  // made behind the loading screen
    Open(Running());
    EXPECT_EQ(TextOf("ToRanking/OwnPlace"), "9");
    const float bossX = Find("BossPlace")->WorldPosition().X;
    Find("Battlefield/Pan")->Get<ScrollRectSnap>()->Snap(0, /*instant=*/true);
    StepSeconds(0.2);
    EXPECT_GT(Find("BossPlace")->WorldPosition().X, bossX + 100);
    EXPECT_NE(Find("Dices/Light")->WorldRotation(), 0) << "it turns as the view moves";
    Throw("Attack");
    TakeLog();
    Score(102, 10);
    EXPECT_TRUE(StepUntil([this] { return testing::Value(Log(), Contains(HasSubstr("attack performed by 102"))); }, 1));
    EXPECT_EQ(TextOf("ToRanking/OwnPlace"), "9");

    ASSERT_TRUE(StepUntilShown("Streak/Burning"));  // with the result, whose score is in flight
    Score(103, 20);
    EXPECT_EQ(TextOf("ToRanking/OwnPlace"), "9");
    StepSeconds(1);
    EXPECT_EQ(TextOf("ToRanking/OwnPlace"), "1");
    EXPECT_EQ(TextOf("Streak/Count"), "1/20");
    EXPECT_NEAR(Find("BossPlace")->WorldPosition().X, bossX, 1);  // the roll has turned the page back
}

TEST_F(BossEventTest, WhoeverComesBackWhileTheDiceRollSeesTheirScore) {
    GoHome();
    Open(Running());
    Throw("Attack");
    _application->SetPaused(true);
    Step();
    _application->SetPaused(false);
    Settle();
    StepSeconds(2);
    EXPECT_EQ(TextOf("ToRanking/OwnPlace"), "1");
}

TEST_F(BossEventTest, ThePlayerHasAPlateHoweverManyAreAhead) {
    GoHome();
    Open(Running());
    for (int stranger = 901; stranger <= 904; ++stranger) Score(stranger, 50);
    ASSERT_TRUE(IsShown("Plates/Plate8"));
    EXPECT_EQ(TextOf("Plates/Plate8/Name"), Data().Player.Name.Value);
    EXPECT_EQ(TextOf("Plates/Plate8/Place"), "13");
}

TEST_F(BossEventTest, ItsHelpHasATextFromTheFirstFrame) {
    GoHome();
    StepSeconds(0.5);
    PanelsManager::Show(PanelType::BossEvent, BossEventPanel::Config{.BossEventId = Running()});
    ASSERT_TRUE(StepUntil([this] { return IsShown("BossEvent/Help"); }));
    Find("BossEvent/Help")->Get<Qmark>()->OnClick();
    ASSERT_TRUE(StepUntilShown("QmarkPanel"));
    EXPECT_NE(TextOf("QmarkPanel/Help"), "");
}

TEST_F(BossEventTest, BeforeItsStartItSaysWhenItBegins) {
    GoHome();
    const std::int64_t event = Running();
    Open(event);
    EXPECT_FALSE(IsShown("BossEvent/LineStart/Time"));
    Fill(fmt::format(R"({{"battle_log": {{"{}": {{"livets": {}}}}}}})", event, Now() + 60));
    StepFrames(2);
    EXPECT_TRUE(IsShown("BossEvent/LineStart/Time"));
    EXPECT_FALSE(IsShown("BossEvent/Over") || IsShown("RollArea"));
    TakePictures("boss-start");
    PassTime(60);
    StepSeconds(1.5);
    EXPECT_FALSE(IsShown("BossEvent/LineStart/Time"));
    EXPECT_TRUE(IsShown("RollArea"));
}

TEST_F(BossEventTest, TheBonusFollowsStreakAndSkirmishAndTheEndTakesTheRollAway) {
    GoHome();
    Open(Running());
    const auto after = [this](int seconds) {
        PassTime(seconds);
        StepSeconds(1.5);
        return IsShown("AttackBonus/Percent") ? TextOf("AttackBonus/Percent") : "";
    };
    EXPECT_EQ(after(300), "");
    Throw("Shield");
    Fill(fmt::format(R"({{"boss_event_streak": {{"{}": {{"multiplier": 5, "expts": {}}}}}}})", Running(), Now() + 600));
    ASSERT_TRUE(AwaitFree());
    EXPECT_EQ(after(1), "+5%");
    EXPECT_EQ(after(300), "+55%");
    EXPECT_EQ(after(300), "+50%");
    EXPECT_FALSE(IsShown("Streak/Burning"));

    std::vector<std::int64_t> scores;
    Listen<ScoreUpdatedEventData>([&](const ScoreUpdatedEventData& score) { scores.push_back(score.Score1); });
    Throw("Attack");
    EXPECT_THAT(scores, IsEmpty());
    after(1500);
    EXPECT_THAT(scores, SizeIs(2)) << "the last hit is shown, and then the end";
    EXPECT_TRUE(IsShown("BossEvent/Over") && !IsShown("RollArea"));
}

TEST_F(BossEventTest, ARankingLeadsBackToItsEventOnlyWhileThatLasts) {
    GoHome();
    const auto openRanking = [this](std::int64_t event, std::string_view button) {
        Open(event);
        Tap(button);
        ASSERT_TRUE(StepUntilShown("BossEventRanking/Fighters"));
        StepSeconds(0.5);
    };
    openRanking(Ended(), "BossEvent/Result");
    EXPECT_FALSE(IsShown("BossEventRanking/ToFight"));
    TakePictures("ranking-ended");
    openRanking(Running(), "BossEvent/ToRanking");
    EXPECT_TRUE(IsShown("BossEventRanking/ToFight"));
    PassTime(2400);
    StepSeconds(1.5);
    EXPECT_FALSE(IsShown("BossEventRanking/ToFight"));
}

TEST_F(BossEventTest, AReusedRowOfTheRankingDropsTheFormerGuildsBanner) {
    GoHome();
    Open(Running());
    Tap("BossEvent/ToRanking");
    ASSERT_TRUE(StepUntilShown("Fighters/Banner"));
    Settle();
    const auto banner = Find("Fighters/Banner")->Get<Image>();
    const Sprite former = banner->GetSprite();
    Score(901, 1000);  // a stranger, who is first now
    EXPECT_NE(banner->GetSprite(), former);
}

TEST_F(BossEventTest, OnlyWhatDiffersIsLoadedAndMissingFilesKeepNobodyFromRolling) {
    GoHome();
    Open(Running());
    const auto boss = Find("BossPlace/Trunk");
    Open(Running());
    EXPECT_EQ(Downloads("ember_giant_lair"), 1);

    const auto lair = Data().StaticBossEvents.Get(2)->LocationAssetId.Value;
    const auto giant = Data().StaticBossEvents.Get(1)->BossAssetId.Value;
    const auto ground = Data().StaticBossEvents.Get(2)->CritBackgroundAssetId.Value;
    Fill(fmt::format(R"({{"static_bossevents": [{{"id": 1, "l": {}, "i4": {}, "i5": 999999}}]}})", lair, giant));
    Open(Running());
    EXPECT_EQ(Downloads("frost_yeti_lair"), 1);
    EXPECT_TRUE(boss && Find("BossPlace/Trunk") == boss);
    Throw("Crit");
    TapWhenShown("BossEventCritAttack/Low");
    TapWhenShown("BossEventCritAttack/Collect");
    ASSERT_TRUE(AwaitFree());
    EXPECT_THAT(Problems(), Each(AnyOf(HasSubstr("999999"), HasSubstr("avatar"))));

    Control("assets off");
    Fill(fmt::format(R"({{"static_bossevents": [{{"id": 1, "l": {}, "i4": {}, "i5": {}}}]}})", lair, giant, ground));
    Open(Running());
    EXPECT_GT(Downloads("frost_yeti_ground"), 1);  // every try has failed, and the cover is gone
    Control("assets on");

    Open(Ended());
    TakePictures("boss-ended");

    Fill(R"({"static_bossevents": [{"id": 1, "l": 0, "i4": 0, "i5": 0}]})");
    Open(Running());
    EXPECT_FALSE(IsShown("Battlefield/Trunk"));
    Throw("Attack");
    ASSERT_TRUE(AwaitFree());
    StepSeconds(1);
    EXPECT_THAT(Problems(), Contains(HasSubstr("loaded location is null")));

    Throw("Crit");  // there is nobody to strike, and no other way out of the popup
    TapWhenShown("BossEventCritAttack/CollectAtOnce");
    EXPECT_TRUE(AwaitFree());
    Problems();
}

TEST_F(BossEventTest, AConnectionThatDropsInMidRollLeavesTheButtonFree) {
    GoHome();
    Open(Running());
    Control("silence on");
    Tap("RollArea/Roll");
    ASSERT_TRUE(StepUntil([this] { return !IsAnythingUnderWay(); }));
    Control("silence off");
    Control("drop");
    Settle();
    ASSERT_TRUE(AwaitFree());
    ASSERT_TRUE(StepUntil([this] { return !IsShown("ReloadCover"); }));
    Throw("Attack");
    EXPECT_TRUE(StepUntil([this] { return TextOf("ToRanking/OwnPlace") == "1"; }));
}

TEST_F(BossEventTest, WhoseEventTheServerHasForgottenIsLedHome) {
    GoHome();
    Open(Ended());
    _clock->Advance(2 * 2400);
    Control("drop");
    EXPECT_TRUE(StepUntil([this] { return IsShown("Panels/Main") && !IsShown("Panels/BossEvent"); }));
}

TEST_F(BossEventTest, ADateIsTodayTomorrowOrADayOfItsMonth) {
    GoHome();
    constexpr std::int64_t Day = 24 * 3600, Noon = 1'714'737'600;  // of 3 May 2024, in UTC
    const std::int64_t noon = Noon - (TimeUtils::TimestampToDateTime(Noon).time_since_epoch().count() - Noon);
    EXPECT_EQ(TimeAndDayText(noon, noon - 3600), "12:00 today");
    EXPECT_EQ(TimeAndDayText(noon, noon - Day / 2 - 1), "12:00 tomorrow");
    SetLanguage("de");
    EXPECT_EQ(TimeAndDayText(noon, noon + Day), "03. Mai, 12:00");
}

using NoBossEventTest = ShellTest;

TEST_F(NoBossEventTest, NeitherItsScreenIsMadeNorAnEntryShown) {
    GoHome();
    EXPECT_FALSE(Root().GetBelow<BossEventPanel>() || IsShown("Main/BossIcon") || IsShown("Main/BossEventSlot"));
}

struct ProductBossEventTest : BossEventTest, WithParamInterface<const char*> {
    ProductBossEventTest() : BossEventTest(GetParam(), 20) {}

    void Picture(const std::string& name) {
        Settle();
        StepSeconds(1);
        TakePictures(_product + name);
    }
};

TEST_P(ProductBossEventTest, TheRoadLeadsFromTheIconToTheReward) {
    GoHome();
    Find("Toasts")->SetActive(false);  // they would stand in the pictures
    PassTime(400);
    TakeStates();
    Picture("-bosshome");
    ScrollTo("Main/FinishedBossEvents");
    Picture("-bosscards");
    ScrollTo("Main/BossIcon");
    for (const RoadStep& step : BossEvent()) {
        ASSERT_TRUE(Play({step}));
        if (step.Name == "roll Attack") {
            ASSERT_TRUE(AwaitFree());
            LocalData().BattleUtilsEnabled.Set(false);
            Picture("-boss");
        } else if (step.Name == "roll Crit") {
            ASSERT_TRUE(StepUntilShown("BossEventCritAttack/Trunk"));
            Picture("-bosscrit");
            Tap("BossEventCritAttack/Middle");
            ASSERT_TRUE(StepUntilShown("BossEventCritAttack/Collect"));
            Picture("-bosscrit-result");
        } else if (step.Name == "the boss event's ranking") {
            StepSeconds(0.5);
            const auto& rows = Find("BossEventRanking/Fighters")->Children();
            const auto isOpen = [&](int row) { return rows.at(row)->Find("Tooltip")->IsActive(); };
            for (const int row : {3, 1}) Tap(*rows.at(row)->Find("Chest"));
            Score(102, 5);
            EXPECT_TRUE(isOpen(1) && !isOpen(3));
            Picture("-ranking");
        } else if (step.Name == "the boss event's reward") {
            Picture("-bossreward");
        }
    }
    ASSERT_TRUE(WaitUntil([this] { return IsShown("EventInfo/Artwork"); }));  // the next boss is announced
    Picture("-bossnext");
}

TEST_P(ProductBossEventTest, PlatesAndEmojisStayBelowTheRanking) {
    GoHome();
    Open(Running());
    for (int mate = 101; mate <= 108; ++mate)  // all of them ride
        Fill(fmt::format(
            R"({{"battle_log": {{"{}": {{"fighters": {{"0": [{{"id": {}, "horse": {{"id": 601, "ts": -1}}}}]}}}}}}}})",
            Running(), mate));
    LocalData().BattleUtilsEnabled.Set(false);
    Picture("-boss-riders");
    const float portraits = Find("Neighbours/Second/Avatar")->WorldBounds().Min.Y;
    const float bar = Find("BossEvent/Track")->WorldBounds().Min.Y;
    for (int number = 0; number < 9; ++number) {
        SceneObject& plate = *Find(fmt::format("Plates/Plate{}", number));
        EXPECT_LT(plate.WorldBounds().Max.Y, portraits) << number;
        if (_product == "kestrow") EXPECT_LT(plate.Find("Bubble")->WorldBounds().Max.Y, bar) << number;
    }
}

TEST_P(ProductBossEventTest, WhoWinsNoPrizeIsToldSoAndGoesOn) {
    GoHome();
    Fill(R"({"player": {"horse": {"id": 601, "ts": -1}}})");  // there has to be room for a rider
    Fill(R"({"gifts": {"900": {"layout": 13, "seid": 1, "rank": 19, "r1": 2440, "expts": 4000000000}}})");
    PanelsManager::Show(PanelType::BossEventReward, BossEventRewardPanel::Config{Data().Gifts.Get(900)});
    ASSERT_TRUE(StepUntilShown("BossEventReward/GoOn"));
    EXPECT_FALSE(IsShown("BossEventReward/Claim"));
    Picture("-bossreward-none");
    Tap("BossEventReward/GoOn");
    EXPECT_TRUE(StepUntil([this] { return !IsShown("BossEventReward"); }));
}

INSTANTIATE_TEST_SUITE_P(Products, ProductBossEventTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
