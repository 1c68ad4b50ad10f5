/*
 * Enters the developer commands for sound, skins, chat, shop, social accounts and test displays,
 * and checks both the printed answer and the change in the game, the platform or the local data.
 * State is prepared first, by a push from the host or by platform settings, because the commands
 * read what the client holds at that moment. Many lines depend on those before them, and the ones
 * that wipe data come after the checks that need it. The display test runs once for each product.
 */
#include "client/battle/messages/HomeMessages.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "devtools/console/commands/ShopCommands.h"
#include "engine/input/Input.h"
#include "game/runtime/Gameplay.h"
#include "services/reports/AppsFlyerService.h"
#include "services/social/IFacebook.h"
#include "tests/support/client/WaitingTutorial.h"
#include "tests/support/devtools/DevToolsTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct DeveloperCommandsTest : DevToolsTest {
    using DevToolsTest::DevToolsTest;

    void OpenConsoleAtHome() {
        GoHome();
        Tap("Strip/OpenConsole");
    }
    bool StepUntilLogged(const std::string& text) {
        // Value turns the matcher into a plain bool, so an unfinished wait records no test
        // failure; the caller decides what a timeout means.
        return StepUntil([&] { return testing::Value(Log(), Contains(HasSubstr(text))); });
    }
};

TEST_F(DeveloperCommandsTest, TheyTellAndChangeTheState) {
    OpenConsoleAtHome();
    const auto attribution = Core().GetService<AppsFlyerService>();
    attribution->DirectDeepLink.SetData("link");
    // Skins 1 and 2 carry one asset each and skin 3 carries two, so skin 3 appears under
    // skins.male with 31 and under skins.female with 32.
    _host.Control(R"(push {"static_skins": [{"id": 1, "t": 2, "q": 0, "fm": 11}, {"id": 2, "t": 2, "q": 0, "ff": 22},)"
                  R"({"id": 3, "t": 2, "q": 4, "fm": 31, "ff": 32}],)"
                  R"("chat": {"_5": {"p": 101, "msg": "oldest"}, "_7": {"p": 101, "msg": "next"}}})");
    // The push arrives on its own time, and the table below would read an empty skin list without
    // this wait.
    ASSERT_TRUE(WaitUntil([&] { return Data().StaticSkins.Get(1) != nullptr; }));
    // The rows run in order against one game: audio.info reports what the two audio lines before
    // it set. A short colour has each digit doubled and full alpha added, so #f80 becomes
    // FF8800FF.
    const struct {
        std::string Line;
        Matcher<std::string> Answer;
    } cases[] = {
        {"game.ws.delay 0", "current delay: 0 [ms]\n"},
        {"audio.music false", "False\n"},
        {"audio.sound true", "True\n"},
        {"audio.info", "music: False\nsound: True\n"},
        {"skins.all", "1: male=True female=False\n2: male=False female=True\n3: male=True female=True\n"},
        {"skins.male", "1: asset=11\n3: asset=31\n"},
        {"skins.female", "2: asset=22\n3: asset=32\n"},
        {"skins.player female hair", "Gender: Female Type: Hair\n2: asset=22\n"},
        {"skins.player nobody hair", StartsWith("wrong argument gender: nobody")},
        {"skins.get 1", "1: type:Hair gender:male\n"},
        {"skins.get 4", "null\n"},
        {"chat.set-read-msg 2", "True\n"},
        {"chat.set-read-msg 1 20", "False\n"},
        {"chat.set-read-msg 1000", "False\n"},
        {"chat.set-read-msg -1", "False\n"},
        {"camera.clear-color #f80", "FF8800FF\n"},
        {"camera.clear-color 12", "not a colour: 12\n"},
        {"deep-links", "Deep links:\nAppsFlyer deferred: \nAppsFlyer direct: link\n"},
        {"devinfo", MatchesRegex("platform: .+prod: False\n")},
        {"apptracking", "Authorized\n"},
        {"services", HasSubstr("\nAssetsLoader\n")},
        {"store.store-product gems_80", HasSubstr("gems_80")},
        {"store.store-product nothing", "<null>\n"},
        {"fb.share_info", MatchesRegex("title: .+\nmessage: .+\n")},
        {"social.platform", "string: 0\napple id: False\ngoogle play: False\nfacebook: False\n"},
    };
    for (const auto& c : cases) EXPECT_THAT(Enter(c.Line), ElementsAre(c.Answer)) << c.Line;
    // What is stored is 7, the key of the newer pushed message, and not the 2 that was typed. The
    // three refused calls after it must leave that value alone.
    EXPECT_EQ(LocalData().ChatLastReadMessages.Get().at(0), 7u);
    Enter("chat.clear-read-msg");
    EXPECT_EQ(LocalData().ChatLastReadMessages.Get().at(0), 0u);

    Enter("localization.test true");
    // In test mode a translated key shows as ###, while the plain "a" before it stays, so text
    // that bypasses translation can be seen.
    EXPECT_THAT(Enter("localization.server_match a{{T_TOURNAMENT}}"), ElementsAre("a###\n"));
    Enter("localization.test false");
    Enter("localization.lang de");
    EXPECT_THAT(Enter("localization.server_match {{T_TOURNAMENT}}"), ElementsAre(HasSubstr("urnier")));

    const auto tutorials = GameServices::TutorialManager();
    // Something has to be active first, or the check after the skip would pass without proving
    // anything.
    ASSERT_TRUE(tutorials->StartTutorial(std::make_shared<WaitingTutorial>(*tutorials)));
    Enter("tutorial.skip");
    EXPECT_FALSE(tutorials->IsAnyTutorialActive());

    Enter("force_init");
    // The main panel is still up when the command is entered, so its disappearance must be seen
    // first; otherwise the next wait could succeed at once.
    EXPECT_TRUE(StepUntil([&] { return !IsShown("Panels/Main"); }));
    EXPECT_TRUE(StepUntilShown("Panels/Main"));
    Enter("game.reconnect");
    EXPECT_TRUE(StepUntilLogged("console command"));
    // Comes last because it wipes the local data, down to the accepted privacy policy.
    Enter("game.local_data.clear-all");
    EXPECT_FALSE(LocalData().PrivacyPolicyAccepted.Get());
}

TEST_F(DeveloperCommandsTest, TheyReachThePlatformAndKeepItsSecrets) {
    SetPlatform(R"({"PushToken": "secret-push"})");
    OpenConsoleAtHome();
    Enter("notif.ask");
    Enter("social.login");
    StepSeconds(1.5);
    EXPECT_THAT(Enter("notif.token"), ElementsAre("secret-push\n"));
    EXPECT_THAT(Enter("social.id"), ElementsAre("local-games-user\n"));
    // Both values were just printed in the console, so this shows that they are kept out of the
    // log only.
    EXPECT_THAT(Log(), Not(Contains(AnyOf(HasSubstr("secret-push"), HasSubstr("local-games-user")))));
    Enter("notif.test 60");
    EXPECT_TRUE(StepUntilLogged("local_test_notif"));
    Enter("notif.test 0");

    Enter("fb.friends");
    Enter("fb.picture");
    // Before the login there are no friends and no picture; the same two commands are repeated
    // afterwards to show the difference.
    EXPECT_THAT(Log(), Contains(EndsWith("FRIENDS IDS\n<none>")));
    EXPECT_THAT(Problems(), Contains("null picture"));
    Enter("fb.login user_friends");
    Enter("fb.friends");
    EXPECT_TRUE(StepUntilLogged("FRIENDS IDS\nsocial-102\nsocial-105\n"));
    Enter("fb.picture");
    ASSERT_TRUE(StepUntilShown("Facebook Profile Picture/Picture"));
    Find("Facebook Profile Picture")->Destroy();

    GameServices::Game()->SocialActions.SetPlatformId("local-social-user", "token", "", "local-games-user", {});
    Settle();
    EXPECT_THAT(Enter("social.platform"), ElementsAre(EndsWith("google play: True\nfacebook: True\n")));
    Enter("social.clear");
    // Clearing the platform account leaves the Facebook link in place; fb.clear then has to end
    // both the player's link and the session itself.
    EXPECT_THAT(Enter("social.platform"), ElementsAre(EndsWith("google play: False\nfacebook: True\n")));
    Enter("fb.clear");
    EXPECT_FALSE(Data().Player.IsConnectedToFacebook() || Core().GetService<IFacebook>()->IsLoggedIn());

    ShopCommands shop;
    std::vector<bool> results;
    const Callback<bool> note = Late([&](bool success) { results.push_back(success); });
    Enter(".setgems 10");
    Enter(".setenergy 1");
    // With 10 gems the price of 11 is refused. The 20 gems bought next make 30, so the same
    // purchase then succeeds and leaves 19 gems, and energy rises from 1 to 6.
    shop.FakeBuyEnergy(5, 11, note);
    shop.FakeBuyGems(20, note);
    Settle();
    shop.FakeBuyEnergy(5, 11, note);
    // Waiting for three results lets the answers be compared in the order of the calls.
    ASSERT_TRUE(StepUntil([&] { return results.size() == 3; }));
    EXPECT_THAT(results, ElementsAre(false, true, true));
    EXPECT_EQ(Data().Player.Gems.Value, 19);
    EXPECT_EQ(Data().Player.Energy.Value, 6);
    Settle();

    Enter("store.buy-offer 5");
    EXPECT_THAT(Problems(), ElementsAre("cannot get offer id: 5"));
    for (const char* line : {"store.buy-offer 901", "store.buy 901 gems_80 901"}) {
        // Read anew in each round, since the purchase before has already added its 80 gems.
        const std::int64_t before = Data().Player.Gems.Value;
        if (!IsShown("Console/Window")) Tap("Strip/OpenConsole");
        Enter(line);
        // Escape closes the console before the payment dialog is tapped, which is why the next
        // round may have to open it again.
        PressKey(Key::Escape);
        TapWhenShown("PaymentDialog/Pay");
        ASSERT_TRUE(StepUntil([&] { return Data().Player.Gems.Value == before + 80; })) << line;
        Settle();
    }
}

// Hands the test parameter to the base fixture as the product name, so the whole game is started
// for that product.
struct ShowingCommandsTest : DeveloperCommandsTest, WithParamInterface<std::string> {
    ShowingCommandsTest() : DeveloperCommandsTest(GetParam()) {}
};

TEST_P(ShowingCommandsTest, BubblesAndHeroes) {
    OpenConsoleAtHome();
    const auto bubbles = Core().GetService<HomeMessages>();
    Enter("test.msg.skirmish");
    // Queued behind the skirmish bubble: its key becomes the shown one only after the gift of the
    // first has been claimed.
    Enter(R"(test.msg.tutorial "Good day")");
    PressKey(Key::Escape);
    StepSeconds(0.5);
    TakePicture(_product + "-test-bubble");
    TapWhenShown("Bubbles/ClaimGift");
    EXPECT_TRUE(StepUntil([&] { return bubbles->ShownKey() == "tutorial"; }));
    // This is the literal text that gets logged, so the spelling has to match it letter for
    // letter.
    EXPECT_THAT(Log(), Contains(EndsWith("clickeddddddd")));

    Tap("Strip/OpenConsole");
    Enter("render-test");
    // Only this product runs the armor command, which takes its asset number from skin 36 in the
    // loaded data. Its two findings arrive as problems, and they must be the only ones.
    if (_product == "velmora") {
        Enter("assets.armor " + std::to_string(Data().StaticSkins.Get(36)->AssetMaleId.Value));
        ASSERT_TRUE(WaitUntil([&] { return IsShown("heeeere/Picture"); }, 60));
        EXPECT_THAT(Problems(), ElementsAre("spriteLibrary: True\nasset: True"));
    }
    PressKey(Key::Escape);
    const auto heroes = Find("HeroesRenderTest");
    const auto rigged = heroes->GetAll<HeroRenderer>();
    const auto drawn = heroes->GetAll<SkarrowDataLoader>();
    // The heroes are drawn by two different components, and only the sum is fixed. The count also
    // guards the wait below, because all_of is true for an empty list and would pass if no hero
    // had been created.
    ASSERT_EQ(rigged.size() + drawn.size(), 20u);
    EXPECT_TRUE(WaitUntil(
        [&] {
            return std::ranges::all_of(rigged, [](auto& hero) { return hero->ElementsLoadedSuccessfully(); }) &&
                   std::ranges::all_of(drawn, [](auto& hero) { return hero->AllElementsLoadedSuccessfully(); });
        },
        60));
    StepSeconds(0.3);
    // The product is part of the picture's name, so the two runs do not write to the same one.
    TakePicture(_product + "-render-test");
}

INSTANTIATE_TEST_SUITE_P(Products, ShowingCommandsTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
