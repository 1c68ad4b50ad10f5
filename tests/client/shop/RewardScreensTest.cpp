// Gifts, the daily reward and chests, in the real scene against the local world.
#include "client/shop/chests/ChestRules.h"
#include "client/shop/chests/ChestTryOn.h"
#include "client/shop/daily/DailyWeek.h"
#include "engine/canvas/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "tests/support/client/PlayerScreensTest.h"

#include <fmt/ranges.h>

namespace Velmora {
namespace {

using namespace testing;

struct RewardScreensTest : PlayerScreensTest {
    std::int64_t Now() { return GameServices::GetCurrentTimestamp(); }

    // ---- Gifts
    void PushGift(int id, std::string_view members, int secondsLeft = 3600) {
        Fill(fmt::format(R"({{"gifts": {{"{}": {{"ts": {}, "expts": {}, {}}}}}}})", id, Now() + id, Now() + secondsLeft,
                         members));
        Rest();
    }
    void RemoveGiftsAndMessages() {
        for (const auto& gift : Data().Gifts.GetGifts())
            Fill(fmt::format(R"({{"gifts": {{"{}": {{"del": 1}}}}}})", gift->Id));
        for (const auto& message : Data().PlayerMessages.GetMessages())
            Fill(fmt::format(R"({{"player_messages": {{"{}": {{"del": 1}}}}}})", message->Id));
        Fill(R"({"unread_messages": 0})");
        Rest();
    }

    // ---- The daily reward
    void BeginDay() {
        Open(PanelType::Gifts);
        const std::int64_t reset = Data().Player.DailyReloadTimestamp.Value;
        Control("nextday");
        ASSERT_TRUE(StepUntil([&] { return Data().Player.DailyReloadTimestamp.Value > reset; }));
        Do("Gifts/CloseButton");
        Rest();
    }

    // ---- Chests
    void LookAtChest(int index) {
        Open(PanelType::Shop);
        SceneObject& slot = *Find("ChestSlots")->Children().at(index);
        ScrollTo(slot);
        Tap(slot);
        ASSERT_TRUE(StepUntilShown("ChestPreview/Model/Chest"));
        Rest();
    }
    int RevealedPlaces() {
        return static_cast<int>(std::ranges::count_if(Find("Places")->Children(), [](const auto& place) {
            return place->Find("Mover")->Placement.Scale.X > 0 && place->Find("Card")->IsActive();
        }));
    }
    int WatchReveal() {  // how many items are presented
        int presented = 0;
        while (StepUntil([&] { return IsShown("GreatFind/Next") || IsShown("Continue"); }) && !IsShown("Continue")) {
            Tap("GreatFind/Next");
            ++presented;
        }
        EXPECT_TRUE(IsShown("Continue"));
        return presented;
    }
};
IN_BOTH_PRODUCTS(RewardScreensTest);

struct RewardMishapsTest : RewardScreensTest {};
INSTANTIATE_TEST_SUITE_P(, RewardMishapsTest, Values("velmora"));

TEST_P(RewardScreensTest, TheGiftsEmptyRowByRow) {
    EXPECT_TRUE(IsShown("GiftsButton/Dot"));
    Do("GiftsButton");
    Pictures("gifts");
    ScrollTo("Gift/XpLost");
    EXPECT_EQ(Find("Gift/XpLost")->Parent()->Parent()->Parent()->Find("Reward1")->GetBelow<Label>()->Text(), "-50");
    Pictures("gifts-more");
    Press("Message/Read");
    EXPECT_TRUE(IsShown("PlayerMessagePopup"));
    PanelsManager::GetShowedPanel(PanelType::PlayerMessagePopup)->Close();
    Rest();
    EXPECT_THAT(Problems(), Each(HasSubstr("message image")));  // the world lacks one on purpose

    const std::int64_t gems = Data().Player.Gems.Value, energy = Data().Player.Energy.Value;
    for (int row = 0; row < 5; ++row) {
        Press("Gift/Collect");
        if (!IsShown("UseAttackPoints")) continue;
        EXPECT_THAT(TextOf("Opponent/Name"), AllOf(Not(IsEmpty()), Ne(TextOf("Own/Name"))));
        Pictures("use-attack-points");
        Do("UseAttackPoints/Use");
    }
    EXPECT_FALSE(IsShown("Gift/Collect"));
    EXPECT_THAT(Requests("collectgift"), SizeIs(5));
    EXPECT_EQ(Data().Player.Gems.Value, gems + 15);
    EXPECT_EQ(Data().Player.Energy.Value, energy + 55);

    RemoveGiftsAndMessages();
    EXPECT_TRUE(IsShown("NoGifts"));
    Pictures("gifts-none");
}

TEST_P(RewardMishapsTest, ARowCollectsTheGiftThatWasPressedAndOnlyOnce) {
    RemoveGiftsAndMessages();
    EXPECT_FALSE(IsShown("GiftsButton/Dot") || IsShown("GiftsButton/Count"));
    PushGift(11, R"("layout": 1, "type": 3, "cnt": 9)", 25 * 3600);
    EXPECT_TRUE(IsShown("GiftsButton/Dot")) << "unseen";
    Do("GiftsButton");
    EXPECT_FALSE(IsShown("Gift/Clock") || IsShown("Gift/Countdown/Plate"));
    Do("Gifts/CloseButton");
    EXPECT_EQ(TextOf("GiftsButton/Count"), "1");
    Fill(R"({"unread_messages": 1})");
    EXPECT_TRUE(IsShown("GiftsButton/Dot") && !IsShown("GiftsButton/Count"));

    Do("GiftsButton");
    Answer("logged/player/collectgift");
    Answer("logged/player/getprofile", R"({"pinfo": {"7777": {"name": ""}}})");
    Do("Gift/Collect");
    PushGift(12, R"("layout": 1, "type": 2, "cnt": 9, "sender": 7777)", 23 * 3600);
    EXPECT_THAT(Requests("7777"), SizeIs(1)) << "though the profile has no name";
    Do("UseAttackPoints/Use");
    EXPECT_THAT(Requests("collectgift"), ElementsAre(HasSubstr(":11")));
    EXPECT_TRUE(IsShown("Gift/Clock") && IsShown("Gift/Countdown/Plate"));

    // What is refused is back in its row, and can be tried again.
    Answer("logged/player/collectgift", R"({"ysmg": "no"})");
    Answer("logged/player/getgifts", fmt::format(R"({{"gifts": {{"12": {{"ts": {}, "expts": {}, "layout": 1, "type": 2,
        "cnt": 9}}}}}})",
                                                 Now(), Now() + 3600));
    for (int attempt = 0; attempt < 2; ++attempt) {
        Do("Gift/Collect");
        EXPECT_THAT(Requests("collectgift"), ElementsAre(HasSubstr(":12")));
    }
    RemoveGiftsAndMessages();

    PushGift(13, R"("layout": 99, "type": 99, "cnt": 1)");
    EXPECT_FALSE(IsShown("Gift/Collect"));

    PushGift(14, R"("layout": 1, "type": 3, "cnt": 9)");
    Data().Player.GuildId.Set(0);
    Do("Gift/Collect");
    EXPECT_THAT(Alert(), HasSubstr("must be in a battle"));
    EXPECT_FALSE(IsShown("UseAttackPoints"));
}

TEST_P(RewardMishapsTest, WhoeverGoesOnTappingCollectsOneGiftAfterTheOther) {
    RemoveGiftsAndMessages();
    for (int id = 21; id <= 26; ++id) PushGift(id, R"("layout": 1, "type": 2, "cnt": 9)");
    Do("GiftsButton");
    Answer("logged/player/collectgift");
    const Vector2 firstRow = Find("Gift/Collect")->WorldPosition();
    for (int tap = 0; tap < 4; ++tap) {
        Tap(firstRow);
        Settle();
        StepSeconds(0.25);
    }
    EXPECT_THAT(Requests("collectgift"), SizeIs(4));

    StepSeconds(0.5);
    Tap(firstRow);
    Settle();
    Tap(firstRow);
    Settle();
    EXPECT_THAT(Requests("collectgift"), SizeIs(1)) << "a double tap collects one";
}

TEST_P(RewardScreensTest, TheFirstHomeScreenOfADayBringsItsReward) {
    for (int day = 1; day <= 3; ++day) {
        BeginDay();
        if (day == 3) Pictures("daily");
        const std::string energy = TextOf("TopMenu/Energy/Amount");
        Do("Day7");
        Tap(fmt::format("Day{}", day));
        Do("DailyRewards/Claim");
        EXPECT_EQ(TextOf("TopMenu/Energy/Amount"), energy) << "until the gains fly";
        ASSERT_TRUE(StepUntil([&] { return !IsShown("DailyRewards"); }));
        EXPECT_THAT(Requests("daily"), SizeIs(1));
        EXPECT_EQ(Data().Player.LastClaimedDailyRewardDay.Value, day);
        StepSeconds(2);
    }
    EXPECT_EQ(TextOf("TopMenu/Energy/Amount"), "145/100");
}

TEST_P(RewardScreensTest, TheNextRewardIsCountedAnewWhenMidnightPassesOverTheOpenPopup) {
    BeginDay();
    const auto tell = [&](std::int64_t seconds) {
        Fill(fmt::format(R"({{"player": {{"nj_ts": {}}}}})", GameServices::GetCurrentTimestamp() + seconds));
        StepSeconds(0.1);
    };
    tell(-1);
    EXPECT_EQ(TextOf("DailyRewards/Countdown"), "");
    tell(5 * 3600 + 30);
    EXPECT_THAT(TextOf("DailyRewards/Countdown"), HasSubstr("5h"));
}

TEST_P(RewardMishapsTest, TheDailyRewardNeverHoldsThePlayer) {
    Answer("logged/player/collectdailyreward", R"({"ysmg": "no"})");
    BeginDay();
    LocalData().SeenFlashOfferPopups.clear();
    for (int refusal = 0; refusal < 2; ++refusal) Do("DailyRewards/Claim");
    Rest();
    EXPECT_FALSE(IsShown("DailyRewards")) << "refused";
    Do("FlashOfferPopup/CloseButton");  // the next of the queue

    Answer("logged/player/collectdailyreward", "");
    BeginDay();
    Requests("daily");
    Control("silence on");
    Tap("DailyRewards/Claim");
    ASSERT_TRUE(StepUntil([&] { return !Requests("daily").empty(); }));
    Control("silence off");
    Control("drop");
    StepSeconds(0.5);
    Rest();
    Rest();
    Do("Day1");
    EXPECT_TRUE(Data().Player.DailyRewardTaken.Value) << "after a lost answer";
    ASSERT_TRUE(StepUntil([&] { return !IsShown("DailyRewards"); }));

    Fill(R"({"static_dailyloginrewards": [{"day": 1}, {"day": 2}, {"day": 3}, {"day": 4}, {"day": 5}, {"day": 6}]})");
    BeginDay();
    PushGift(11, R"("layout": 1)");  // another pass of the queue
    EXPECT_FALSE(IsShown("DailyRewards"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("requesting at index: 0, but only 6 present")));
}

TEST_P(RewardMishapsTest, AReloadDoesNotHoldUpAClaimedReward) {
    BeginDay();
    Tap("DailyRewards/Claim");
    ASSERT_TRUE(StepUntil([this] { return Data().Player.DailyRewardTaken.Value; }));
    Control("drop");
    EXPECT_TRUE(StepUntil([this] { return !IsShown("DailyRewards"); }, 3));

    BeginDay();
    Control("mute logged/player/collectdailyreward");
    Requests("daily");
    Tap("DailyRewards/Claim");
    ASSERT_TRUE(WaitUntil([this] { return !Requests("daily").empty(); }));
    Control("drop");
    ASSERT_TRUE(WaitUntil([this] { return Data().Player.DailyRewardTaken.Value; }));
    EXPECT_TRUE(StepUntil([this] { return !IsShown("DailyRewards"); }, 3)) << "without a second tap";
}

TEST_P(RewardMishapsTest, TheDailyGainsWaitForALevelUp) {
    BeginDay();
    Do("DailyRewards/Claim");
    Open(PanelType::LevelUp);
    StepSeconds(2);
    EXPECT_TRUE(IsShown("DailyRewards"));
    Do("LevelUp/Collect");
    ASSERT_TRUE(StepUntil([&] { return !IsShown("DailyRewards"); }));
    EXPECT_TRUE(StepUntil([&] { return TextOf("TopMenu/Energy/Amount") == "120/100"; }));
}

TEST_P(RewardMishapsTest, TheEnergyOfANewLevelComesWhenItIsCollected) {
    RemoveGiftsAndMessages();
    PushGift(11, R"("layout": 1, "type": 1, "cnt": 9)", 3600);
    Answer("logged/player/collectgift", R"({"player": {"lvl": 2, "en": 177}, "levelup_rewards": {"en": 40}})");
    Answer("logged/player/void");
    Do("GiftsButton");
    Do("Gift/Collect");
    ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
    StepSeconds(2);
    EXPECT_THAT(TextOf("TopMenu/Energy/Amount"), Not(StartsWith("177/")));
    Do("LevelUp/Collect");
    EXPECT_TRUE(StepUntil([&] { return TextOf("TopMenu/Energy/Amount").starts_with("177/"); }));
}

TEST_P(RewardMishapsTest, TheWeekFollowsTheLastClaimedDay) {
    const struct {
        int Last;
        bool IsTaken;
        std::string Expected;  // the first day, the states, the next card
    } cases[] = {{0, false, "1 1222222 0"}, {6, false, "1 0000001 6"},  {7, false, "8 1222222 0"},
                 {9, true, "8 0022222 2"},  {14, false, "1 1222222 0"}, {15, false, ""}};
    Open(PanelType::Gifts);
    for (const auto& c : cases) {
        Fill(fmt::format(R"({{"player": {{"last_claimed_rew_day": {}, "dailyreward_tkn": {}}}}})", c.Last, c.IsTaken));
        std::string states;
        if (const auto week = WeekOf(Data().DailyLoginRewards, Data().Player)) {
            for (const auto& slot : week->Slots) states += std::to_string(static_cast<int>(slot.State));
            states = fmt::format("{} {} {}", int{week->Slots[0].Reward->Day.Value}, states, week->NextDay.value());
        }
        EXPECT_EQ(states, c.Expected) << c.Last;
    }
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Wrong lastBonusNo: 15, but only 14 present")));
}

TEST_P(RewardScreensTest, ChestsAreTriedOnPaidAndOpened) {
    Open(PanelType::Shop);
    ScrollTo("ChestSlots");
    Pictures("shop-chests");
    LookAtChest(1);
    EXPECT_EQ(TextOf("OpenTen/Price"), "10");
    EXPECT_FALSE(IsShown("NormalPrice") || IsShown("FreeOne"));
    EXPECT_TRUE(IsShown("OpenOne/Dull") && IsShown("OpenTen/Dull")) << "there is no key";
    EXPECT_NE(Find("OpenTen")->Get<Image>()->GetSprite(), Find("OpenOne")->Get<Image>()->GetSprite());
    Pictures("chest-event");
    if (_product == "velmora") {  // where the first item is a mount
        EXPECT_EQ(Find("TryOn")->Get<ChestTryOn>()->GetMount().Id.Value, 601u);
        Do("Featured1");
        EXPECT_NE(Find("TryOn")->Get<ChestTryOn>()->GetMount().Id.Value, 601u);
    }
    Do("OpenOne");
    EXPECT_THAT(Alert(), HasSubstr("enough keys"));
    Do("ChestPreview/CloseButton");
    StepSeconds(4);

    LookAtChest(0);
    EXPECT_TRUE(IsShown("FreeOne") && !IsShown("FreeTen"));
    Pictures("chest");
    const auto tryOn = Find("TryOn")->Get<ChestTryOn>();
    EXPECT_NE(tryOn->GetSkin(), Data().Player.Skin.Value);
    const auto ticked = [this] {
        std::string places;
        for (const char place : {'1', '2', '3', '4'})
            if (IsShown(fmt::format("Featured{}/Rim", place))) places += place;
        return places;
    };
    if (_product == "kestrow") {  // whose items are whole characters
        EXPECT_EQ(ticked(), "1");
        Do("Featured3");
        EXPECT_EQ(ticked(), "3");
    }
    for (const char place : ticked()) Do(fmt::format("Featured{}", place));
    EXPECT_EQ(ticked(), "");
    EXPECT_EQ(tryOn->GetSkin(), Data().Player.Skin.Value);

    Do("Contents");
    Do("ChestRewards/Chances");
    EXPECT_EQ(TextOf("Uncommon/Share"), "27.5%");
    Pictures("chest-contents");
    SetLanguage("de");
    EXPECT_EQ(TextOf("Uncommon/Share"), "27,5\u00a0%");
    SetLanguage("en");
    Do("ChestRewards/Tooltip");
    Do("ChestRewards/CloseButton");

    Gameplay().ServerActions.ExecuteServerCommand("setgems 360");
    Rest();
    Tap("OpenTen");
    ASSERT_TRUE(StepUntilShown("ChestOpening/Model/Chest"));
    StepSeconds(0.3);
    Tap("ChestOpening/CloseButton");
    PressKey(Key::Escape);
    ASSERT_TRUE(StepUntil([&] { return IsShown("Places") && RevealedPlaces() > 0; })) << "nobody leaves before that";
    EXPECT_EQ(RevealedPlaces(), 1);
    ASSERT_TRUE(StepUntilShown("GreatFind/Next"));
    Pictures("great-find");
    EXPECT_GE(WatchReveal(), 1);
    EXPECT_EQ(RevealedPlaces(), 10);
    Pictures("reveal");
    Do("Continue");

    for (int tap = 0; tap < 2; ++tap) Tap("FreeOne");  // only one is paid for
    WatchReveal();
    EXPECT_EQ(RevealedPlaces(), 1);
    Pictures("reveal-one");
    Do("Continue");
    EXPECT_EQ(TextOf("Keys/Count"), "8");
    EXPECT_THAT(Requests("openchest"),
                ElementsAre(HasSubstr(R"("ntimes":10,"for_key":0)"), HasSubstr(R"("ntimes":1,"for_key":1)")));
    Do("OpenTen");
    EXPECT_THAT(Alert(), HasSubstr("enough gems"));
}

TEST_P(RewardMishapsTest, AChestShowsItsOwnResultWheneverThatComes) {
    const auto result = [this](std::vector<std::string> records) {
        Fill(fmt::format(R"({{"chest_result": [{}]}})", fmt::join(records, ",")));
    };
    const std::string energy = R"({"en": 1})";
    LookAtChest(0);
    Answer("logged/player/openchest");

    Tap("FreeOne");  // the result comes before the screen and the model
    result({R"({"skin": 35})", R"({"skin": 35, "dupen": 7})", R"({"skin": 162})", R"({"skin": 277, "dupen": 5})"});
    Fill(R"({"levelup_rewards": {"en": 5}, "player": {"lvl": 2, "en": 177}})");
    EXPECT_EQ(WatchReveal(), 2);
    EXPECT_EQ(RevealedPlaces(), 4);
    EXPECT_THAT(TextOf("Duplicates"), HasSubstr("12"));
    EXPECT_FALSE(IsShown("LevelUp")) << "it would cover the finds";
    Do("Continue");
    ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
    EXPECT_THAT(TextOf("TopMenu/Energy/Amount"), Not(StartsWith("177/"))) << "not before it is collected";
    Do("LevelUp/Collect");

    Do("FreeOne");  // no result, an empty one, and at last too many rewards
    result({});
    StepSeconds(3);
    EXPECT_TRUE(IsShown("Chest/Closed") && RevealedPlaces() == 0);
    result(std::vector(12, energy));
    EXPECT_EQ(WatchReveal(), 0);
    EXPECT_EQ(RevealedPlaces(), 10);
    Do("Continue");

    Do("FreeOne");  // the result comes after the screen is closed
    Do("ChestOpening/CloseButton");
    result({energy, energy});
    Do("FreeOne");
    StepSeconds(2.5);
    EXPECT_EQ(RevealedPlaces(), 0);
    Do("ChestOpening/CloseButton");
    Do("ChestPreview/CloseButton");

    Fill(fmt::format(R"({{"season": {{"chests": [{{"id": 2, "e": {}}}]}}}})", Now() + 4));
    LookAtChest(1);
    Do("Contents");  // what was opened there stays
    _clock->Advance(5);
    StepSeconds(3);
    Do("ChestRewards/CloseButton");
    EXPECT_TRUE(StepUntil([&] { return !IsShown("ChestPreview"); }, 3)) << "its time has ended";
    EXPECT_EQ(std::ranges::count_if(Find("ChestSlots")->Children(), &SceneObject::IsActive), 1);

    LookAtChest(0);
    Do("FreeOne");
    Find("ChestOpening/Model/Chest")->Get<Animator>()->SetEnabled(false);  // as a model without its clip
    result({energy});
    StepSeconds(6);
    Do("ChestOpening/CloseButton");
    EXPECT_FALSE(IsShown("ChestOpening"));
    Do("ChestPreview/CloseButton");

    Fill(R"({"static_chests": [{"id": 1, "a3": 4055, "a6": 4055}]})");  // the still model for both
    LookAtChest(0);
    Do("FreeOne");
    result({energy});
    Do("ChestOpening/CloseButton");
    EXPECT_FALSE(IsShown("ChestOpening"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("was not found AnimatedChest")));
}

TEST_P(RewardMishapsTest, AChestThatWaitsCanBeLeftAtOnceAndShowsItsFindsAfterAPause) {
    LookAtChest(0);
    Control("silence on");
    Tap("FreeOne");
    ASSERT_TRUE(StepUntilShown("ChestOpening"));
    StepSeconds(0.5);
    Tap("ChestOpening/CloseButton");
    EXPECT_TRUE(StepUntil([this] { return !IsShown("ChestOpening"); }, 1));

    Tap("FreeOne");
    ASSERT_TRUE(StepUntilShown("ChestOpening"));
    Control("silence off");
    Answer("logged/player/backgroundrestore", R"({"chest_result": [{"en": 1}]})");
    const auto pause = [this] {
        for (const bool isPaused : {true, false}) Core().ApplicationController.NotifyApplicationPaused(isPaused);
    };
    pause();
    WatchReveal();
    EXPECT_EQ(RevealedPlaces(), 1);
    pause();
    Rest();
    EXPECT_TRUE(IsShown("Continue")) << "they have been seen";
}

TEST_P(RewardMishapsTest, AChestThatIsRefusedOrLostClosesAgain) {
    LookAtChest(0);
    Answer("logged/player/openchest", R"({"ysmg": "Not now"})");
    Tap("FreeOne");
    Rest();
    EXPECT_FALSE(IsShown("ChestOpening"));
    EXPECT_EQ(Alert(), "Not now");
    Answer("logged/player/openchest", "");

    Tap("FreeOne");  // the next chest must not show these finds
    WatchReveal();
    Do("Continue");
    Control("silence on");
    Tap("FreeOne");
    ASSERT_TRUE(StepUntilShown("ChestOpening"));
    for (const bool isPaused : {true, false}) Core().ApplicationController.NotifyApplicationPaused(isPaused);
    Control("silence off");
    Rest();
    EXPECT_FALSE(IsShown("ChestOpening"));
    EXPECT_TRUE(IsShown("ChestPreview"));
}

TEST(ChestRulesTest, KeysCountByChestAndGemsByPrice) {
    using enum ChestRefusal;
    const struct {
        bool IsEvent, UsingKey;
        int Amount;
        ChestMeans Means;
        ChestRefusal Expected;
    } cases[] = {{false, false, 1, {0, 50}, None},
                 {false, false, 10, {99, 90}, TooFewGems},
                 {false, true, 10, {9, 999}, TooFewKeys},
                 {false, true, 10, {10, 0}, None},
                 {false, true, 1, {5, 0, false}, NotForKeys},
                 {true, false, 10, {9, 999, false}, TooFewKeys},
                 {true, false, 10, {10, 0, false}, None}};
    for (const auto& c : cases) {
        Bridge::StaticChest chest;
        chest.IsEvent.Set(c.IsEvent);
        chest.Price.Set(50);
        chest.PriceX10.Set(100);
        chest.EventPriceX10.Set(30);
        EXPECT_EQ(CheckOpening(chest, c.Amount, c.UsingKey, c.Means), c.Expected) << &c - cases;
    }
}

}  // namespace
}  // namespace Velmora
