#include "client/battle/roll/PlayButton.h"
#include "client/battle/roll/RollMultiplier.h"
#include "client/shop/GiftRewardSlot.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/motion/Animator.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/client/battle/LineTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace Velmora {
namespace {

using namespace testing;

constexpr std::string_view MoveTask = "logged/battle/move", SendGiftTask = "logged/battle/sendgift";
constexpr std::string_view CritWithLevel =
    R"({"move": {"slots": [2, 2, 2], "type": 2, "val": 9, "crit_result": {"pl": 201, "sc": 9}},
        "levelup_rewards": {"en": 5}, "player": {"lvl": 2, "gems": 60}})";

class RollTest : public LineTest {
protected:
    using LineTest::LineTest;

    void Open(int line = 9, std::int64_t battleId = 101) {
        GoHome();
        LocalData().BattleUtilsEnabled.Set(true);
        OpenLine(line, battleId);
        Listen<RollResultEventData>([this](const RollResultEventData& result) { _results.push_back(result); });
        TakeRequests();
    }
    void Force(const std::string& symbol) {
        Tap("RollArea/ForcedMove");
        Step();
        Tap("ForcedMove/Options/" + symbol);
    }
    void Command(const std::string& line) {
        Gameplay().ServerActions.ExecuteServerCommand(line);
        Settle();
        StepFrames(2);
    }
    void AnswerWith(std::string_view move) { Answer(MoveTask, fmt::format(R"({{"move": {{{}}}}})", move)); }

    void Roll() { Tap("RollArea/Roll"); }
    void Hold() {
        Press(Find("RollArea/Roll")->WorldPosition());
        StepSeconds(0.6);
        Release();
    }
    PlayButton& Button() { return *Find("RollArea/Roll")->Get<PlayButton>(); }
    [[nodiscard]] bool AwaitFree() {
        return StepUntil([this] { return Button().IsFree(); });
    }
    std::ptrdiff_t TakeMoves() {
        Settle();
        return std::ranges::count(TakeTasks(), MoveTask);
    }
    std::string ClipOfLastDie() { return Find("Dices/Die3")->Get<Animator>()->CurrentClip(); }
    int StateOf(std::string_view path) { return Find(path)->Get<MultiSwitch>()->State(); }

    void SendGift() {
        TapWhenShown("GiftSend/Card2/Pick");
        TapWhenShown("GiftSend/Card2/Send");
    }
    void Strike(const std::string& target) {
        ASSERT_TRUE(StepUntilShown("CritAttack"));
        StepSeconds(0.8);
        Tap("CritAttack/" + target);
        ASSERT_TRUE(StepUntilShown("CritAttack/Collect"));
        StepSeconds(0.5);
    }

    void ExpectServersNumbers() {
        const Bridge::Player& player = Data().Player;
        const auto energy = [&] { return fmt::format("{}/{}", player.Energy.Value, Data().Setup.EnergyLimit.Value); };
        EXPECT_TRUE(StepUntil([&] { return TextOf("TopMenu/Energy/Amount") == energy(); }, 4)) << energy();
        EXPECT_THAT(TextOf("TopMenu/Xp/Amount"),
                    StartsWith(fmt::format("{}/", player.Xp.Value - player.XpForCurrentLevel.Value)));
    }

    std::vector<RollResultEventData> _results;
};

class ProductRollTest : public RollTest, public WithParamInterface<std::string> {
protected:
    ProductRollTest() : RollTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductRollTest, Values("velmora", "kestrow"));

TEST_P(ProductRollTest, AGiftThatWasNotSentWaitsAtHome) {
    Open();
    Force("Gift");
    Roll();
    ASSERT_TRUE(StepUntilShown("GiftSend/Card2/Name"));
    const std::string mate = TextOf("GiftSend/Card2/Name");
    StartAgain();
    ASSERT_TRUE(StepUntilShown("GiftSend/Card2/Name"));
    EXPECT_TRUE(IsShown("Panels/Main"));
    EXPECT_EQ(TextOf("GiftSend/Card2/Name"), mate);
    SendGift();
    Settle();
    TakeGreetings();  // the queue goes on
    EXPECT_FALSE(IsShown("GiftSend"));
}

TEST_P(ProductRollTest, AGiftThatIsRefusedCanBeSentAgainAtOnce) {
    Open();
    Force("Gift");
    Roll();
    Answer(SendGiftTask, R"({"ysmg": "Not now."})");
    SendGift();
    Settle();
    StepSeconds(1);
    ASSERT_TRUE(IsShown("GiftSend/Card2/Send"));
    EXPECT_TRUE(IsShown("GiftSend/CloseButton")) << "whatever the server says, nobody is stuck";
    TakePictures(_product + "-gift-refused");
    Answer(SendGiftTask, "");
    Tap("GiftSend/Card2/Send");
    ASSERT_TRUE(StepUntil([this] { return !IsShown("GiftSend"); }));
    EXPECT_TRUE(Data().GiftSelect.Empty());
    ASSERT_TRUE(AwaitFree());

    Roll();
    ASSERT_TRUE(StepUntilShown("GiftSend"));
    EXPECT_FALSE(IsShown("GiftSend/CloseButton"));
    Gameplay().GuildActions.SendBattleGift(2);  // whose answer does not reach the screen
    Settle();
    Control("drop");
    EXPECT_TRUE(StepUntil([this] { return !IsShown("GiftSend"); }));
}

TEST_P(ProductRollTest, EachSymbolIsShownOnceAndLeavesTheButtonFree) {
    Open();
    for (const std::string symbol : {"Attack", "Energy", "Xp", "Shield", "Crit", "BigXp", "Gift"}) {
        SCOPED_TRACE(symbol);
        _results.clear();
        const std::int64_t energy = Data().Player.Energy.Value;
        Force(symbol);
        Roll();
        EXPECT_LT(Data().Player.Energy.Value, energy + 6);
        EXPECT_FALSE(IsShown("RollResult/Gain"));
        if (symbol == "Attack") {
            StepSeconds(0.3);
            TakePicture(_product + "-rolling");
        }
        ASSERT_TRUE(StepUntil([this] { return !_results.empty(); }));
        EXPECT_EQ(NameOf(_results[0].RewardType), symbol);
        EXPECT_EQ(TextOf("RollResult/Gain/Amount"), fmt::format("+{}", Data().BattleMove.Amount.Value));
        EXPECT_EQ(StateOf(_product == "velmora" ? "Die2/Face" : "Die2/Result"),
                  static_cast<int>(_results[0].RewardType));
        StepSeconds(0.3);
        if (symbol == "Attack") TakePicture(_product + "-roll");
        if (symbol == "BigXp") TakePicture(_product + "-big-xp");

        if (symbol == "Gift") {
            TapWhenShown("GiftSend/Card1/Pick");
            TapWhenShown("GiftSend/Card3/Pick");  // players may change their mind
            TakePictures(_product + "-gift");
            EXPECT_NE(TextOf("Card3/Name"), "");
            EXPECT_FALSE(IsShown("Card1/Send") || Button().IsFree());
            TakeRequests();
            Tap("Card3/Send");
            Settle();
            EXPECT_THAT(TakeRequests(), Contains(AllOf(StartsWith("logged/battle/sendgift"), EndsWith(":3}"))));
        }
        if (symbol == "Crit") {
            ASSERT_TRUE(StepUntilShown("CritAttack"));
            TakePictures(_product + "-crit");
            Tap("CritAttack/Middle");
            // Nobody flinches before the blow, and no gun goes off before its owner is there.
            const auto [figure, clips] = _product == "velmora"
                                             ? std::pair("Enemy/Skeleton", std::array{"Brace", "hit"})
                                             : std::pair("Attacker/Miniature", std::array{"BattleIdle", "shoot"});
            for (const char* clip : clips) {
                StepSeconds(0.3);
                EXPECT_EQ(Find(figure)->Get<Animator>()->CurrentClip(), clip);
            }
            TakePicture(_product + "-crit-blow");
            ASSERT_TRUE(StepUntilShown("CritAttack/Collect"));
            TakePictures(_product + "-crit-result");
            EXPECT_FALSE(Button().IsFree());
            Tap("CritAttack/Collect");
        }
        if (_results[0].WasLevelUp) TapWhenShown("LevelUp/Collect");
        ASSERT_TRUE(AwaitFree());
        StepSeconds(0.3);
        EXPECT_EQ(_results.size(), 1u);
    }
    ExpectServersNumbers();
    Tap("LineHeader/Back");
    StepSeconds(1);
    EXPECT_FALSE(IsShown("GiftSend")) << "it was sent";
}

TEST_P(ProductRollTest, TheEventsOfARollComeInTheirOrder) {
    Open();
    std::string heard;
    const auto note = [&](const char* word) { return [&heard, word] { heard += std::string(" ") + word; }; };
    Listen<DiceRollEventData>(note("start"));
    Listen<LevelUpdateDelay>(note("hold"));
    Listen<ShowRollResultEventData>(note("show"));
    Listen<DiceAnimationFinishedEventData>(note("end"));
    Listen<RollResultEventData>(note("result"));
    Listen<EnergyUpdateExecute>(note("energy"));
    Listen<ShieldsUpdateExecute>(note("shields"));
    Listen<XpUpdateExecute>(note("xp"));
    Listen<LevelUpdateExecute>(note("level"));
    Listen<SkipHeroAttackEventData>(note("skip"));
    Listen<ScoreUpdateExecute>(note("score"));
    Answer(SendGiftTask);
    const auto roll = [&](std::string_view move) {
        heard.clear();
        AnswerWith(move);
        Roll();
        StepSeconds(3.2);
        return heard;
    };

    EXPECT_EQ(roll(R"("slots": [5, 5, 4], "type": 5, "val": 7)"),
              " start hold show end energy shields xp level score result");
    EXPECT_EQ(StateOf("Gain/Icon"), static_cast<int>(RollSlotType::Xp)) << "big only for three of them";
    EXPECT_EQ(StateOf("SmallCoins") * 10 + StateOf("BigCoins"), 12);
    EXPECT_EQ(roll(R"("slots": [1, 1, 1], "type": 1, "val": 7)"),
              " start hold show energy shields xp level score result end");
    EXPECT_EQ(roll(R"("slots": [7, 7, 7], "type": 7, "val": 1)"), " start hold show energy shields result end");
    SendGift();
    StepSeconds(0.3);

    EXPECT_EQ(roll(R"("slots": [2, 2, 2], "type": 2, "val": 9,
                      "crit_result": {"block": 1, "pl": 201, "sc": 9, "sh": 1, "xp": 0})"),
              " start hold show energy shields result end");
    Strike("Low");
    EXPECT_TRUE(IsShown("Verdict/Blocked") && !IsShown("Rewards/Xp"));
    EXPECT_THAT((std::array{StateOf("Shield1"), StateOf("Shield2"), StateOf("Shield3")}), ElementsAre(1, 0, 1));
    TakeRequests();
    Tap("CritAttack/Share");
    Settle();
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr("guild/addchat"), HasSubstr(R"("share_shields":1)"))));
    heard.clear();
    Tap("CritAttack/Collect");
    StepSeconds(0.3);
    EXPECT_EQ(heard, " xp level skip score");
    EXPECT_EQ(StateOf("Gain/Icon"), static_cast<int>(RollSlotType::Attack));

    roll(
        R"("slots": [2, 2, 2], "type": 2, "val": 9, "crit_result": {"block": 0, "pl": 202, "sc": 9, "sh": 0, "xp": 4})");
    Strike("Top");
    EXPECT_TRUE(IsShown("Verdict/Hit") && IsShown("CritAttack/Share") && IsShown("Rewards/Xp"));
    EXPECT_THAT((std::array{StateOf("Shield1"), StateOf("Shield2"), StateOf("Shield3")}), Each(0));
    TakePicture(_product + "-crit-hit");
}

TEST_P(ProductRollTest, APressDuringARollStartsTheNextOneAndOnlyTwoAlikeMakeItWait) {
    Open();
    const struct {
        const char* Slots;
        double Least, Most;  // seconds from press to press
    } cases[] = {{"1, 4, 1", 0.9, 1.25}, {"1, 1, 4", 1.5, 1.9}, {"1, 1, 1", 1.8, 2.2}};
    std::vector<double> starts;
    Listen<DiceRollEventData>([&] { starts.push_back(Time::Game()); });
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Slots);
        AnswerWith(fmt::format(R"("slots": [{}], "type": 1, "val": 7)", c.Slots));
        starts.clear();
        Roll();
        for (int press = 0; press < 2; ++press) {
            StepSeconds(0.2);
            Roll();
        }
        StepSeconds(5);
        ASSERT_EQ(starts.size(), 2u) << "however often the button was pressed";
        EXPECT_THAT(starts[1] - starts[0], AllOf(Ge(c.Least), Le(c.Most)));
    }
}

TEST_P(ProductRollTest, EachOfManyQuickRollsHasItsOwnAttackAndLandsInTheScoreByItself) {
    Open();
    const std::int64_t me = Data().Player.Id.Value;
    const bool isFirst = Data().BattleLog.GetBattle(101)->Guild1Id.Value == Data().Player.GuildId.Value;
    const auto scoreOf = [&](const BattleData::Team& team) {
        const auto fighter = std::ranges::find(team, me, &BattleData::Fighter::Id);
        return fighter == team.end() ? 0 : fighter->ScoreDiff();
    };
    std::string fight;
    std::vector<std::int64_t> scores{0};
    Listen<ShowRollResultEventData>([&] { fight += " dice"; });
    Listen<BattleHeroesEventData>([&](const BattleHeroesEventData& heroes) {
        if (scoreOf(heroes.Team1) > 0) fight += fmt::format(" {}", scoreOf(heroes.Team1));
    });
    Listen<ScoreUpdatedEventData>([&](const ScoreUpdatedEventData& score) {
        if (score.Score1 != scores.back()) scores.push_back(score.Score1);
    });
    // Each roll gains ten times its number. The third one brings no score, and somebody scores meanwhile.
    std::int64_t own = 0;
    for (int n = 1; n <= 5; ++n) {
        const int gain = n == 3 ? 0 : n * 10;
        own += gain;
        Answer(MoveTask, fmt::format(R"({{"move": {{"slots": [1, 4, 1], "type": {}, "val": {}}},
                 "battle_log": {{"101": {{"fighters": {{"9": [{{"id": {}, "sc": {}}}]}}}}}}}})",
                                     gain > 0 ? 1 : 4, gain, me, own));
        Roll();
        Settle();
        StepFrames(10);
        Fill(fmt::format(R"({{"battle_log": {{"101": {{"fighters": {{"9": [{{"id": 777, "tm": {}, "sc": {}}}]}}}}}}}})",
                         isFirst ? 2 : 1, n));
        ASSERT_TRUE(AwaitFree());
    }
    StepSeconds(1);
    EXPECT_EQ(fight, " dice 10 dice 20 dice dice 40 dice 50");
    EXPECT_THAT(scores, ElementsAre(0, 10, 30, 70, 120));
}

TEST_P(ProductRollTest, OnlyARollThatScoresFliesIntoTheScore) {
    Open();
    const auto isFlying = [this] { return Find("ScoreFlyIn/Flyer")->Get<CanvasGroup>()->Alpha() > 0; };
    for (const int gain : {10, 0}) {
        Answer(MoveTask, fmt::format(R"({{"move": {{"slots": [1, 4, 1], "type": {}, "val": 10}},
                 "battle_log": {{"101": {{"fighters": {{"9": [{{"id": {}, "sc": 10}}]}}}}}}}})",
                                     gain > 0 ? 1 : 4, Data().Player.Id.Value));
        Roll();
        EXPECT_EQ(StepUntil(isFlying, 3), gain > 0);
        StepSeconds(1);
    }
}

TEST_F(RollTest, AScoreThatComesBehindTheAnswerLandsWithItsOwnResult) {
    Open();
    std::int64_t shown = 0, own = 0;
    Listen<ScoreUpdatedEventData>([&](const ScoreUpdatedEventData& score) { shown = score.Score1; });
    const std::function<bool()> moments[] = {[] { return true; },  // the dice are still stopping
                                             [this] { return _results.size() == 2 && !Button().IsFree(); },
                                             [this] { return Button().IsFree(); }};
    for (const auto& moment : moments) {
        AnswerWith(R"("slots": [1, 1, 1], "type": 1, "val": 10)");
        Roll();
        Settle();
        ASSERT_TRUE(StepUntil(moment));
        own += 10;
        Fill(fmt::format(R"({{"battle_log": {{"101": {{"fighters": {{"9": [{{"id": {}, "sc": {}}}]}}}}}}}})",
                         Data().Player.Id.Value, own));
        ASSERT_TRUE(AwaitFree());
        StepSeconds(3);
        EXPECT_EQ(shown, own);
    }
}

TEST_F(RollTest, TenQuickRollsGiveTenResultsInOrder) {
    Open();
    for (int n = 1; n <= 10; ++n) {
        Answer(MoveTask, fmt::format(R"({{"move": {{"slots": [1, 4, 1], "type": 1, "val": {}}},
                                          "player": {{"en": {}, "xp": {}}}}})",
                                     n, 40 - n, n));
        Roll();
        ASSERT_TRUE(AwaitFree());
    }
    StepSeconds(0.3);
    std::vector<std::int64_t> values;
    for (const auto& result : _results) values.push_back(result.Value);
    EXPECT_THAT(values, ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10));
    ExpectServersNumbers();
}

TEST_F(RollTest, AutoModeWaitsForTheRankingAfterALevelUpThatPassesMates) {
    Open();
    Answer(MoveTask, R"({"move": {"slots": [4, 4, 4], "type": 4, "val": 1}, "levelup_rewards": {"en": 5},
                         "player": {"lvl": 8}})");
    Hold();
    TapWhenShown("LevelUp/Collect");
    ASSERT_TRUE(StepUntilShown("GuildRanking"));
    StepSeconds(2);
    EXPECT_EQ(TakeMoves(), 1);

    AnswerWith(R"("slots": [1, 3, 1], "type": 1, "val": 1)");
    Tap("GuildRanking/Ok");
    EXPECT_TRUE(StepUntil([this] { return _results.size() == 3; }));
}

TEST_F(RollTest, AutoModeWaitsForBothScreensOfAGiftThatLevelsUp) {
    Open();
    Answer(SendGiftTask);
    Answer(MoveTask, R"({"move": {"slots": [7, 7, 7], "type": 7, "val": 1}, "levelup_rewards": {"en": 5},
                         "player": {"lvl": 2}})");
    Hold();
    EXPECT_TRUE(Button().IsAutoMode());
    ASSERT_TRUE(StepUntilShown("LevelUp"));
    StepSeconds(1);
    Tap("LevelUp/Collect");
    StepSeconds(1);
    EXPECT_EQ(TakeMoves(), 1);

    AnswerWith(R"("slots": [1, 3, 1], "type": 1, "val": 1)");
    SendGift();
    EXPECT_EQ(TakeMoves(), 1);
    ASSERT_TRUE(StepUntil([this] { return _results.size() == 3; }));
    EXPECT_TRUE(IsShown("Roll/Auto"));
    TakeMoves();
    for (int tap = 0; tap < 2; ++tap) Roll();  // only stops it
    StepSeconds(1);
    EXPECT_EQ(TakeMoves(), 0);
    EXPECT_TRUE(IsShown("Roll/Manual"));
}

TEST_F(RollTest, HoldingWhileAResultIsShownRollsOnAfterItsScreens) {
    Open();
    Answer(MoveTask, R"({"move": {"slots": [1, 4, 1], "type": 1, "val": 1}, "levelup_rewards": {"en": 5},
                         "player": {"lvl": 8}})");
    Roll();
    StepSeconds(0.2);
    Hold();
    EXPECT_FALSE(Button().IsFree());
    TakeMoves();
    AnswerWith(R"("slots": [1, 3, 1], "type": 1, "val": 1)");
    TapWhenShown("LevelUp/Collect");
    ASSERT_TRUE(StepUntilShown("GuildRanking"));
    Tap("GuildRanking/Ok");
    StepFrames(2);
    EXPECT_EQ(TakeMoves(), 1);
}

TEST_F(RollTest, HoldingRollsOnUntilTheEnergyIsSpent) {
    Open();
    Command("energy 3");
    Force("Attack");
    Hold();
    ASSERT_TRUE(StepUntilShown("EnergyBattleOffer", 12));
    EXPECT_EQ(_results.size(), 3u);
    EXPECT_FALSE(Button().IsAutoMode());
}

TEST_F(RollTest, ALineThatEndsInMidRollReleasesAllThatIsHeld) {
    Open(5);
    Force("Attack");
    Roll();
    Settle();
    StepFrames(20);
    _clock->Advance(125);
    _server.CatchUp();
    ASSERT_TRUE(StepUntil([this] { return !IsShown("RollArea"); }));
    StepSeconds(1);
    ExpectServersNumbers();
    TakePictures("line-ended");

    Window::Current().Resize({640, 1600});
    const Pixels tall = TakePicture("line-ended-tall");
    EXPECT_EQ(PixelAt(tall, {310, 450}), PixelAt(tall, {310, 350})) << "the sky ends below the header";
}

TEST_P(ProductRollTest, TheChoiceOfATargetWaitsForWhoHasGoneToTheShop) {
    Open();
    Answer(MoveTask, R"({"move": {"slots": [2, 2, 2], "type": 2, "val": 9, "crit_result": {"pl": 201, "sc": 9}}})");
    Hold();
    ASSERT_TRUE(StepUntilShown("CritAttack"));
    StepSeconds(0.8);
    EXPECT_EQ(TakeMoves(), 1);
    for (int visit = 0; visit < 2; ++visit) {
        Tap("TopMenu/Energy");
        ASSERT_TRUE(StepUntilShown("Panels/Shop"));
        StepSeconds(2);
        EXPECT_FALSE(IsShown("CritAttack"));
        EXPECT_EQ(TakeMoves(), 0) << "auto mode has ended too";
        PressKey(Key::Escape);
        ASSERT_TRUE(StepUntilShown("CritAttack"));
        StepSeconds(0.8);
    }
    for (const int line : {8, 9}) {
        TapWhenShown(line == 8 ? "TopMenu/Energy" : "LineHeader/Back");
        TapWhenShown("BottomMenu/Home");
        StepSeconds(0.5);
        OpenLine(line);
        StepSeconds(0.5);
        EXPECT_EQ(IsShown("CritAttack"), line == 9) << "it belongs to its own line";
    }
    Strike("Top");
    Tap("CritAttack/Collect");
    StepSeconds(1);
    EXPECT_TRUE(Button().IsFree());
    EXPECT_EQ(StateOf("Gain/Icon"), static_cast<int>(RollSlotType::Attack));

    Tap("TopMenu/Energy");
    ASSERT_TRUE(StepUntilShown("Panels/Shop"));
    StepSeconds(1);
    PressKey(Key::Escape);
    StepSeconds(2);
    EXPECT_TRUE(IsShown("RollArea/Roll"));
    EXPECT_FALSE(IsShown("CritAttack")) << "it was collected";
}

TEST_F(RollTest, ACritThatLevelsUpShowsTheLevelWhenItIsCollected) {
    Open();
    Answer(MoveTask, CritWithLevel);
    Roll();
    Strike("Top");
    EXPECT_FALSE(IsShown("LevelUp"));
    Tap("CritAttack/Collect");
    ASSERT_TRUE(StepUntilShown("LevelUp"));
    EXPECT_FALSE(Button().IsFree());
    EXPECT_EQ(StateOf("Gain/Icon"), static_cast<int>(RollSlotType::Crit));
    TapWhenShown("LevelUp/Collect");
    EXPECT_TRUE(AwaitFree());
    EXPECT_EQ(StateOf("Gain/Icon"), static_cast<int>(RollSlotType::Attack));
}

TEST_F(RollTest, ANewLevelsEnergyCountsThoughTheGameHasReloadedBeforeItsWindow) {
    Open();
    const auto& player = Data().Player;
    Control("symbol Xp");
    Command(fmt::format("xp {}", player.XpForNextLevel.Value - player.Xp.Value - 2));
    Roll();
    Settle();
    Control("drop");
    TapWhenShown("LevelUp/Collect");
    StepSeconds(1);
    ExpectServersNumbers();
}

TEST_F(RollTest, WhoeverHasCollectedALevelCanRollAtOnce) {
    Open();
    Answer(MoveTask, R"({"move": {"slots": [1, 4, 1], "type": 1, "val": 10},
                         "levelup_rewards": {"en": 5}, "player": {"lvl": 2}})");
    Roll();
    TapWhenShown("LevelUp/Collect");
    TakeMoves();
    for (const int rolls : {0, 1}) {
        StepSeconds(0.15);
        Roll();
        EXPECT_EQ(TakeMoves(), rolls) << "the first is the second tap of a double tap";
    }

    TapWhenShown("LevelUp/Collect");
    StepSeconds(1);
    Hold();
    TapWhenShown("LevelUp/Collect");
    StepSeconds(0.3);
    Roll();
    EXPECT_TRUE(Button().IsAutoMode()) << "nobody taps there to stop it";
}

TEST_F(RollTest, ALineThatEndsBelowACritShowsItsNewLevelOnce) {
    GoHome();
    Answer("logged/player/void");
    Answer(MoveTask, CritWithLevel);
    for (const int line : {5, 6}) {
        OpenLine(line);
        const auto endLine = [&] {
            const std::int64_t end = Data().BattleLog.GetBattle(101)->Actions().GetLineTimestamps(line).End;
            _clock->Advance(static_cast<double>(end - GameServices::GetCurrentTimestamp() + 1));
            _server.CatchUp();
            ASSERT_TRUE(StepUntil([this] { return !IsShown("RollArea"); }));
        };
        Roll();
        ASSERT_TRUE(StepUntilShown("CritAttack"));
        if (line == 5) endLine();
        Strike("Top");
        Tap("CritAttack/Collect");
        ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
        if (line == 6) endLine();
        TapWhenShown("LevelUp/Collect");
        StepSeconds(1);
        EXPECT_FALSE(IsShown("LevelUp")) << line;
        Tap("LineHeader/Back");
        StepSeconds(0.5);
    }
}

TEST_P(ProductRollTest, WhoeverGoesToTheShopBeforeACritGetsItsNewLevelThere) {
    Open();
    Answer("logged/player/void");
    Answer(MoveTask, CritWithLevel);
    Roll();
    ASSERT_TRUE(StepUntilShown("CritAttack"));
    StepSeconds(0.8);
    Tap("TopMenu/Energy");
    TapWhenShown("LevelUp/Collect");
    EXPECT_TRUE(IsShown("Panels/Shop"));
    EXPECT_TRUE(StepUntil([this] { return TextOf("TopMenu/Gems/Amount") == "60"; })) << "to be spent here";

    PressKey(Key::Escape);
    Strike("Top");
    Tap("CritAttack/Collect");
    StepSeconds(1);
    EXPECT_FALSE(IsShown("LevelUp")) << "once is enough";
    EXPECT_TRUE(Button().IsFree());
}

TEST_F(RollTest, ARollThatGoesWrongLeavesTheDiceAtRestAndTheButtonFree) {
    Open();
    const auto expectRest = [this](const char* after) {
        ASSERT_TRUE(AwaitFree()) << after;
        StepFrames(8);
        EXPECT_EQ(ClipOfLastDie(), "Rest") << after;
        EXPECT_THAT(_results, IsEmpty()) << after;
    };
    for (const char* slots : {R"("slots": [1, 1], "type": 1)", R"("slots": [1, 1, 1, 1], "type": 1)"}) {
        AnswerWith(slots);
        Roll();
        expectRest(slots);
        EXPECT_THAT(Problems(), AllOf(SizeIs(2), Each(HasSubstr("wrong roll result"))));
    }
    Answer(MoveTask);
    Roll();
    expectRest("an answer without a move");
    Answer(MoveTask, "");

    int reloads = 0;
    Listen<RefreshDataEventData>([&] { ++reloads; });
    const auto rollUnheard = [this] {
        Settle();
        Control("silence on");
        Roll();
        ASSERT_TRUE(StepUntil([this] { return !IsAnythingUnderWay() && ClipOfLastDie() == "Spin"; }));
        Control("silence off");
    };
    rollUnheard();
    Control("drop");
    expectRest("a lost connection");
    ASSERT_TRUE(StepUntil([&] { return reloads == 1; }));
    StepSeconds(1);

    rollUnheard();
    Button().SetAutoMode(true);
    _application->SetPaused(true);
    Step();
    EXPECT_FALSE(Button().IsAutoMode());
    _application->SetPaused(false);
    expectRest("a pause");
    Control("drop");  // ends the request that nobody will answer
    ASSERT_TRUE(StepUntil([&] { return reloads > 1; }));
    Settle();
    StepSeconds(1);

    AnswerWith(R"("slots": [1, 99, 1], "type": 1, "val": 3)");
    Roll();
    ASSERT_TRUE(StepUntil([this] { return !_results.empty(); }));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("unknown slot to animation key 99")));
    EXPECT_EQ(Find("Dices/Die2")->Get<Animator>()->GetInteger("face"), 0);
}

TEST_F(RollTest, WhoeverLeavesAsTheDiceStopSeesWhatTheyHaveBrought) {
    Open();
    Answer(MoveTask, R"({"move": {"slots": [1, 4, 1], "type": 1, "val": 1}, "player": {"en": 77, "xp": 9}})");
    Roll();
    ASSERT_TRUE(AwaitFree());
    Fill(R"({"player": {"gems": 5}})");
    Tap("LineHeader/Back");
    EXPECT_THAT(_results, IsEmpty());
    ExpectServersNumbers();
}

TEST_F(RollTest, TheAnswerToARollWithoutEnergyLeavesTheNextOnesDiceAlone) {
    Open();
    Command("energy 0");
    Control("silence on");
    Roll();
    StepSeconds(0.5);
    const auto request = _server.Requests().back().Id;
    Fill(R"({"player": {"en": 9}})");
    Roll();
    Fill(fmt::format(R"({{"req_id": {}}})", request));
    StepFrames(10);
    EXPECT_EQ(ClipOfLastDie(), "Spin");
    EXPECT_FALSE(Button().IsFree());
    Control("silence off");
}

TEST_F(RollTest, ABattleThatHasNotBegunCountsDownToItsFirstRoll) {
    Open(9, 105);
    EXPECT_FALSE(IsShown("RollArea"));
    EXPECT_TRUE(IsShown("LineStart/Time"));
    TakePictures("line-to-come");
    const std::int64_t start = Data().BattleLog.GetBattle(105)->Actions().GetStartTimestamp();
    _clock->Advance(static_cast<double>(start - GameServices::GetCurrentTimestamp()));
    StepSeconds(1.1);
    EXPECT_TRUE(IsShown("RollArea"));
    EXPECT_FALSE(IsShown("LineStart/Time"));
}

TEST_F(RollTest, ALineThatHasEndedForTheServerAloneGivesTheEnergyBack) {
    Open();
    Tap("LineHeader/Back");
    StepSeconds(0.5);
    Answer("logged/battle/getbattle");
    Fill(R"({"battle_log": {"101": {"finline": 0, "linesec": 9999}}})");
    OpenLine(4);
    const std::int64_t energy = Data().Player.Energy.Value;
    Roll();
    ASSERT_TRUE(AwaitFree());
    StepFrames(3);
    EXPECT_EQ(ClipOfLastDie(), "Rest");
    EXPECT_EQ(Data().Player.Energy.Value, energy);
    EXPECT_THAT(TextOf("Alert"), HasSubstr("has ended"));
}

TEST_F(RollTest, TheScreensOfARollOpenThoughThePlayerHasLeftItsDice) {
    const std::string news = R"({"move": {"slots": [7, 7, 7], "type": 7, "val": 1}, "levelup_rewards": {"en": 5},
                                 "player": {"lvl": 2, "en": 177}})";
    const auto leave = [this] {
        Tap("LineHeader/Back");
        StepSeconds(0.5);
    };
    const auto expectScreens = [this] {
        const auto energy = [this] { return TextOf("TopMenu/Energy/Amount"); };
        ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
        StepSeconds(1.5);
        EXPECT_THAT(energy(), Not(StartsWith("177/"))) << "the new level's energy comes when it is collected";
        Tap("LevelUp/Collect");
        EXPECT_TRUE(StepUntil([&] { return energy().starts_with("177/"); }));
        SendGift();
        StepSeconds(4);
        EXPECT_FALSE(IsShown("GiftSend") || IsShown("LevelUp")) << "once is enough";
    };
    Open();
    Answer(SendGiftTask);
    Answer("logged/player/void");
    Answer(MoveTask, news);
    Roll();
    Settle();
    StepFrames(5);
    leave();
    expectScreens();

    OpenLine();
    Control("silence on");
    Roll();
    leave();
    EXPECT_FALSE(IsShown("LevelUp"));
    Control("silence off");
    Fill(fmt::format(R"({{"req_id": {}, {})", _server.Requests().back().Id, news.substr(1)));  // the roll's answer
    expectScreens();
}

TEST_F(RollTest, ARefusedRollGivesTheEnergyBack) {
    Open();
    const std::int64_t energy = Data().Player.Energy.Value;
    Answer(MoveTask, R"({"ysmg": "Not now."})");
    Roll();
    EXPECT_EQ(Data().Player.Energy.Value, energy - 1);
    Settle();
    EXPECT_EQ(Data().Player.Energy.Value, energy);
    ASSERT_TRUE(AwaitFree());
}

TEST_F(RollTest, TheMultiplierIsKeptAndWithoutEnergyAnOfferIsAskedFor) {
    Open();
    EXPECT_THAT(TextOf("Multiplier/Tooltip"), EndsWith("\nx2"));
    TakePictures("multiplier-news");
    StepSeconds(3);
    for (const int stored : {99, -1}) {
        LocalData().RollMultiplier.Set(stored);
        Button().Multiplier().SetEnabled(false);
        Button().Multiplier().SetEnabled(true);
        EXPECT_EQ(TextOf("RollArea/Multiplier"), "x1");
        EXPECT_FALSE(IsShown("Multiplier/Tooltip")) << "it has been told";
    }
    Command("energy 200");
    Tap("RollArea/Multiplier");
    Tap("RollArea/Multiplier");
    EXPECT_EQ(TextOf("RollArea/Multiplier"), "x5");
    EXPECT_EQ(LocalData().RollMultiplier.Get(), 2);

    const std::pair<const char*, const char*> taps[] = {
        {"energy 199", "x1"}, {"energy 199", "x2"}, {"energy 199", "x1"}, {"energy 200", "x2"}, {"energy 200", "x5"}};
    for (const auto& [energy, multiplier] : taps) {
        Command(energy);
        Tap("RollArea/Multiplier");
        EXPECT_EQ(TextOf("RollArea/Multiplier"), multiplier) << energy;
    }

    Command("energy 3");
    TakeMoves();
    Roll();
    EXPECT_EQ(TakeMoves(), 1);
    StepSeconds(0.5);
    EXPECT_NE(ClipOfLastDie(), "Spin");
    EXPECT_EQ(Data().Player.Energy.Value, 3);
    ASSERT_TRUE(StepUntilShown("EnergyBattleOffer", 12));

    PanelsManager::GetShowedPanel(PanelType::EnergyBattleOffer)->Close();
    StepSeconds(0.5);
    Command("energy 5");
    Roll();
    EXPECT_EQ(TakeMoves(), 1) << "enough to the point, though the offer runs on";
}

struct KestrowRollTest : RollTest {
    KestrowRollTest() : RollTest("kestrow") {}
};

TEST_F(KestrowRollTest, ReelsCreepPastAMissedWinAndTheServerMayAskForCards) {
    Open();
    AnswerWith(R"("slots": [2, 2, 7], "type": 4, "val": 1)");
    Roll();
    ASSERT_TRUE(StepUntil([this] { return ClipOfLastDie() == "Creep"; }));
    EXPECT_EQ(StateOf("Die3/AlmostWin"), static_cast<int>(RollSlotType::Crit));
    const std::set faces{StateOf("Die3/Result"), StateOf("Die3/Next"), StateOf("Die3/Previous"), StateOf("Die3/Link")};
    EXPECT_EQ(faces.size(), 4u);
    EXPECT_NE(StateOf("Die3/Link"), static_cast<int>(RollSlotType::Crit));
    ASSERT_TRUE(AwaitFree());

    Fill(R"({"static_gamesettings": {"dices_style": 1}})");
    Roll();
    StepSeconds(0.7);
    TakePicture("kestrow-cards");
    EXPECT_TRUE(IsShown("Die1/Card/Front") && IsShown("Die3/Card/Back") && !IsShown("Machine"));
    const auto back = Find("Die3/Card/Back")->Get<Image>();
    const Sprite plain = back->GetSprite();
    Fill(R"({"player": {"skin": [501, 526, 0, 0, 491, 0, 0]}})");
    EXPECT_TRUE(WaitUntil([&] { return back->GetSprite() && back->GetSprite() != plain; }));  // the item worn as hair
    LocalData().ForcedDicesStyle.Set(0);
    StepFrames(2);
    EXPECT_TRUE(IsShown("Machine"));
}

TEST_F(RollTest, AGiftsAmountIsNegativeForALossAndHiddenWithoutOne) {
    SceneObject& row = Show(R"({"use": "Widgets/GiftRewardSlot"})");
    row.Get<GiftRewardSlot>()->Setup(GiftType::XpLost, 50);
    EXPECT_EQ(TextOf("GiftReward/Amount"), "-50");
    for (const auto& [type, amount] : {std::pair(GiftType::XpProtect, 5), {GiftType::None, 5}, {GiftType::Xp, 0}}) {
        row.SetActive(true);
        row.Get<GiftRewardSlot>()->Setup(type, amount);
        EXPECT_FALSE(row.IsActive());
    }
}

}  // namespace
}  // namespace Velmora
