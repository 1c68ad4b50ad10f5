// The shop, the offers' popups and their buttons, in the real scene against the local world.
#include "client/shop/ShopPanel.h"
#include "client/shop/offers/ChainOfferPanel.h"
#include "client/shop/offers/EnergyBattleOffer.h"
#include "client/shop/offers/FlashOfferPopup.h"
#include "engine/input/Input.h"
#include "engine/text/Label.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/scroll/ScrollTools.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {
namespace {

using namespace testing;

constexpr int Flash = 925, Chain = 927;

struct ShopScreenTest : PlayerScreensTest {
    float PositionFor(std::string_view path) {
        return ScrollTools::GetVerticalCenter(Find("Shop/List")->Get<ScrollRectEx>(), Find(path));
    }
    bool IsCentered(std::string_view path) {
        return std::abs(Find("Shop/List")->Get<ScrollRectEx>()->NormalizedPosition().Y - PositionFor(path)) < 0.01f;
    }
    void Pay() {
        TapWhenShown("PaymentDialog/Pay");
        ASSERT_TRUE(StepUntilShown("RewardsPopup"));
        Rest();
    }
    void GiveGems(int amount) {
        Gameplay().ServerActions.ExecuteServerCommand(fmt::format("setgems {}", amount));
        Rest();
    }
    std::vector<std::string> Purchases() {
        std::vector<std::string> tasks = TakeTasks();
        std::erase_if(tasks, [](const std::string& task) {
            return task.find("offer") == task.npos && !task.ends_with("shopbuy");
        });
        return tasks;
    }
    SharedOffer OfferOf(int id) { return Gameplay().PlayerOffers().GetOffer(id); }
    std::int64_t Gems() { return Data().Player.Gems.Value; }
};
IN_BOTH_PRODUCTS(ShopScreenTest);

TEST_P(ShopScreenTest, SellsGemsAndEnergyAndGivesTheFreeGemsOnce) {
    EXPECT_TRUE(IsShown("ShopTab/Dot"));
    Do("TopMenu/Gems");
    EXPECT_TRUE(IsCentered("GemPacks")) << "though the special offers are new";
    EXPECT_FALSE(IsShown("ShopTab/Dot"));
    Do("TopMenu/Energy");
    EXPECT_TRUE(IsCentered("EnergyProducts"));
    EXPECT_EQ(TextOf("EnergyBanner/OldTime") + " " + TextOf("EnergyBanner/NewTime"), "1m 30s");
    Pictures("shop-energy");
    Fill(R"({"setup": {"rate_en": 300, "rate_en_pass": 270}})");
    EXPECT_EQ(TextOf("EnergyBanner/OldTime") + " " + TextOf("EnergyBanner/NewTime"), "5m 4m 30s");

    GiveGems(0);
    Purchases();
    Press("EnergySlot/Buy");
    EXPECT_THAT(Alert(), HasSubstr("enough gems"));
    EXPECT_THAT(Purchases(), ElementsAre("logged/player/biofferclick"));

    Press("FreeGemsSlot/Buy");
    EXPECT_EQ(Gems(), 10);
    EXPECT_THAT(Purchases(), ElementsAre("logged/offer/freeverify"));
    EXPECT_TRUE(IsShown("FreeGemsSlot/Next/Time") && !IsShown("FreeGemsSlot/Buy"));

    Press("GemsSlot/Buy");
    Do("PaymentDialog/Cancel");
    EXPECT_FALSE(IsShown("RewardsPopup"));
    Press("GemsSlot/Buy");
    Pay();
    EXPECT_EQ(TextOf("RewardsPopup/Title"), "Your purchase");
    EXPECT_TRUE(LocalData().ShowGuildRecommendationPanel);
    Do("RewardsPopup/Collect");
    EXPECT_EQ(Gems(), 90);

    const std::int64_t energy = Data().Player.Energy.Value;
    ScrollTo("EnergySlot/Buy");
    Tap("EnergySlot/Buy");
    Settle();
    Do("EnergySlot/Buy");
    EXPECT_EQ(Gems(), 70) << "though the answer came between the two of a double tap";
    EXPECT_EQ(Data().Player.Energy.Value, energy + 50);
    const Vector2 button = Find("EnergySlot/Buy")->WorldBounds().Center();
    Input::Current().QueuePress(button);
    Input::Current().QueueRelease(button);
    Do("EnergySlot/Buy");
    EXPECT_EQ(Gems(), 50) << "though both taps came in one frame";

    StepSeconds(2);
    ShopPanel::Show(ShopPanelScrollToFeaturedConfig{});
    EXPECT_TRUE(StepUntilShown("Featured/Artwork/Goods/Energy"));
    EXPECT_FALSE(IsShown("Featured/Gems")) << "though the artwork lists the goods";
    Pictures("shop");
}

TEST_P(ShopScreenTest, ThePaymentAsksForWhatTheCardPromises) {
    Do("BottomMenu/ShopTab");
    for (const char* list : {"Featured", "Wide"})
        for (const auto& card : Find(list)->Children()) {
            ScrollTo(*card);
            const std::string name = card->Find("Name")->Get<Label>()->Text();
            Tap(*card->Find("Buy"));
            Rest();
            EXPECT_EQ(TextOf("PaymentDialog/Product"), name);
            Do("PaymentDialog/Cancel");
        }
}

TEST_P(ShopScreenTest, AChainShowsEachNextOfferOnceAndFourOffersStandDense) {
    Do("BottomMenu/ShopTab");
    EXPECT_TRUE(IsCentered("Wide") && !IsShown("Dense/SpecialSlot"));
    Find("Wide")->Children().back()->Name = "Chain";  // it stands last
    Press("Chain/Buy");
    Pay();
    Do("RewardsPopup/Collect");
    ASSERT_TRUE(StepUntilShown("ChainOfferPanel"));
    EXPECT_EQ(TextOf("ChainOfferPanel/Number"), "160");
    StepSeconds(2);
    Pictures("chain-offer");

    LocalData().ShowGuildRecommendationPanel = false;
    Do("ChainOfferPanel/Buy");
    Pay();
    Do("RewardsPopup/Collect");
    EXPECT_EQ(TextOf("ChainOfferPanel/Number"), "1\u00a0000");
    EXPECT_FALSE(LocalData().ShowGuildRecommendationPanel);
    Do("ChainOfferPanel/CloseButton");

    Press("Featured/Buy");
    Pay();
    Do("RewardsPopup/Collect");
    EXPECT_FALSE(IsShown("ChainOfferPanel") || IsShown("Featured/SpecialSlot"));
    EXPECT_EQ(Data().SkinsInventory.Get(153)->Amount.Value, 19);

    Fill(R"({"offers": {"990": {"typ": "Flash", "pr": 30}},
             "static_gamesettings": {"swap_gems_and_energy_in_shop": true, "reverse_shop_offers_order": true}})");
    for (int opening = 0; opening < 2; ++opening) {
        Open(PanelType::Main);
        Open(PanelType::Shop, ShopPanelScrollToSpecialsConfig{});
        EXPECT_LT(Find("GemsGroup")->SiblingIndex(), Find("EnergyGroup")->SiblingIndex());
    }
    EXPECT_TRUE(IsShown("Dense/Waiting") && !IsShown("Wide/SpecialSlot") && !IsShown("EnergyBanner"));
    EXPECT_EQ(TextOf("GemsSlot/Number"), "1\u00a0800");
    EXPECT_EQ(TextOf("EnergySlot/Number"), "400");
    Pictures("shop-dense");
    EXPECT_THAT(Problems(), AllOf(Not(IsEmpty()), Each(HasSubstr("cannot load bundle with id: 0"))));
}

struct OfferButtonsTest : ShopScreenTest {};
INSTANTIATE_TEST_SUITE_P(, OfferButtonsTest, Values("velmora"));

TEST_P(OfferButtonsTest, EachPopupAnswersRefusalsAndFreeOffersInItsOwnWay) {
    const std::vector<std::string> nothing, claim{"logged/offer/freeverify"};
    const struct {
        const char *Popup, *Record, *Answer, *Alert;
        std::vector<std::string> Requests;
        bool Stays;
    } cases[] = {
        {"FlashOfferPopup", R"("pr": 1, "exp": 5, "lim": 1, "cnt": 1)", "{}", "has ended", nothing, false},
        {"FlashOfferPopup", R"("pr": 1, "exp": 0, "lim": 1, "cnt": 1)", "{}", "again", nothing, true},
        {"FlashOfferPopup", R"("pr": 0, "exp": 0, "lim": 0)", R"({"ysmg": "no"})", "", claim, true},
        {"FlashOfferPopup", R"("pr": 0, "exp": 0, "lim": 0)", "{}", "", claim, false},
        {"ChainOfferPanel", R"("pr": 1, "exp": 5)", "{}", "has ended", nothing, false},
        {"ChainOfferPanel", R"("pr": 0, "exp": 0, "lim": 0)", "{}", "", claim, true},
    };
    const SharedOffer offer = OfferOf(Chain);
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("{} {} {}", c.Popup, c.Record, c.Answer));
        Fill(fmt::format(R"({{"offers": {{"{}": {{{}}}}}}})", Chain, c.Record));
        Answer("logged/offer/freeverify", c.Answer);
        if (std::string_view(c.Popup) == "ChainOfferPanel")
            Open(PanelType::ChainOfferPanel, ChainOfferPanel::Config{offer});
        else
            Open(PanelType::FlashOfferPopup, FlashOfferPopup::Config{{}, offer});
        Do(fmt::format("{}/Buy", c.Popup));
        EXPECT_THAT(Alert(), HasSubstr(c.Alert));
        EXPECT_EQ(Purchases(), c.Requests);
        EXPECT_EQ(IsShown(c.Popup), c.Stays);
    }
    Do("ChainOfferPanel/CloseButton");

    GiveGems(20);
    StepSeconds(2);
    Fill(fmt::format(R"({{"shop_promo": {{"3": {}}}}})", GameServices::GetCurrentTimestamp() + 900));
    Open(PanelType::EnergyBattleOffer,
         EnergyBattleOffer::Config{Gameplay().PlayerOffers().EnergyOffers.GetPromoOffer()});
    Pictures("energy-offer");
    Do("EnergyBattleOffer/Buy");  // which the server has never promoted
    EXPECT_THAT(Purchases(), ElementsAre("logged/player/shopbuy"));
    EXPECT_FALSE(IsShown("EnergyBattleOffer"));
    EXPECT_EQ(Gems(), 20);
}

TEST_P(OfferButtonsTest, ASpecialOfferIsSoldWhateverBecomesOfItsPictureAndMayBeFree) {
    constexpr int Featured = 924, Unknown = 987654, StillChest = 4055;
    for (const int picture : {Unknown, StillChest}) {
        Fill(fmt::format(R"({{"offers": {{"{}": {{"ab": {}}}}}}})", Featured, picture));
        Open(PanelType::Shop, ShopPanelScrollToFeaturedConfig{});
        EXPECT_TRUE(IsShown("Featured/Pack") && IsShown("Featured/Gems"));
        Press("Featured/Buy");
        Do("PaymentDialog/Cancel");
        Do("BottomMenu/Home");
    }
    EXPECT_THAT(Problems(), AllOf(Contains(HasSubstr("987654")), Contains(HasSubstr("was not found SpecialOffer"))));

    Fill(fmt::format(R"({{"offers": {{"{}": {{"pr": 0, "ab": {}}}}}}})", Featured, OfferOf(Chain)->GetShopImage(1)));
    Answer("logged/offer/freeverify");
    Open(PanelType::Shop, ShopPanelScrollToFeaturedConfig{});
    EXPECT_EQ(TextOf("Featured/Buy"), "free");
    EXPECT_FALSE(IsShown("Featured/Pack"));
    Purchases();
    Press("Featured/Buy");
    EXPECT_THAT(Purchases(), UnorderedElementsAre("logged/player/biofferclick", "logged/offer/freeverify"));
}

TEST_P(OfferButtonsTest, AHomeOfferChangesItsColourForTheLastHourAndLeadsToItsPopup) {
    const auto colour = [this] { return Find("HomeOffer/Urgency")->Get<MultiSwitch>()->State(); };
    EXPECT_EQ(Find("Main/Offers")->Children().size(), 2u);
    Fill(fmt::format(R"({{"offers": {{"{}": {{"exp": {}}}}}}})", Flash, GameServices::GetCurrentTimestamp() + 3604));
    EXPECT_EQ(colour(), 0);
    _clock->Advance(5);
    EXPECT_TRUE(StepUntil([&] { return colour() == 1; }, 2));
    Pictures("home-offers");

    Do("HomeOffer");
    EXPECT_THAT(Purchases(), ElementsAre("logged/player/biofferclick"));
    Do("FlashOfferPopup/Buy");
    Pay();
    EXPECT_TRUE(IsShown("FlashOfferPopup"));
    Do("RewardsPopup/Collect");
    EXPECT_FALSE(IsShown("FlashOfferPopup"));

    Fill(fmt::format(R"({{"offers": {{"{}": {{"exp": {}, "cnt": 0}}}}}})", Flash,
                     GameServices::GetCurrentTimestamp() + 5));
    Do("HomeOffer");
    ASSERT_TRUE(IsShown("FlashOfferPopup"));
    PanelsManager::Show(PanelType::Settings);
    ASSERT_TRUE(StepUntilShown("Settings"));
    _clock->Advance(5);
    StepSeconds(1);
    EXPECT_TRUE(IsShown("Settings")) << "what lies over it stays";
    PressKey(Key::Escape);
    EXPECT_TRUE(StepUntil([&] { return !IsShown("FlashOfferPopup"); }, 2)) << "the offer has ended";
}

TEST_P(OfferButtonsTest, TheSettingsHoldTheAutomaticPopupsBack) {
    const auto comeHomeWith = [this](bool duringSkirmish, bool info) {
        Open(PanelType::Gifts);
        Fill(fmt::format(
            R"({{"static_gamesettings": {{"show_offer_popup_during_skirmish": {}, "offer_info_popup_enabled": {}}}}})",
            duringSkirmish, info));
        Do("Gifts/CloseButton");
    };
    LocalData().SeenFlashOfferPopups.clear();
    LocalData().SeenOfferInfoPopups.clear();
    comeHomeWith(/*duringSkirmish=*/false, /*info=*/true);
    EXPECT_FALSE(IsShown("FlashOfferPopup") || IsShown("OfferInfoPopup"));
    comeHomeWith(/*duringSkirmish=*/true, /*info=*/false);
    Do("FlashOfferPopup/CloseButton");
    EXPECT_FALSE(IsShown("OfferInfoPopup"));
}

struct OfferGreetingsTest : ShellTest {};

TEST_F(OfferGreetingsTest, EachComesOnceAndPricesFillInWhenTheStoreIsReady) {
    SetPlatform(R"({"StoreStartSeconds": 6})");
    PlayAsGuest();
    ASSERT_TRUE(StepUntilShown("FlashOfferPopup"));
    EXPECT_TRUE(IsShown("FlashOfferPopup/Waiting"));
    EXPECT_FALSE(IsShown("FlashOfferPopup/Stroke")) << "through no price";
    ASSERT_TRUE(StepUntil([this] { return !IsShown("FlashOfferPopup/Waiting"); }));
    EXPECT_EQ(TextOf("FlashOfferPopup/Buy"), "$4.99");
    EXPECT_EQ(TextOf("FlashOfferPopup/Old"), "$9.99");
    SetLanguage("de");
    EXPECT_EQ(TextOf("FlashOfferPopup/Buy"), "4,99\u00a0$");
    EXPECT_TRUE(IsShown("FlashOfferPopup/Stroke"));
    TakePictures("flash-offer");
    Tap("FlashOfferPopup/CloseButton");

    ASSERT_TRUE(StepUntilShown("OfferInfoPopup"));
    TakePictures("offer-info");
    Tap("OfferInfoPopup/ToShop");
    ASSERT_TRUE(StepUntilShown("Panels/Shop"));
    TapWhenShown("BottomMenu/Home");
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("FlashOfferPopup") || IsShown("OfferInfoPopup"));
}

TEST(EnergyGaugeTest, HasFiveStates) {
    const struct {
        int Energy, Limit, State;
    } cases[] = {{0, 100, 0}, {48, 100, 1}, {49, 100, 2}, {74, 100, 3}, {99, 100, 3}, {100, 100, 4}, {1, 0, 4}};
    for (const auto& c : cases) EXPECT_EQ(EnergyGaugeState(c.Energy, c.Limit), c.State) << c.Energy << "/" << c.Limit;
}

}  // namespace
}  // namespace Velmora
