#include "client/shell/panels/PanelsManager.h"
#include "client/shell/rewards/ItemAnimator.h"
#include "client/shell/rewards/ItemSlot.h"
#include "client/shell/rewards/RateUsPopup.h"
#include "client/shell/rewards/RewardsPopup.h"
#include "engine/input/Button.h"
#include "engine/input/InputField.h"
#include "engine/motion/Animator.h"
#include "engine/platform/Application.h"
#include "engine/text/Label.h"
#include "game/runtime/GameEvents.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

template <class Kind, class... Values>
std::shared_ptr<ItemConfig> Item(Values... values) {
    return std::make_shared<Kind>(values...);
}

std::shared_ptr<ItemConfig> Marked(std::shared_ptr<ItemConfig> item, bool ItemConfig::*flag) {
    (*item).*flag = true;
    return item;
}

// The pictures by their objects' names (a mark by its add-on's), and the texts.
std::string Seen(const SceneObject& object) {
    std::string seen;
    for (const auto& child : object.Children()) {
        if (!child->IsActive()) continue;
        if (child->Get<ItemBase>() || child->Name == "Unknown" || object.Name == "Gender") seen += child->Name + " ";
        if (object.Name == "Legendary" || object.Name == "Taken") seen += object.Name + " ";
        if (const auto label = child->Get<Label>(); label && !label->Text().empty()) seen += label->Text() + " ";
        seen += Seen(*child);
    }
    return seen;
}

class RewardsTest : public ShellTest {
protected:
    RewardsTest() {
        GoHome();
        Answer("logged/player/void");  // the server's player has other values
        Fill(R"({"player": {"en": 100, "gems": 10, "lvl": 4, "xp": 900, "xp0": 600, "xp1": 1000},
                 "setup": {"ratepopup_en": 30},
                 "static_skins": [{"id": 901, "t": 5, "q": 4, "fm": 1, "fi": 1101}, {"id": 902, "t": 6, "q": 3, "ff": 1},
                                  {"id": 903, "t": 7, "q": 1, "fm": 1, "ff": 1}, {"id": 904, "t": 8, "fm": 1, "ff": 1},
                                  {"id": 905, "t": 10}],
                 "player_skins": {"902": {}, "903": {}, "904": {}}})");
        StepSeconds(2);
    }

    std::string BarShows() {
        return fmt::format("{} {}", TextOf("TopMenu/Energy/Amount"), TextOf("TopMenu/Gems/Amount"));
    }
    void LetIconsFly() { StepSeconds(4); }
    void OpenRating() {
        PanelsManager::Show(PanelType::RateUsPopup);
        ASSERT_TRUE(StepUntilShown("RateUsPopup/Question"));
        StepSeconds(0.5);
        TakeRequests();
    }
    std::vector<std::string> Ratings() {
        Settle();
        auto requests = TakeRequests();
        std::erase_if(requests, [](const std::string& request) { return !request.starts_with(RateTask); });
        return requests;
    }

    static constexpr std::string_view RateTask = "logged/player/addrate";
};

TEST_F(RewardsTest, ASlotShowsEachKindOfRewardAndNothingOfTheOneBefore) {
    const std::pair<std::shared_ptr<ItemConfig>, std::string> cases[] = {
        {Item<EnergyItemConfig>(25), "Energy +25 "},
        {Marked(Item<GemItemConfig>(40), &ItemConfig::Duplicate), "Gem +40 Duplicate "},
        {Item<XpItemConfig>(12500), "Xp +12.5k "},
        {Item<XpPercentItemConfig>(12.5f), "Xp +50 "},
        {Item<AttackPointsItemConfig>(300), "AttackPoints +300 "},
        {Item<SeasonPointsItemConfig>(8), "SeasonPoints +8 "},
        {Item<SkinItemConfig>(901, 1), "Legendary Skin Male Armour "},
        {Item<SkinItemConfig>(902, 2), "Skin Unknown Female x2 Weapon Owned "},
        {Item<SkinItemConfig>(903, 1), "Skin Unknown Mount "},
        {Item<SkinItemConfig>(904, 1), "Skin Key "},
        {Item<SkinItemConfig>(905, 1), "Skin Unknown Event key "},
        {Item<SkinItemConfig>(999, 1), "Skin Unknown Item "},
        {Marked(Item<EnergyItemConfig>(5), &ItemConfig::IsTaken), "Energy +5 Taken "}};

    RewardsPopup::Config all{.Label = "Every kind"};
    for (const auto& [item, seen] : cases) all.Rewards.push_back(item);
    PanelsManager::Show(PanelType::RewardsPopup, all);
    ASSERT_TRUE(StepUntilShown("RewardsPopup"));
    TakePictures("item-slots");

    const Ref<ItemSlot> slot = Find("RewardsPopup")->GetBelow<ItemSlot>();
    EXPECT_THAT(Seen(*Find("RewardsPopup")), testing::Not(testing::HasSubstr("Owned")));  // it has only just come
    slot->Object().Find("Owned")->SetActive(true);
    for (const auto& [item, seen] : cases) {
        slot->Setup(item.get());
        Settle();
        EXPECT_EQ(Seen(slot->Object()), seen);
    }
    slot->Setup(nullptr);
    EXPECT_EQ(Seen(slot->Object()), "");
    EXPECT_TRUE(slot->GetExtension<ItemAnimatorExtension>()->Animator);
}

TEST_F(RewardsTest, AnItemFliesByTheMiddleToItsPlaceAndEachFlightTellsItsCaller) {
    int first = 0, second = 0;
    GameServices::GetService<ShopItemAnimator>()->Animate({200, 300}, 901, Late([&] { ++first; }));
    const Ref<SceneObject> item = Find("ToShop/Item");
    EXPECT_NEAR(item->WorldPosition().X, 200, 0.01);
    EXPECT_NEAR(item->WorldPosition().Y, 300, 0.01);
    StepSeconds(1.5);
    EXPECT_NEAR(item->WorldPosition().X, 0, 0.01);
    EXPECT_NEAR(item->WorldPosition().Y, 0, 0.01);
    TakePicture("item-flight");
    StepSeconds(1.3);
    EXPECT_EQ(first, 0);
    StepSeconds(0.4);
    EXPECT_EQ(first, 1);
    EXPECT_FALSE(item->IsActive());
    EXPECT_NEAR(item->WorldPosition().Y, Find("ToShop")->WorldPosition().Y, 0.01);

    const auto toHero = GameServices::GetService<HeroItemAnimator>();
    toHero->Animate({}, 901, Late([&] { ++first; }));
    toHero->Animate({}, 999, Late([&] { ++second; }));
    EXPECT_TRUE(IsShown("ToHero/Item"));
    StepSeconds(3.2);
    EXPECT_EQ(first, 2);
    EXPECT_EQ(second, 1);
}

TEST_F(RewardsTest, TheRewardsOfALevelUpMoveOnlyOnCollect) {
    Fill(R"({"player": {"en": 150, "gems": 15, "lvl": 5, "xp": 1200, "xp0": 1000, "xp1": 1500},
             "levelup_rewards": {"en": 50, "gems": 5, "attack": [120, 135], "crit": [360, 405]}})");
    ASSERT_TRUE(StepUntilShown("LevelUp"));
    EXPECT_EQ(TextOf("LevelUp/Experience"), "0/500");
    LetIconsFly();
    TakePictures("level-up");
    EXPECT_EQ(TextOf("LevelUp/Level"), "5");
    EXPECT_EQ(Find("LevelUp/Hero/Skeleton")->Get<Animator>()->CurrentClip("Face"), "Happy");
    EXPECT_EQ(TextOf("LevelUp/Experience"), "200/500");
    EXPECT_EQ(Seen(*Find("LevelUp/Attack")), "Attack 120 +15 ");
    EXPECT_EQ(Seen(*Find("LevelUp/Crit")), "Critical attack 360 +45 ");
    EXPECT_EQ(TextOf("LevelUp/Energy") + TextOf("LevelUp/Gem"), "+50+5");
    EXPECT_EQ(BarShows(), "100/100 10");

    Data().BattleMove.WasLevelUp = true;
    Tap("LevelUp/Collect");
    LetIconsFly();
    EXPECT_EQ(BarShows(), "150/100 15");
    EXPECT_FALSE(IsShown("LevelUp"));
    EXPECT_FALSE(Data().BattleMove.WasLevelUp);
}

TEST_F(RewardsTest, AGiftReachesTheBarWhenItsPopupCloses) {
    Fill(R"({"deep_energy": 25, "player": {"en": 125}})");
    ASSERT_TRUE(StepUntilShown("RewardsPopup"));
    LetIconsFly();
    TakePictures("gift");
    EXPECT_EQ(Seen(*Find("RewardsPopup/Rewards")), "Energy +25 ");
    EXPECT_EQ(BarShows(), "100/100 10");
    Tap("RewardsPopup/Collect");
    LetIconsFly();
    EXPECT_EQ(BarShows(), "125/100 10");
    EXPECT_FALSE(IsShown("RewardsPopup"));
}

TEST_F(RewardsTest, AGiftAndALevelUpInOneDocumentBothReachTheBar) {
    Fill(R"({"deep_energy": 25, "levelup_rewards": {"en": 50, "gems": 5}, "player": {"en": 175, "gems": 15}})");
    ASSERT_TRUE(StepUntil([this] { return IsShown("RewardsPopup") && IsShown("LevelUp"); }));
    for (const char* button : {"RewardsPopup/Collect", "LevelUp/Collect"}) {
        LetIconsFly();
        Tap(button);
    }
    LetIconsFly();
    EXPECT_FALSE(IsShown("RewardsPopup") || IsShown("LevelUp"));
    EXPECT_EQ(BarShows(), "175/100 15");
}

TEST_F(RewardsTest, APopupThatIsTakenOffReleasesWhatItHoldsAndNothingFlies) {
    const struct {
        const char *News, *Popup, *Bar;
    } cases[] = {{R"({"deep_energy": 25, "player": {"en": 125, "gems": 12}})", "RewardsPopup", "125/100 12"},
                 {R"({"levelup_rewards": {"en": 652}, "player": {"en": 777, "gems": 15}})", "LevelUp", "777/100 15"}};
    for (const auto& c : cases) {
        Fill(c.News);
        ASSERT_TRUE(StepUntilShown(c.Popup));
        Core().GetService<PanelsManager>()->ForceCloseAllPanels();
        PanelsManager::Show(PanelType::Main);
        StepFrames(3);
        for (const char* icons : {"TopMenu/Energy/FlyIn", "TopMenu/Gems/FlyIn"})
            EXPECT_THAT(Find(icons)->Children(), IsEmpty()) << c.Popup;
        StepSeconds(1.1);
        EXPECT_EQ(BarShows(), c.Bar);
    }
}

TEST_F(RewardsTest, OnlyTheFirstWayOutOfTheRatingCountsUntilItsAnswerIsLost) {
    Answer(RateTask);
    OpenRating();
    Control("silence on");
    for (const char* button : {"RateUsPopup/Great", "RateUsPopup/Great", "RateUsPopup/Close"}) Tap(button);
    StepFrames(2);
    std::vector<std::string> requests;
    ASSERT_TRUE(WaitUntil([&] { return !(requests = TakeRequests()).empty(); }));
    EXPECT_THAT(requests, ElementsAre(testing::HasSubstr("Great!")));

    bool isBack = false;
    Listen<RefreshDataEventData>([&] { isBack = true; });
    Control("silence off");
    Control("drop");
    ASSERT_TRUE(WaitUntil([&] { return isBack; }));
    Settle();
    StepSeconds(1);
    Tap("RateUsPopup/Close");
    EXPECT_THAT(Ratings(), ElementsAre(testing::HasSubstr("No thanks")));
    Problems();  // the connection's own
}

TEST_F(RewardsTest, FiveStarsLeadToTheStoreAndGiveTheEnergy) {
    std::vector<std::string> opened;
    Application::Current().OpenUrl = [&](const std::string& address) { return opened.push_back(address), true; };
    Answer(RateTask, R"({"player": {"en": 130}})");
    OpenRating();
    TakePictures("rate-us");
    EXPECT_EQ(Seen(*Find("RateUsPopup/Reward")), "Energy +30 ");
    Tap("RateUsPopup/Great");
    EXPECT_THAT(Ratings(), ElementsAre(R"(logged/player/addrate {"email":"","message":"Great!","stars":5})"));
    LetIconsFly();
    EXPECT_THAT(opened, IsEmpty());
    EXPECT_EQ(TextOf("Alert"), GameServices::Localization()->Translate("I_NO_STORE_PAGE"));
    EXPECT_EQ(BarShows(), "130/100 10");
    EXPECT_FALSE(IsShown("RateUsPopup"));
    EXPECT_EQ(LocalData().RateUsPopupShownCount.Get(), 1);
}

TEST_F(RewardsTest, FeedbackNeedsAnAddressAndATextAndCanBeSentAgainWhenRefused) {
    Answer(RateTask, R"({"ysmg": "Not now."})");
    OpenRating();
    Tap("RateUsPopup/FourOrLess");
    StepFrames(1);
    const Ref<Button> button = Find("RateUsPopup/Send")->Get<Button>();
    const auto send = [&](const std::string& email, const std::string& text) {
        Find("RateUsPopup/Email")->Get<InputField>()->SetText(email);
        Find("RateUsPopup/Suggestions")->Get<InputField>()->SetText(text);
        button->OnClick();  // no frame passes, in which the answer could come
    };
    send("Me <a@b.example>", "More dragons");
    TakePictures("rate-us-form");
    EXPECT_EQ(TextOf("Alert"), GameServices::Localization()->Translate("T_RATE_US_INVALID_EMAIL"));
    send("a@b.example", "");
    EXPECT_EQ(TextOf("Alert"), GameServices::Localization()->Translate("T_RATE_US_NO_FEEDBACK"));
    EXPECT_THAT(Ratings(), IsEmpty());

    send("a@b.example", "More dragons");
    EXPECT_FALSE(button->IsInteractable());
    EXPECT_THAT(Ratings(),
                ElementsAre(R"(logged/player/addrate {"email":"a@b.example","message":"More dragons","stars":4})"));
    EXPECT_TRUE(button->IsInteractable());
    Answer(RateTask);
    Tap("RateUsPopup/Send");
    EXPECT_THAT(Ratings(), ElementsAre(testing::HasSubstr("More dragons")));
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("RateUsPopup"));
}

TEST_F(RewardsTest, NoThanksPutsTheRatingOff) {
    Fill(R"({"static_gamesettings": {"rate_us_cancel_minutes": 1440}})");
    Answer(RateTask);
    OpenRating();
    Tap("RateUsPopup/Close");
    EXPECT_THAT(Ratings(), ElementsAre(R"(logged/player/addrate {"email":"","message":"No thanks","stars":-1})"));
    EXPECT_NEAR(LocalData().NextRateUsPopupTs.Get() - GameServices::GetCurrentTimestamp(), 24 * 3600, 5);

    OpenRating();  // while it fades out
    Tap("RateUsPopup/Close");
    EXPECT_EQ(Ratings().size(), 1u) << "its buttons work again";
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("RateUsPopup"));
}

TEST(MailAddressTest, OnlyABareAddressCounts) {
    for (const char* good : {"a@b.example", "first.last+game@mail.b.example", "jörg@müller.example", "a@localhost"})
        EXPECT_TRUE(IsBareMailAddress(good)) << good;
    for (const char* bad : {"", "a", "@b.example", "a@", "Me <a@b.example>", "<a@b.example>", " a@b.example",
                            "a@b.example\n", "a@b@c.example", "a@b.example,c", ".a@b.example", "a@b..example", "a@b."})
        EXPECT_FALSE(IsBareMailAddress(bad)) << bad;
}

}  // namespace
}  // namespace Velmora
