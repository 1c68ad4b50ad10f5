/*
 * Drives the top menu through changes of the player's data and checks what its texts, bars and
 * icons show over the following frames. A change left alone shows after ten frames. A delay event
 * with the change's update number holds a stat back, and an execute event with that number
 * releases it and may send icons flying for a gain. The fixture's helpers fill in data, return
 * that update number and read the texts, so a test can match its events to its changes.
 */
#include "client/shell/stats/FlyIn.h"
#include "engine/text/Label.h"
#include "framework/ui/bars/ProgressBar.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;
using GameServices::Rise;

class TopMenuTest : public ShellTest {
protected:
    explicit TopMenuTest(std::string product = "velmora") : ShellTest(std::move(product)) {}

    void SetUp() override {
        GoHome();
        Fill(R"({"setup": {"max_en": 50}})");
        Change(
            fmt::format(R"("en": 10, "en_ts": {}, "gems": 100, "sh": 1, "lvl": 4, "xp": 130, "xp0": 100, "xp1": 200)",
                        GameServices::GetCurrentTimestamp()));
        // Lets the first counts run out, so that each test starts from settled texts: 10/50
        // energy, 100 gems, level 4 and, since 130 lies 30 into the level from 100 to 200, 30/100
        // experience.
        StepSeconds(1.5);
    }

    int Change(std::string_view playerMembers) {
        Fill(fmt::format(R"({{"player": {{{}}}}})", playerMembers));
        return Data().Player.UpdateNumber();
    }
    // Raises the delay before a frame passes, so the new amount does not show by itself; the
    // returned number is needed to release it.
    int HeldGems(int gems) {
        const int update = Change(fmt::format(R"("gems": {})", gems));
        Rise(GemsUpdateDelay(update));
        return update;
    }

    std::string Energy() { return TextOf("TopMenu/Energy/Amount"); }
    std::string Xp() { return TextOf("TopMenu/Xp/Amount"); }
    std::string Level() { return TextOf("TopMenu/Portrait/LevelBadge"); }
    int Gems() { return std::stoi(TextOf("TopMenu/Gems/Amount")); }
    std::size_t Icons(std::string_view stat) { return Find(fmt::format("TopMenu/{}/FlyIn", stat))->Children().size(); }

    std::vector<int> GemsOfEachFrame(int frames) {
        std::vector<int> seen;
        for (; frames > 0; --frames, Step()) seen.push_back(Gems());
        return seen;
    }
};

TEST_F(TopMenuTest, AChangeAloneShowsAfterTenFramesAndCountsForASecond) {
    Change(R"("en": 25, "gems": 700, "sh": 3, "lvl": 5, "xp": 250, "xp0": 200, "xp1": 400)");
    Rise(GemsUpdateDelay(0));
    StepFrames(8);
    EXPECT_THAT((std::vector{Energy(), Xp(), Level()}), ElementsAre("10/50", "30/100", "4"));
    EXPECT_TRUE(IsShown("Shields/One"));

    StepFrames(2);
    EXPECT_THAT((std::vector{Xp(), Level()}), ElementsAre("50/200", "5"));
    EXPECT_EQ(Find("TopMenu/Xp")->Get<ProgressBar>()->Value(), 0.25f);
    EXPECT_TRUE(IsShown("Shields/Three"));
    StepSeconds(0.5);
    EXPECT_NEAR(Gems(), 400, 25);
    EXPECT_EQ(Icons("Gems"), 0u);
    StepSeconds(0.6);
    EXPECT_EQ(Gems(), 700);
    EXPECT_EQ(Energy(), "25/50");

    // xp1 keeps its 400 from the change above, so the level spans 400 - 400 = 0 and the text must
    // read 0/0 instead of 50/0.
    Change(R"("xp": 450, "xp0": 400)");  // the last level
    Fill(R"({"setup": {"max_en": 60}})");
    StepFrames(10);
    EXPECT_THAT((std::vector{Energy(), Xp()}), ElementsAre("25/60", "0/0"));
}

TEST_F(TopMenuTest, AClaimFliesAtOnceAndCountsFromTheFirstIconToTheLast) {
    Answer("unlogged/nop", R"({"player": {"gems": 150}})");
    // Delay and execute are raised inside the answer's callback, where the update number is
    // already that of the new data, so the 150 cannot show before the icons fly.
    Client().SendMessage(UnLoggedMessage("nop"), Late([this] {
                             Rise(GemsUpdateDelay(Data().Player.UpdateNumber()));
                             Rise(GemsUpdateExecute(Data().Player.UpdateNumber(), {}));
                         }));
    ASSERT_TRUE(WaitUntil([&] { return Icons("Gems") == 15; }));
    ASSERT_TRUE(StepUntil([&] { return Icons("Gems") < 15; }, 2));
    EXPECT_EQ(Gems(), 100);
    // Fourteen icons are left. At the 25 a second that FlyInTest expects, the count lasts 0.56 s,
    // so after 0.3 s it is about half way from 100 to 150.
    StepSeconds(0.3);
    EXPECT_NEAR(Gems(), 125, 5);
    StepSeconds(0.35);
    EXPECT_EQ(Gems(), 150);
    EXPECT_EQ(Icons("Gems"), 0u);
}

TEST_F(TopMenuTest, TheGainsOfAnAcceptedClaimFlyFromThePointRemembered) {
    const Vector2 start{-120, -300};
    // Both callbacks are made before the change arrives and keep start until they are called. The
    // first takes a verdict and flies nothing on false; the second flies only the stats it was
    // given.
    const Callback<bool> onVerdict = FlyIn::OnSuccess(start);
    const Callback<> onSuccess = FlyIn::OnSuccess(start, {Stat::Gems});
    const auto flying = [&] {
        Step();
        return std::array{Icons("Energy") > 0, Icons("Xp") > 0, Icons("Gems") > 0};
    };
    Change(R"("en": 20, "xp": 150, "gems": 150)");
    onVerdict(false);
    EXPECT_THAT(flying(), ElementsAre(false, false, false));
    onSuccess();
    EXPECT_THAT(flying(), ElementsAre(false, false, true));
    onVerdict(true);
    EXPECT_THAT(flying(), ElementsAre(true, true, true));
    EXPECT_NEAR((Find("TopMenu/Energy/FlyIn")->Children().back()->WorldPosition() - start).Length(), 0, 0.5);
    // More than ten frames pass here, yet the energy stays at 10: a stat that flies does not show
    // its gain before the icons arrive.
    StepSeconds(0.3);
    EXPECT_EQ(Energy(), "10/50");
    StepSeconds(3);
    EXPECT_THAT((std::vector{Energy(), Xp()}), ElementsAre("20/50", "50/100"));
    EXPECT_EQ(Gems(), 150);
}

using FirstNumbersTest = ShellTest;

TEST_F(FirstNumbersTest, AGiftAtTheStartDoesNotKeepTheBarEmpty) {
    PlayAsGuest();
    ASSERT_TRUE(WaitUntil([&] { return Data().Player.Gems.Value > 0; }));
    Fill(R"({"deep_energy": 25})");
    ASSERT_TRUE(StepUntilShown("RewardsPopup"));
    StepSeconds(1.5);
    EXPECT_EQ(TextOf("TopMenu/Gems/Amount"), std::to_string(Data().Player.Gems.Value));
}

TEST_F(TopMenuTest, EachStatWaitsForItsOwnRelease) {
    Settle();
    // The coming number is predicted so that two holds can be raised before their change. Settle
    // goes first, because another update in between would take that number and fail the ASSERT
    // below.
    const int update = Data().UpdateNumber() + 1;
    Rise(EnergyUpdateDelay(update));  // these before the change
    Rise(XpUpdateDelay(update));
    Step();
    ASSERT_EQ(Change(R"("en": 15, "sh": 2, "lvl": 5, "xp": 250, "xp0": 200, "xp1": 400)"), update);
    Rise(ShieldsUpdateDelay(update));
    Rise(LevelUpdateDelay(update));
    StepSeconds(2);
    EXPECT_THAT((std::vector{Energy(), Xp(), Level()}), ElementsAre("10/50", "30/100", "4"));

    // The last argument decides about icons, so energy is released without them. Xp gains 250 -
    // 130 = 120, which is over 100 and gives 20 icons by the ranges in FlyInTest, although the
    // shown numbers differ by only 20.
    Rise(EnergyUpdateExecute(update, {}, false));
    Rise(XpUpdateExecute(update, {}, true));
    StepFrames(2);
    EXPECT_THAT((std::vector{Icons("Energy"), Icons("Xp")}), ElementsAre(0, 20));
    EXPECT_EQ(Xp(), "30/100");
    StepSeconds(2);
    EXPECT_THAT((std::vector{Energy(), Xp(), Level()}), ElementsAre("15/50", "50/200", "4"));
    EXPECT_TRUE(IsShown("Shields/One"));

    Rise(ShieldsUpdateExecute(update, {}));
    Rise(LevelUpdateExecute(update, {}));
    StepFrames(2);
    EXPECT_EQ(Level(), "5");
    EXPECT_TRUE(StepUntilShown("Shields/Two", 2));

    Data().Player.Energy.Set(12);  // a roll's price, under the number that has been released
    // The shared_ptr has an empty owner and merely points at the player, so dropping the event
    // does not delete the client's data.
    Core().EventsHub.Rise(AnyEvent(typeid(Bridge::Player), {std::shared_ptr<void>(), &Data().Player}));
    StepSeconds(1.5);
    EXPECT_EQ(Energy(), "12/50");
}

TEST_F(TopMenuTest, AnOlderChangeStillFliesButLeavesTheNumberAlone) {
    const int older = HeldGems(150);
    Change(R"("gems": 170)");
    StepSeconds(1.5);
    // By now the later 170 has shown by itself. Releasing the older change still flies its 150 -
    // 100 = 50 gems as 15 icons, but must not pull the number back.
    Rise(GemsUpdateExecute(older, {}));
    StepFrames(2);
    EXPECT_EQ(Icons("Gems"), 15u);
    EXPECT_THAT(GemsOfEachFrame(120), Each(170));
}

TEST_F(TopMenuTest, TwoFlyInsEndAtTheNewerValueInEitherOrder) {
    for (const bool isOlderFirst : {true, false})
        for (const int framesBetween : {20, 75}) {  // before and after the first icon has arrived
            // The declarations run from left to right, so older gets the earlier update number.
            // The start is read anew in each of the four rounds, which take the amount from 100 to
            // 320 in gains of 55.
            const int start = Gems(), older = HeldGems(start + 50), newer = HeldGems(start + 55);
            Rise(GemsUpdateExecute(isOlderFirst ? older : newer, {}));
            StepFrames(framesBetween);
            Rise(GemsUpdateExecute(isOlderFirst ? newer : older, {}));
            const std::vector<int> seen = GemsOfEachFrame(120);
            EXPECT_TRUE(std::ranges::is_sorted(seen));
            EXPECT_EQ(seen.back(), start + 55) << isOlderFirst << ", " << framesBetween;
        }
}

TEST_F(TopMenuTest, ALossHasNothingToFlyAndEndsARunningCount) {
    Change(R"("gems": 900)");
    StepSeconds(0.5);
    // The count towards 900 is still running here. If the release did not end it, later frames
    // would show numbers other than 40.
    Rise(GemsUpdateExecute(HeldGems(40), {}));
    StepFrames(2);
    EXPECT_EQ(Icons("Gems"), 0u);
    EXPECT_THAT(GemsOfEachFrame(60), Each(40));
}

TEST_F(TopMenuTest, AChangeThatIsTakenBackBeforeItShowsDoesNotStay) {
    Change(R"("gems": 150)");
    Change(R"("gems": 100)");
    StepSeconds(1.5);
    EXPECT_EQ(Gems(), 100);
}

TEST_F(TopMenuTest, MoreShieldsThanThereIsRoomForFillAllPlaces) {
    Change(R"("sh": 5)");
    EXPECT_TRUE(StepUntilShown("Shields/Three", 1));
}

TEST_F(TopMenuTest, ANameThatIsTooLongEndsInDots) {
    Change(R"("name": "Wölfin Wilhelmine von Wümmewiesen")");
    const auto name = Find("TopMenu/Name");
    EXPECT_TRUE(name->Get<Label>()->Layout().IsShortened());
    EXPECT_LE(name->Get<Label>()->Layout().Size().X, name->LocalRect().Size().X);
    Change(R"("name": "Wölfin")");
    EXPECT_EQ(TextOf("TopMenu/Name"), "Wölfin");
    EXPECT_FALSE(name->Get<Label>()->Layout().IsShortened());
}

TEST_F(TopMenuTest, WhatAScreenHeldBackShowsAfterARestart) {
    const auto restart = [this] {
        Game().Restart();
        ASSERT_TRUE(StepUntilShown("Panels/Loading"));
        ASSERT_TRUE(StepUntilShown("Panels/Main"));
        StepSeconds(1.5);
    };
    restart();
    const std::string onTheServer = Energy();
    const std::int64_t energy = Data().Player.Energy.Value;
    Change(R"("en": 1)");
    StepSeconds(1.5);
    // The data returns to the server's energy under a hold that is not released, so the menu goes
    // on showing the 1. Only the second restart, which must drop the hold, brings the server's
    // number back.
    Rise(EnergyUpdateDelay(Change(fmt::format(R"("en": {})", energy))));
    StepSeconds(1.5);
    ASSERT_NE(Energy(), onTheServer);

    restart();
    EXPECT_EQ(Energy(), onTheServer);
}

TEST_F(TopMenuTest, TimersRunWhileEnergyRenewsAndExperienceIsProtected) {
    SceneObject& all =
        Show(R"({ "EnergyTimer": { "_timerToMax": "ToMax", "_timerToNext": "ToNext", "_lastRenew": "Last" },
        "children": [ { "name": "ToMax", "use": "Widgets/Countdown" }, { "name": "ToNext", "use": "Widgets/Countdown" },
                      { "name": "Last", "use": "Widgets/Text" } ] })");
    all.Name = "All";
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    Fill(R"({"setup": {"rate_en": 600}})");
    // Of the 600 s for one point 30 are over: the next comes in 570 s, or 9m 30s, and the 50th in
    // 1170 s, or 19m 30s. The odd 30 s keep the minutes steady while the test runs.
    Change(fmt::format(R"("en": 48, "en_ts": {}, "xpsafe": {})", now - 30, now + 3630));
    EXPECT_THAT(TextOf("All/ToNext"), StartsWith("9m"));
    EXPECT_THAT(TextOf("All/ToMax"), StartsWith("19m"));
    // Only the seconds are compared, because hours and minutes depend on the time zone.
    EXPECT_THAT(TextOf("All/Last"), MatchesRegex(fmt::format("..:..:{:02}", (now - 30) % 60)));
    EXPECT_THAT(TextOf("TopMenu/NextEnergy/Time"), StartsWith("09:"));
    EXPECT_THAT(TextOf("TopMenu/FullEnergy/Time"), StartsWith("Full: 19:"));
    EXPECT_THAT(TextOf("TopMenu/Protection/Time"), HasSubstr("1:00:"));

    // Energy at its maximum of 50 and a protection that ended a second ago leave nothing to count,
    // so the timers hide.
    Change(fmt::format(R"("en": 50, "xpsafe": {})", now - 1));
    for (const char* path : {"All/ToNext/Time", "All/ToMax/Time", "All/Last", "NextEnergy/Time", "Protection/Time"})
        EXPECT_FALSE(IsShown(path)) << path;
}

class TopMenuLookTest : public TopMenuTest, public WithParamInterface<const char*> {
protected:
    TopMenuLookTest() : TopMenuTest(GetParam()) {}
};

TEST_P(TopMenuLookTest, ShowsPromotionsLargeNumbersAndFlyIns) {
    TakePicture(_product + "-top-menu");
    Fill(R"({"offers": {"923": {"exp": 1}}})");  // the world's own promotion
    StepSeconds(1);
    EXPECT_FALSE(IsShown("Energy/Sale") || IsShown("Gems/Sale"));
    const std::int64_t later = GameServices::GetCurrentTimestamp() + 80000;
    Fill(fmt::format(R"({{"static_shops": [{{"id": 7, "is_promo": true}}], "shop_promo": {{"7": {}}}}})", later));
    EXPECT_TRUE(StepUntilShown("Energy/Sale", 1));
    EXPECT_FALSE(IsShown("Gems/Sale"));
    Fill(R"({"offers": {"910": {"typ": "Gem"}, "911": {"typ": "PromoRandomOne", "repl": 910}}})");
    EXPECT_TRUE(StepUntilShown("Gems/Sale", 1));

    Fill(R"({"setup": {"max_en": 150}})");
    const int update = Change(fmt::format(R"("name": "Maximiliane <b>Wolfsberger", "en": 125, "gems": 128450,
        "sh": 2, "lvl": 120, "xp": 1186000, "xp0": 1000000, "xp1": 1250000, "xpsafe": {})",
                                          later));
    StepSeconds(1);
    TakePictures(_product + "-top-menu-full");

    Rise(EnergyUpdateExecute(update, {-120, 0}, true));
    Rise(GemsUpdateExecute(update, {120, 0}));
    StepSeconds(1.05);
    TakePicture(_product + "-fly-in");
}

INSTANTIATE_TEST_SUITE_P(Products, TopMenuLookTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
