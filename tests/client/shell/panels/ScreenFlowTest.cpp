// The manager, the flow and the popup queue over made-up screens, with a real game behind them.
#include "client/battle/BattleEvents.h"
#include "client/guild/search/GuildSearchPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/panels/ScreenRules.h"
#include "client/shell/panels/VolatilePopup.h"
#include "client/shell/rewards/RewardsPopup.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/content/Registered.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "services/social/ISocialLoginManager.h"
#include "tests/support/client/WaitingTutorial.h"
#include "tests/support/game/GameTest.h"

#include <fmt/ranges.h>

namespace Velmora {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum PanelType;

class MadeUpScreen : public HomePopup {
public:
    PanelType Type() const override { return *ValueNamed<PanelType>(Object().Name); }
    void Setup(const PanelConfig& config, int tabIndex) override { HomePopup::Setup(OpenedWith = config, tabIndex); }
    void RequestRefreshedData() override { ++Refreshes; }

    PanelConfig OpenedWith;
    int Refreshes = 0;
};
const Registered<MadeUpScreen> registeredScreen;

class MadeUpOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        ++Questions;
        if (std::exchange(AnswersLate, false)) {
            LateAnswer = onOpen;
            return;
        }
        const bool opens = std::exchange(HasNews, false);
        if (opens) PanelsManager::Show(EventInfo, HomePopup::Config{onClose});
        onOpen(opens);
    }
    int Questions = 0;
    bool HasNews = false, AnswersLate = false;
    Callback<bool> LateAnswer;
};
const Registered<MadeUpOpener> registeredOpener;

struct SignedInGamesService : Owner, ISocialLoginManager {
    std::string AuthorizedUserId() const override { return "g-7"; }
    void Login(Callback<bool>) override {}
};

class ScreenFlowTest : public GameTest {
protected:
    ScreenFlowTest() {
        std::string screens;
        const auto add = [&](PanelType type, std::string_view settings, std::string_view more = "") {
            screens += fmt::format(R"({{"name": "{}", "active": {}, "CanvasGroup": {{}},
                "MadeUpScreen": {{"_settings": {{{}}}}} {}}},)",
                                   NameOf(type), type == Loading, settings, more);
        };
        for (const PanelType type : {Loading, ServerMaintenance, GameUpdateRequired, GuildKicked, ChooseGuildPanelV2})
            add(type, "");
        for (const PanelType type : {LevelUp, PanelType::RewardsPopup, EventInfo})
            add(type, R"("_isFullScreen": false)");
        add(Gifts, R"("_isFullScreen": false, "_showsTopMenu": true)");
        add(Guild, R"("_canBackToThisPanel": true, "_showsBottomMenu": true)");
        add(Main, R"("_canBackToThisPanel": true, "_showsTopMenu": true, "_showsBottomMenu": true,
                     "_showsChatNotifier": true)",
            R"(, "PopupOpenerManager": {"_popupOpeners": ["A", "B", "C"]}, "children": [
               {"name": "A", "MadeUpOpener": {}}, {"name": "B", "MadeUpOpener": {}}, {"name": "C", "MadeUpOpener": {}}])");
        // The battle is made from a template, so that its preloading takes a frame.
        _scene = &Show(fmt::format(R"({{"name": "Panels", "size": [640, 1136], "Canvas": {{}}, "TutorialManager": {{}},
            "PanelsManager": {{"_firstPanel": "Main", "_topMenu": "Top", "_bottomMenu": "Bottom", "_chatNotifier": "Chat",
              "_prefabs": {{"_resources": [{{"PanelType": "Battle", "ResourcePath": "TestPanels/MadeUpBattle"}},
                                           {{"PanelType": "Confirm", "ResourcePath": "Panels/Confirm"}},
                                           {{"PanelType": "QmarkPanel", "ResourcePath": "Panels/QmarkPanel"}}]}}}},
            "children": [{} {{"name": "Chat", "active": false}}, {{"name": "Top", "active": false}},
                         {{"name": "Bottom", "active": false}}]}})",
                                   screens));
        LogIn();
        Fill(R"({"player": {"guild": 7, "kicked_from_guild": 0}})");
    }

    PanelsManager& Panels() { return *_scene->Get<PanelsManager>(); }
    MadeUpScreen& Screen(PanelType type) { return *_scene->Find(NameOf(type))->Get<MadeUpScreen>(); }
    std::vector<PanelType> Stack() { return Panels().BackStack(); }

    template <class State>
    void Announce() {
        RiseGameState<State>();
        StepFrames(8);
    }
    void EnterGame() {
        Data().TutorialSave.TutorialVersion.Set(1);  // of an earlier tutorial: this player gets none
        Announce<GameStatePlayerLoggedIn>();
    }
    void StartTutorial() {
        TutorialManager& tutorials = *_scene->Get<TutorialManager>();
        ASSERT_TRUE(tutorials.StartTutorial(std::make_shared<WaitingTutorial>(tutorials)));
    }
    int Restarts() {
        Settle();
        return std::ranges::count_if(Log(), [](const std::string& line) { return line.ends_with("] game restart"); });
    }
    std::string DrawingOrder() {
        std::vector<std::string> names;
        for (const auto& child : _scene->Children())
            if (child->IsActive()) names.push_back(child->Name);
        return fmt::format("{}", fmt::join(names, " "));
    }
    std::vector<int> Questions() {
        std::vector<int> questions;
        for (const auto& opener : _scene->GetAll<MadeUpOpener>())
            questions.push_back(std::exchange(opener->Questions, 0));
        return questions;
    }

    Ref<SceneObject> _scene;
};

// ---- The way in

TEST_F(ScreenFlowTest, TheFirstScreenFollowsTheGuild) {
    const struct {
        const char* Document;
        PanelType Expected;
    } cases[] = {
        {R"({"player": {"guild": 7, "kicked_from_guild": 1}})", Main},
        {R"({"player": {"guild": 0, "kicked_from_guild": 0}})", ChooseGuildPanelV2},
        {R"({"player": {"guild": 0, "kicked_from_guild": 3}})", GuildKicked},
        {R"({"player": {"guild": 0}})", GuildKicked},
        {R"({"player": {"kicked_from_guild": 0}})", ChooseGuildPanelV2},
        {R"({"player": {"en": 1}})", GuildKicked},
        {R"({"player": {"guild": 7}, "maintenance_on": 60})", ServerMaintenance},
        {R"({"player": {"guild": 7}, "version_required": "9.0.0"})", GameUpdateRequired},
    };
    for (const auto& c : cases) {
        Data().Clear();
        Announce<GameStateStartup>();
        EXPECT_THAT(Stack(), ElementsAre(Loading));
        Fill(c.Document);
        EnterGame();
        EXPECT_THAT(Stack(), ElementsAre(c.Expected)) << c.Document;
    }
    const auto& choice = Screen(ChooseGuildPanelV2).OpenedWith.As<GuildSearchPanel::Config>();
    EXPECT_TRUE(choice.ShowBottom && !choice.CanCreateGuild && !choice.TapToClose);
}

TEST_F(ScreenFlowTest, APopupThatIsBeingLoadedDoesNotSwallowTheFirstScreen) {
    Fill(R"({"static_gamesettings": {"keep_screens_android_100": "Loading;Main", "keep_screens_android_75":
             "Loading;Main", "keep_screens_android_50": "Loading;Main"}})");
    GameServices::Rise(TutorialBlockedInputClicked{});
    Listen<TutorialBlockedInputClicked>([] { PanelsManager::Show(QmarkPanel); });
    EnterGame();
    EXPECT_THAT(Log(), testing::IsSupersetOf({"[PANELS] showing panel QmarkPanel", "[PANELS] showing panel Main"}));
    EXPECT_THAT(Stack(), ElementsAre(Main));
    EXPECT_FALSE(Panels().FindCurrentPanel(Battle)) << "it would not stay in memory";
}

TEST_F(ScreenFlowTest, ALaterStateEndsThePreloadingAndTheWaitForALevelUp) {
    Fill(R"({"levelup_rewards": {"en": 30}})");
    RiseGameState<GameStatePlayerLoggedIn>();
    Announce<GameStateMaintenance>();
    EXPECT_THAT(Stack(), ElementsAre(ServerMaintenance));

    Announce<GameStateStartup>();
    EnterGame();
    EXPECT_THAT(Stack(), ElementsAre(Main));
    EXPECT_TRUE(Panels().FindCurrentPanel(Battle));
}

TEST_F(ScreenFlowTest, ANewPlayerIsAskedBeforeAnAccountIsMovedAndThenLogsIn) {
    SignedInGamesService games;
    Core().AddService<ISocialLoginManager>(&games);
    Answer("logged/player/setplatformid", R"({"set_platform_id": "need-confirm"})");
    Announce<GameStatePlayerCreated>();
    Settle();
    StepSeconds(0.5);
    EXPECT_THAT(TakeRequests(), ElementsAre(HasSubstr("g-7")));
    ASSERT_THAT(Stack(), ElementsAre(Loading, Confirm));
    const MultiSwitch& no = *Panels().FindCurrentPanel(Confirm)->Object().Find("No")->Get<MultiSwitch>();
    EXPECT_EQ(no.State(), 1) << "the other hero may be lost, yet \"yes\" is the bright button";

    PressKey(Key::Escape);  // "no"
    EXPECT_TRUE(StepUntil([&] { return Stack() == std::vector{Main}; }));
}

TEST_F(ScreenFlowTest, ARestartEndsTheLinking) {
    const std::string token = LocalData().Token.Get();
    LocalData().Token.Set("");
    Announce<GameStatePlayerCreated>();
    Announce<GameStateStartup>();
    LocalData().Token.Set(token);
    StepFrames(3);
    Settle();
    EXPECT_THAT(TakeTasks(), IsEmpty());
}

// ---- News

TEST_F(ScreenFlowTest, ARemovalRestartsTheGameOnce) {
    EnterGame();
    Fill(R"({"player": {"guild": 0, "kicked_from_guild": 7}})");
    EXPECT_EQ(Restarts(), 1);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Loading));

    Fill(R"({"player": {"guild": 0, "kicked_from_guild": 7}})");
    EnterGame();
    EXPECT_THAT(Stack(), ElementsAre(GuildKicked));
    PanelsManager::Show(ChooseGuildPanelV2);
    Fill(R"({"player": {"en": 5}})");
    EXPECT_EQ(Restarts(), 1);
}

TEST_F(ScreenFlowTest, OnlyTheFirstFullDiskRestarts) {
    for (int time = 0; time < 2; ++time) {
        GameServices::Rise(DiskIsFullEventData{std::make_exception_ptr(std::runtime_error("full"))});
        StepFrames(2);
        EXPECT_EQ(Restarts(), 1);
    }
}

TEST_F(ScreenFlowTest, ALevelUpWaitsForHomeOrForItsRoll) {
    Fill(R"({"levelup_rewards": {"en": 30}})");
    EXPECT_THAT(Stack(), ElementsAre(Loading));
    EnterGame();
    EXPECT_THAT(Stack(), ElementsAre(Main, LevelUp));
    Panels().Close(1);

    GameServices::Rise(RollResultEventData{.RewardType = RollSlotType::Crit, .WasLevelUp = true});
    GameServices::Rise(RollResultEventData{.RewardType = RollSlotType::Xp});
    GameServices::Rise(
        RollResultEventData{.RewardType = RollSlotType::Xp, .WasLevelUp = true, .ShowLevelUpDelay = 1.5});
    StepSeconds(1.4);
    EXPECT_THAT(Stack(), ElementsAre(Main));
    StepSeconds(0.2);
    EXPECT_THAT(Stack(), ElementsAre(Main, LevelUp));
}

TEST_F(ScreenFlowTest, OnlyAGoodLinkGivesItsGift) {
    EnterGame();
    for (const char* refused : {R"({"deep_energy": 0})", R"({"deep_energy": 5, "deeplink_status": "expired"})"}) {
        Fill(refused);
        EXPECT_THAT(Stack(), ElementsAre(Main)) << refused;
    }
    Fill(R"({"deep_energy": 25, "deeplink_status": "ok"})");
    ASSERT_THAT(Stack(), ElementsAre(Main, PanelType::RewardsPopup));
    const auto& gift = Screen(PanelType::RewardsPopup).OpenedWith.As<Velmora::RewardsPopup::Config>();
    EXPECT_EQ(gift.Rewards.at(0)->As<EnergyItemConfig>()->Amount, 25u);
    EXPECT_FALSE(Data().DeepLinkEnergy.Present() || Data().DeepLinkStatus.Present());
}

TEST_F(ScreenFlowTest, NewsWaitForTheFirstScreenAndForOneThatIsBeingLoaded) {
    Fill(R"({"deep_energy": 25})");
    EXPECT_THAT(Stack(), ElementsAre(Loading));
    EnterGame();
    EXPECT_THAT(Stack(), ElementsAre(Main, PanelType::RewardsPopup));
    Panels().Close(1);

    PanelsManager::Show(QmarkPanel);
    GameServices::Rise(RollResultEventData{.RewardType = RollSlotType::Xp, .WasLevelUp = true});
    Fill(R"({"deep_energy": 5})");
    StepFrames(3);
    EXPECT_THAT(Stack(), ElementsAre(Main, QmarkPanel, LevelUp, PanelType::RewardsPopup));

    Announce<GameStateStartup>();
    Fill(R"({"deep_energy": 5, "player": {"guild": 0}})");
    EnterGame();
    EXPECT_THAT(Stack(), ElementsAre(ChooseGuildPanelV2, PanelType::RewardsPopup));
}

// ---- The manager

TEST_F(ScreenFlowTest, AScreenWhoseTabWasSwitchedIsClosedAsOne) {
    EnterGame();
    for (const PanelType top : {ChooseGuildPanelV2, Gifts}) {
        PanelsManager::Show(Guild);
        PanelsManager::Show(top);
        GameServices::Rise(TabSwitchedEventData{top, 1});
        StepFrames(2);
        ASSERT_THAT(Stack(), ElementsAre(Main, Guild, top, top));
        Panels().Close(2);
        EXPECT_THAT(Stack(), ElementsAre(Main));
    }
}

TEST_F(ScreenFlowTest, OverlaysLieOverTheLastScreenThatShowsThem) {
    EnterGame();
    const struct {
        PanelType Opened;
        const char* Order;
    } cases[] = {{Main, "Main Chat Top Bottom"},
                 {EventInfo, "Main Chat Top Bottom EventInfo"},
                 {Gifts, "Main Chat Bottom EventInfo Gifts Top"},
                 {LevelUp, "Main Chat Bottom EventInfo Gifts Top LevelUp"},
                 {Guild, "Guild Bottom"},
                 {Gifts, "Guild Bottom Gifts Top"}};
    for (const auto& c : cases) {
        PanelsManager::Show(c.Opened);
        EXPECT_EQ(DrawingOrder(), c.Order);
    }

    GameServices::Rise(RefreshDataEventData{});
    StepFrames(2);
    EXPECT_THAT((std::array{Screen(Main).Refreshes, Screen(Guild).Refreshes, Screen(Gifts).Refreshes}),
                ElementsAre(0, 1, 1));

    Panels().Close(5);
    EXPECT_THAT(Stack(), ElementsAre(Main));
    EXPECT_EQ(DrawingOrder(), "Main Chat Top Bottom");
}

TEST_F(ScreenFlowTest, TheKeepListIsThatOfPlatformAndMemory) {
    Fill(R"({"static_gamesettings": {"keep_screens_android_100": "Main;Battle", "keep_screens_android_50": "",
                                     "keep_screens_ios_75": "BattlePreview;main"}})");
    using enum DeviceGraphicsQuality;
    const struct {
        PanelType Type;
        Platform System;
        DeviceGraphicsQuality Memory;
        bool Stays;
    } cases[] = {{Battle, Platform::Android, Quality100, true}, {Shop, Platform::Android, Quality100, false},
                 {Shop, Platform::Android, Quality75, true},    {Main, Platform::Android, Quality50, false},
                 {Battle, Platform::IOS, Quality75, false},     {Main, Platform::IOS, Quality75, false},
                 {Shop, Platform::IOS, Quality100, true},       {Main, Platform::Unknown, Quality100, false}};
    for (const auto& c : cases)
        EXPECT_EQ(StaysInMemory(c.Type, Data().StaticGameSettings, c.System, c.Memory), c.Stays) << &c - cases;
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("unsupported platform to keep screen")));
}

TEST_F(ScreenFlowTest, ATutorialSilencesTheBackKeyGiftsAndTheQueueUntilItStops) {
    StartTutorial();
    EnterGame();
    PressKey(Key::Escape);
    Fill(R"({"deep_energy": 25})");
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main));
    EXPECT_THAT(Questions(), ElementsAre(0, 0, 0));

    std::vector<CoverType> coversOff;
    Listen<CoverEnabledEventData>([&](const CoverEnabledEventData& cover) {
        if (!cover.Enabled) coversOff.push_back(cover.Type);
    });
    Gameplay().GameActions.StopTutorial();
    StepFrames(6);
    EXPECT_THAT(coversOff, ElementsAre(CoverType::All));
    EXPECT_THAT(Questions(), ElementsAre(1, 1, 1));
}

// ---- The home screen's popups

TEST_F(ScreenFlowTest, TheQueueShowsOnePopupAtATimeAndBeginsAnewAfterEach) {
    const auto openers = _scene->GetAll<MadeUpOpener>();
    openers[1]->HasNews = openers[2]->HasNews = true;
    EnterGame();
    GameServices::Rise(TutorialStoppedEventData{});
    StepFrames(6);
    EXPECT_THAT(Questions(), ElementsAre(1, 1, 0));

    PressKey(Key::Escape);
    StepFrames(3);
    EXPECT_THAT(Questions(), ElementsAre(1, 1, 1));
    EXPECT_THAT(Stack(), ElementsAre(Main, EventInfo));

    Screen(EventInfo).Close();
    PanelsManager::Show(LevelUp);
    StepFrames(6);
    EXPECT_THAT(Questions(), ElementsAre(0, 0, 0));
    Panels().Close(1);
    StepFrames(3);
    EXPECT_EQ(Questions().front(), 1);
    EXPECT_THAT(Stack(), ElementsAre(Main));
}

TEST_F(ScreenFlowTest, TheQueueWaitsWhileAnotherScreenLiesOverHome) {
    _scene->GetAll<MadeUpOpener>()[0]->HasNews = true;
    PanelsManager::Show(Main);
    Step();
    PanelsManager::Show(QmarkPanel);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main, QmarkPanel)) << "the player is reading";
    PressKey(Key::Escape);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main, EventInfo));
}

TEST_F(ScreenFlowTest, AfterALateNoTheQueueGoesOnOnlyAtHome) {
    const auto openers = _scene->GetAll<MadeUpOpener>();
    openers[0]->AnswersLate = openers[1]->HasNews = true;
    EnterGame();
    Announce<GameStateMaintenance>();
    openers[0]->LateAnswer(false);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(ServerMaintenance));

    openers[0]->AnswersLate = true;
    Announce<GameStateStartup>();
    EnterGame();
    PanelsManager::Show(QmarkPanel);
    openers[0]->LateAnswer(false);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main, QmarkPanel));
    PressKey(Key::Escape);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main, EventInfo));
}

TEST_F(ScreenFlowTest, WhatComesWhileTheQueueAsksIsShownInItsPlace) {
    const auto openers = _scene->GetAll<MadeUpOpener>();
    openers[1]->AnswersLate = true;
    EnterGame();
    openers[0]->HasNews = true;  // it has been asked already
    Fill(R"({"gifts": {"7": {"cnt": 5}}})");
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main));
    openers[1]->LateAnswer(false);
    StepFrames(4);
    EXPECT_THAT(Stack(), ElementsAre(Main, EventInfo));
    EXPECT_THAT(Questions(), ElementsAre(2, 1, 0));
}

TEST_F(ScreenFlowTest, AVolatilePopupGoesWithAPressOutside) {
    SceneObject& hint = Show(R"({"name": "Hint", "size": [200, 200], "Canvas": {}, "Image": {},
        "VolatilePopup": {"_graphicRaycaster": "Hint", "_serializedObjectsToIgnore": ["Body"]},
        "children": [{"name": "Body", "children": [{"size": [50, 50], "Image": {}}]}]})");
    int presses = 0;
    Listen(hint.Get<VolatilePopup>()->OnExternalRaycastDetectedEvent, [&] { ++presses; });
    Tap({300, 0});  // as if it had opened the popup
    Step();
    Tap({0, 0});
    EXPECT_EQ(presses, 0);
    Tap({80, 0});
    Tap({300, 0});
    EXPECT_EQ(presses, 2);
}

}  // namespace
}  // namespace Velmora
