/*
 * Runs the panel manager with real screens made from test templates and checks what is seen, what
 * is on the back stack and which hooks are called in which order. The test manager writes its
 * hooks and events into one list, and its switches decide whether screens fade, are kept or hear
 * the back key. A panel finds that manager above itself and reports its setup there. Showing goes
 * through loading, setup and fade over several frames, so most tests settle before they look, and
 * those about interruptions deliberately do not.
 */
#include "framework/ui/panels/PanelsManager.h"

#include "engine/canvas/Camera.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/motion/Tween.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "tests/support/framework/FrameworkTest.h"

#include <random>

// The framework only declares this enum, with its underlying type, and leaves the values to the
// program; None has to be 0, the value of an empty PanelType.
enum class Tessane::PanelType : std::int32_t {
    None,
    Home,
    Guild,
    Shop,
    Popup,
    Cover,
    NoPath,
    NoTemplate,
    NoScreen,
    Throwing
};

namespace Tessane {

// One word for each enumerator, in the same order; a new value needs its word at the same place.
static const PanelTypeNames names{"None Home Guild Shop Popup Cover NoPath NoTemplate NoScreen Throwing"};
// GoogleTest finds this by the namespace of the type and prints names instead of numbers when a
// comparison fails.
void PrintTo(PanelType type, std::ostream* out) { *out << NameOf(type); }

namespace PanelsTest {

using Screen = PanelType;
using enum PanelType;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Stack = std::vector<Screen>;

// Opening without a config also leads to an Id of 0, which differs from the -1 of a cleaned panel.
struct Config {
    int Id = 0;
};
// Carries no data; its presence as a config is the whole message.
struct AsPopup {};

class TestFullScreenCondition : public IsFullScreenCondition {
    bool GetCondition(const PanelConfig& config) const override { return !config.Is<AsPopup>(); }
};

// Overrides write their calls into the list directly, while "opened" and "closed" come from the
// events, so the list shows how the two interleave.
class TestManager : public PanelsManager {
public:
    // Empties the list as well, so each expectation covers only what happened since the last one.
    std::vector<std::string> Take() { return std::exchange(Calls, {}); }

    std::vector<std::string> Calls;
    bool Fades = true, Keeps = true, HearsBackKey = true;
    Callback<> Quit;
    // Does nothing by default, so that Setup can call it without a check.
    std::function<void(Screen)> DuringSetup = [](Screen) {};

private:
    void OnWake() override {
        PanelsManager::OnWake();
        Listen(PanelOpenedEvent, [this](GamePanel& panel) { Calls.push_back("opened " + NameOf(panel.Type())); });
        Listen(PanelClosedEvent, [this](GamePanel& panel) { Calls.push_back("closed " + NameOf(panel.Type())); });
    }
    void OnStartPanelLoading(Screen type, bool) override { Calls.push_back("reused " + NameOf(type)); }
    void OnEndPanelLoading(Screen type) override { Calls.push_back("end " + NameOf(type)); }
    void AdditionalConfiguration(const PanelSettings& top) override {
        Calls.push_back(top.IsFullScreen ? "bars of a screen" : "bars of a popup");
    }
    void AdditionalSorting(const PanelOrder& order) override {
        std::string& call = Calls.emplace_back("sorted");
        for (const auto& [type, settings] : order) call += " " + NameOf(type);
    }
    bool KeepScreen(Screen) const override { return Keeps; }
    // Keeps the answer instead of giving it, so a test can look at the state between the question
    // and the consent.
    void AskToCloseTheGame(Callback<> onClose) override { Quit = onClose; }
    bool AndroidBackButtonCanBeUsed() const override { return HearsBackKey; }
};

class TestPanel : public GamePanel {
public:
    Screen Type() const override { return _type; }
    void Setup(const PanelConfig& config, int tabIndex) override {
        GamePanel::Setup(config, tabIndex);
        Id = config.As<Config>().Id;
        Tab = tabIndex;
        Manager().Calls.push_back("setup " + NameOf(_type));
        Manager().DuringSetup(_type);
    }
    // The -1 lets a test tell a panel that was cleaned from one that is set up.
    void Clean() override {
        GamePanel::Clean();
        Id = -1;
    }

    int Id = -1, Tab = -1;

private:
    TestManager& Manager() { return *Object().GetAbove<TestManager>(); }
    // An empty routine means there is no fade to wait for.
    Routine GenerateShowTween() override { return Manager().Fades ? Fade(0, 1) : Routine(); }
    Routine GenerateHideTween() override { return Manager().Fades ? Fade(1, 0) : Routine(); }
    Routine Fade(float from, float to) {
        // The lambda copies the two ends of the fade, since it is called again and again until the
        // tenth of a second is over.
        co_await Tween(0.1, [=, this](float share) { Object().Get<CanvasGroup>()->SetAlpha(Lerp(from, to, share)); });
    }

    // Read from the template, which lets this one class serve for several screens.
    Screen _type = Field("_type");
};

// Fails while it is being constructed, before there is a panel that could be cleaned up.
struct TestThrowingPanel : GamePanel {
    TestThrowingPanel() { throw std::runtime_error("no room"); }
};

static const Registered<TestThrowingPanel> throwing;
static const Registered<TestManager> manager{"TestPanelsManager"};
static const Registered<TestPanel> panel;
static const Registered<TestFullScreenCondition> condition;

class PanelsManagerTest : public FrameworkTest {
protected:
    // Tests start with Home open, and with the calls and log lines of that opening thrown away.
    PanelsManagerTest() {
        Begin();
        Open(Home);
        _panels->Take();
        TakeLog();
    }

    // A test may call this again to start over with other children or rows; the previous manager
    // is destroyed first. NoPath has no row here, NoTemplate points to a template that does not
    // exist, and NoScreen to one that is no panel. Text for moreRows has to begin with a comma.
    void Begin(const std::string& children = "", const std::string& moreRows = "") {
        _panels->Object().Destroy();
        _panels = Show(R"({ "name": "Panels", "Canvas": {}, "children": [)" + children + R"(],
            "TestPanelsManager": { "_firstPanel": "Home", "_prefabs": { "_resources": [
                { "PanelType": "Home", "ResourcePath": "TestPanels/Home" },
                { "PanelType": "Guild", "ResourcePath": "TestPanels/Guild" },
                { "PanelType": "Shop", "ResourcePath": "TestPanels/Shop" },
                { "PanelType": "Popup", "ResourcePath": "TestPanels/Popup" },
                { "PanelType": "Cover", "ResourcePath": "TestPanels/Cover" },
                { "PanelType": "NoTemplate", "ResourcePath": "TestPanels/Missing" },
                { "PanelType": "Throwing", "ResourcePath": "TestPanels/Throwing" },
                { "PanelType": "NoScreen", "ResourcePath": "Widgets/Button" })" +
                       moreRows + "] } } }")
                      .Get<TestManager>();
    }
    // Ten frames are enough for a load and the fade that follows it.
    void Settle() {
        for (int frame = 0; frame < 10; ++frame) _application->Step();
    }
    void Open(Screen type, PanelConfig config = {}, int tab = 0) {
        _panels->ShowPanel(type, std::move(config), tab);
        Settle();
    }
    // The Escape key takes the part of the back key.
    void Back() {
        PressKey(Key::Escape);
        Settle();
    }
    Ref<TestPanel> Find(Screen type) { return _panels->FindCurrentPanel(type).As<TestPanel>(); }

    // Back to front. One that is switched on without being wholly there counts as None.
    Stack Seen() {
        Stack seen;
        for (const auto& screen : _panels->Object().GetAll<TestPanel>())
            if (screen->Object().IsActive())
                seen.push_back(screen->Object().Get<CanvasGroup>()->Alpha() == 1 ? screen->Type() : None);
        return seen;
    }

    Ref<TestManager> _panels;
};

TEST_F(PanelsManagerTest, TheBackKeyLeadsHomeAndThenAsks) {
    Open(Guild, Config{7}, 1);
    // Home is closed before Guild is set up, because a full-screen panel hides the one below; it
    // stays in the stack.
    EXPECT_THAT(_panels->Take(), ElementsAre("sorted Home Guild", "closed Home", "bars of a screen", "setup Guild",
                                             "opened Guild", "end Guild"));
    EXPECT_THAT(TakeLog(),
                testing::IsSupersetOf(
                    {"[PANELS] loading panel from resources: TestPanels/Guild", "[PANELS] showing panel Guild",
                     "setup game panel with config: Tessane::PanelsTest::Config",
                     "[PANELS] STACK:\nHome enabled: False visible: False\nGuild enabled: True visible: True\n"}));
    Open(Shop);
    Open(Popup);
    EXPECT_EQ(_panels->BackStack(), (Stack{Home, Guild, Shop, Popup}));
    // Four entries are in the stack, but the full-screen Shop hides the two below it.
    EXPECT_EQ(Seen(), (Stack{Shop, Popup}));

    Back();
    EXPECT_EQ(Seen(), Stack{Shop});
    // Spoils the values in the panel, so the 7 and 1 found later can only come from a new setup
    // with the config and tab the stack has kept.
    Find(Guild)->Id = Find(Guild)->Tab = 0;
    _panels->Take();
    Back();
    EXPECT_THAT(_panels->Take(), ElementsAre("bars of a screen", "closed Shop", "setup Guild", "bars of a screen",
                                             "sorted Home Guild", "opened Guild", "sorted Home Guild"));
    EXPECT_THAT(TakeLog(),
                testing::IsSupersetOf({"[PANELS] closing panel: Shop", "[PANELS] showing current panel: Guild"}));
    EXPECT_EQ(Seen(), Stack{Guild});
    EXPECT_EQ(std::pair(Find(Guild)->Id, Find(Guild)->Tab), std::pair(7, 1));

    _panels->HearsBackKey = false;
    Back();
    EXPECT_EQ(Seen(), Stack{Guild});
    _panels->HearsBackKey = true;
    // Covers the whole canvas and takes the taps, so the back key must not reach the panels behind
    // it either.
    SceneObject& cover = Show(R"({ "size": [640, 1136], "Canvas": {}, "EmptyGraphic": {} })");
    Step();
    Back();
    EXPECT_EQ(Seen(), Stack{Guild}) << "a tap would not reach it either";
    cover.Destroy();
    Back();
    EXPECT_EQ(Seen(), Stack{Home});
    EXPECT_FALSE(_panels->Quit.IsSet());

    // With nothing but Home left the key asks first. The game quits after the answer, and not
    // before another step.
    Back();
    EXPECT_FALSE(_application->HasQuit());
    _panels->Quit();
    EXPECT_THAT(TakeLog(), Contains("[PANELS] closing game"));
    Step();
    EXPECT_TRUE(_application->HasQuit());
}

TEST_F(PanelsManagerTest, RequestsThatChangeNothingSayWhy) {
    const auto says = [this](const std::string& line) { EXPECT_THAT(TakeLog(), Contains(line)); };
    _panels->ClosePanel(None);
    EXPECT_THAT(TakeLog(), IsEmpty());
    _panels->ClosePanel(Home);
    says("[PANELS] last panel, not closing");

    // Still loading when Shop is asked for, so that second request is dropped and not queued.
    _panels->ShowPanel(Cover);
    Open(Shop);
    says("[PANELS] loading panel, skipping request to show panel Shop");
    // Makes Guild exist without being on the stack, which gives another refusal than Shop, which
    // was never made.
    _panels->PreloadPanel(Guild, nullptr);
    Settle();
    _panels->Take();
    // Home is still the top full-screen screen, as Cover is a popup. The request is skipped, but
    // its loading hooks are called in a pair.
    Open(Home);
    says("[PANELS] same panel Home, skipping");
    _panels->ClosePanel(Shop);
    says("[PANELS] panel to close is null: Shop, neglecting close");
    _panels->ClosePanel(Guild);
    says("[PANELS] panel to close is not on stack: Guild, neglecting close");
    Find(Home)->Close();
    says("not closing, simple close is disabled in settings for Home");
    Back();  // which Cover does not allow

    EXPECT_THAT(_panels->Take(), ElementsAre("reused Home", "end Home"));
    EXPECT_EQ(_panels->BackStack(), (Stack{Home, Cover}));
}

TEST_F(PanelsManagerTest, AScreenThatCannotBeMadeEndsItsRequest) {
    for (const Screen type : {NoPath, NoTemplate, NoScreen}) {
        Open(type);
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(type == NoPath ? "cannot find panel prefab resource path"
                                                                     : "cannot find panel: " + NameOf(type)),
                                            "[PANELS] Could not find panel of type: " + NameOf(type)));
        // The end is told even after a failure; otherwise a listener would wait for good.
        EXPECT_THAT(_panels->Take(), ElementsAre("end " + NameOf(type)));
    }
    Open(Throwing);
    // The exception is caught and reported, and the request then ends like the others.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no room"), HasSubstr("cannot find panel: Throwing"),
                                        HasSubstr("Could not find panel of type: Throwing")));
    // Only Home is left: nothing half made stays among the children.
    EXPECT_EQ(_panels->Object().Children().size(), 1u);
    // The manager is not stuck in a loading state after four failures.
    Open(Shop);
    EXPECT_EQ(Seen(), Stack{Shop});
}

TEST_F(PanelsManagerTest, AClosedScreenTakesNoClicksAndLetsNoneThrough) {
    SceneObject& behind = Show(R"({ "use": "Widgets/Button" })");
    // Places a button inside Home, behind the popup, to catch a click that passes through.
    behind.SetParent(Find(Home)->Object());
    int clicks = 0;
    _owner.Listen(behind.Get<Button>()->OnClick, [] { ADD_FAILURE() << "it fell through"; });
    Open(Popup);
    const Ref<Button> ok = Find(Popup)->Object().GetBelow<Button>();
    _owner.Listen(ok->OnClick, [&] { ++clicks; });
    // The number of the opening is also the total of clicks expected so far, as each opening may
    // give one.
    for (const int openings : {1, 2}) {
        for (int inOneFrame = 0; inOneFrame < 2; ++inOneFrame) {
            // Two whole clicks are queued for a single frame; a tap follows in the closing phase.
            // Only the first of the three may count.
            Input::Current().QueuePress(ok->Object().WorldPosition());
            Input::Current().QueueRelease(ok->Object().WorldPosition());
        }
        Step();
        Tap(ok->Object());
        EXPECT_EQ(clicks, openings);
        // The button is deaf while closing but must not change its look.
        EXPECT_NE(ok->CurrentLook(), Button::Look::Disabled);
        Open(Popup);
        StepSeconds(0.5);
    }
}

TEST_F(PanelsManagerTest, APopupTakesTapsOnceItHasOpened) {
    // Returns whether the tap closed the popup, leaving Home alone on the stack. The settling
    // inside also lets a running fade finish.
    const auto tap = [this] {
        Tap(*Find(Popup)->Object().Find("Ok"));
        Settle();
        return _panels->BackStack().size() == 1;
    };
    // With the copy ready, the two frames below fall into the fade and not into the loading.
    _panels->PreloadPanel(Popup, nullptr);
    Settle();
    for (const bool fades : {true, false}) {
        _panels->Fades = fades;
        _panels->ShowPanel(Popup);
        StepFrames(2);
        EXPECT_EQ(tap(), !fades);
        // The first tap came during the fade and was ignored; by now the popup is fully open.
        if (fades) EXPECT_TRUE(tap());
        StepSeconds(0.5);
    }

    // Fades are off here, so the second popup follows in the same settling. The first tap closes
    // one, the next comes too soon after it, and half a second later the popup takes taps again.
    _panels->ShowPanelWithoutFail(Popup, Config{1});
    _panels->ShowPanelWithoutFail(Popup, Config{2});
    EXPECT_FALSE(tap()) << "the next one has come";
    EXPECT_FALSE(tap()) << "and is not what the first tap was for";
    StepSeconds(0.5);
    EXPECT_TRUE(tap());
}

TEST_F(PanelsManagerTest, RequestsThatMustNotFailWaitInTheOrderAsked) {
    // The first popup is still loading when the other three requests come, so they wait.
    _panels->ShowPanel(Popup, Config{1});
    _panels->ShowPanelWithoutFail(NoPath);
    _panels->ShowPanelWithoutFail(Popup, Config{2});
    _panels->ShowPanelWithoutFail(Cover);
    Settle();
    EXPECT_THAT(Problems(), Contains(HasSubstr("NoPath")));
    // NoPath has failed without holding up the queue. The second Popup waits, because its screen
    // is in use with the first config.
    EXPECT_EQ(_panels->BackStack(), (Stack{Home, Popup}));
    EXPECT_EQ(Find(Popup)->Id, 1);
    Back();
    // Closing the first popup frees its screen for the second, and Cover follows on top.
    EXPECT_EQ(_panels->BackStack(), (Stack{Home, Popup, Cover}));
    EXPECT_EQ(Find(Popup)->Id, 2);

    _panels->ShowPanelWithoutFail(Shop);
    _panels->ShowPanelWithoutFail(Guild);
    // Drops the waiting requests too, or Shop and Guild would appear after the closing.
    _panels->ForceCloseAllPanels();
    Settle();
    EXPECT_EQ(_panels->BackStack(), Stack{});
    _panels->ShowPanelWithoutFail(Home);
    Settle();
    EXPECT_EQ(_panels->BackStack(), Stack{Home});
}

TEST_F(PanelsManagerTest, AdoptsTheScreensOfTheScene) {
    // Shop is active, Popup is switched off and Bar is no panel. The added row gives Home a second
    // path.
    Begin(R"({ "use": "TestPanels/Shop" }, { "use": "TestPanels/Popup", "active": false }, { "name": "Bar" })",
          R"(, { "PanelType": "Home", "ResourcePath": "TestPanels/Shop" })");
    EXPECT_THAT(Problems(), ElementsAre("duplicated panel type: TestPanels/Shop"));
    // Only the active screen goes on the stack; the inactive one is merely known and ready for
    // use.
    EXPECT_EQ(_panels->BackStack(), Stack{Shop});
    EXPECT_FALSE(Find(Shop)->Settings().IsFullScreen);
    EXPECT_TRUE(Find(Popup));
    EXPECT_THAT(_panels->Take(), IsEmpty());
    // The first path for Home has held: the screen that comes is Home and not the Shop of the
    // duplicate row.
    Open(Home);
    EXPECT_EQ(Seen(), Stack{Home});
}

TEST_F(PanelsManagerTest, ACoveringPopupHidesTheScreenAndItsCameras) {
    Open(Guild);
    const Ref<Camera> camera = Find(Guild)->Object().GetBelow<Camera>();
    Open(Cover);
    // Guild stays on the stack beneath the popup, but neither it nor its camera has anything to
    // draw.
    EXPECT_FALSE(Find(Guild)->IsVisible() || camera->IsEnabled());
    _panels->ClosePanel(Cover);
    // No frame has passed since the request, so Cover is still at full alpha while Guild is
    // already back.
    EXPECT_EQ(Seen(), (Stack{Guild, Cover}));  // at once
    EXPECT_TRUE(camera->IsEnabled());
}

TEST_F(PanelsManagerTest, AConditionMakesAPopupForOneOpening) {
    // The condition answers by the config, so Shop counts as a popup here and leaves Home visible.
    Open(Shop, AsPopup());
    EXPECT_EQ(Seen(), (Stack{Home, Shop}));
    Back();
    // Without that config the same screen is full-screen again; nothing of the first opening
    // sticks.
    Open(Shop);
    EXPECT_EQ(Seen(), Stack{Shop});
}

TEST_F(PanelsManagerTest, OffTheStackAScreenIsCleanedOrDestroyed) {
    Open(Guild);
    const Ref<SceneObject> hidden = Find(Guild)->Object().Find("Hidden");
    // Three rows serve as content whose removal can be seen.
    hidden->Get<Slots>()->RebuildSlots(3, [](CanvasGroup&, int) {});
    Open(Shop);
    Back();
    // Guild was covered by Shop but stayed on the stack, so its rows were left alone.
    EXPECT_EQ(hidden->Children().size(), 3u);
    Back();
    // Going back from Guild took it off the stack: the object is kept, its rows are gone.
    EXPECT_TRUE(hidden && hidden->Children().empty());

    // Without keeping, the screen is destroyed; without a fade, that happens in the tap itself.
    _panels->Keeps = _panels->Fades = false;
    Open(Popup);
    Tap(*Find(Popup)->Object().Find("Ok"));
    EXPECT_THAT(_panels->Take(), Contains("closed Popup"));
    EXPECT_EQ(_panels->Object().Children().size(), 1u);
}

TEST_F(PanelsManagerTest, APreloadBesideAShowMakesOneCopy) {
    Ref<GamePanel> preloaded;
    _panels->PreloadPanel(Popup, _owner.Late([&](Ref<GamePanel> made) { preloaded = made; }));
    Open(Popup);
    // Home and a single Popup: the show and the preload share one load.
    EXPECT_EQ(_panels->Object().Children().size(), 2u);
    // The copy handed to the preload is the one on show, so closing it closes what is seen.
    preloaded->Close();
    Settle();
    EXPECT_EQ(Seen(), Stack{Home});
}

TEST_F(PanelsManagerTest, ClosingAllGivesUpALoad) {
    Open(Guild);
    Open(Popup);
    _panels->Take();
    _panels->ShowPanel(Shop);
    // Comes while Shop is loading. The open screens are closed from the top down, and the request
    // for Shop is given up.
    _panels->ForceCloseAllPanels();
    EXPECT_THAT(_panels->Take(), ElementsAre("closed Popup", "closed Guild"));
    Open(Home);
    EXPECT_EQ(Seen(), Stack{Home});
    // The load itself has finished and its copy is kept, but the screen was neither shown nor was
    // its end told.
    EXPECT_TRUE(Find(Shop));
    EXPECT_THAT(_panels->Take(), testing::Not(Contains("end Shop")));
}

TEST_F(PanelsManagerTest, AFadeThatIsCutShortClosesEachScreenOnce) {
    // Lets Shop begin at once below, while the fade of Guild may still be running.
    _panels->PreloadPanel(Shop, nullptr);
    _panels->ShowPanel(Guild);
    StepFrames(3);
    _panels->Take();
    _panels->ShowPanel(Shop);
    // Guild, cut short, is told as closed now. Home was told when Guild came and must not be told
    // twice.
    EXPECT_THAT(_panels->Take(), testing::AllOf(Contains("closed Guild"), testing::Not(Contains("closed Home"))));
    EXPECT_EQ(Seen(), (Stack{Guild, None}));  // the new fade has only begun
}

TEST_F(PanelsManagerTest, APopupThatFadesOutStaysOverItsScreen) {
    for (const Screen next : {Cover, Guild}) {
        Open(next);  // so that it comes at once below
        _panels->ClosePanel(next);
        Settle();
        Open(Popup);
        if (next == Cover) _panels->ClosePanel(Popup);  // a full-screen screen closes it by itself
        Step();
        _panels->ShowPanel(next);
        // Siblings are drawn from the lowest index up, so a larger one lies in front.
        const auto place = [this](Screen type) { return Find(type)->Object().SiblingIndex(); };
        // The fading popup must not slip behind Home, and the new screen has to come in front of
        // both.
        EXPECT_LT(place(Home), place(Popup)) << NameOf(next);
        EXPECT_LT(place(Popup), place(next));
        Settle();
    }
}

TEST_F(PanelsManagerTest, ARequestFromASetupWaitsForItsTurn) {
    _panels->DuringSetup = [this](Screen type) {
        // The popup asks to be closed while its own setup is running. The request is carried out
        // later, and the popup does not stay.
        if (type == Popup) Find(Popup)->Close();
        if (type == Shop) throw std::runtime_error("no offers");
    };
    Open(Popup);
    EXPECT_EQ(Seen(), Stack{Home});
    EXPECT_EQ(_panels->BackStack(), Stack{Home});

    Open(Shop);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no offers")));
    // A setup that throws still leaves a screen that can be closed in the usual way.
    Back();
    EXPECT_EQ(Seen(), Stack{Home});
}

TEST_F(PanelsManagerTest, TabsAreRecorded) {
    Open(Guild, Config{7});
    // The screen itself reports the switch when the scroll view snaps, which adds a second entry
    // for Guild.
    Find(Guild)->Object().GetBelow<ScrollRectSnap>()->Snap(1, true);
    Settle();
    EXPECT_THAT(TakeLog(), Contains("[PANELS] adding tab switch to Guild tab index: 1"));
    const auto record = [this](Screen type, int tab) {
        Core().EventsHub.Rise(TabSwitchedDataSet{type, tab});
        Settle();
        return _panels->BackStack();
    };
    // The tab on top is the same, so nothing is added.
    EXPECT_EQ(record(Guild, 1), (Stack{Home, Guild, Guild}));
    // Shop is not the screen on show, so its switch is ignored.
    EXPECT_EQ(record(Shop, 1), (Stack{Home, Guild, Guild}));
    Open(Shop);
    Back();
    // The return from Shop sets Guild up with the recorded tab and with the config of its first
    // opening.
    EXPECT_EQ(std::pair(Find(Guild)->Id, Find(Guild)->Tab), std::pair(7, 1));
    // One press passes both entries of Guild, as they are the same screen.
    Back();
    EXPECT_EQ(Seen(), Stack{Home});
    EXPECT_EQ(record(Home, 2), (Stack{Home, Home}));
    EXPECT_EQ(record(Home, 0), Stack{});
}

// Bursts of requests, faster than screens load and fade. After each, the stack is what is seen.
TEST_F(PanelsManagerTest, SurvivesHammering) {
    // The fixed seed gives the same sequence in every run, so a failing burst can be repeated.
    std::mt19937 random(1);
    for (int burst = 0; burst < 400; ++burst) {
        // The periods of four and three combine within twelve bursts to all four settings of
        // fading and keeping.
        _panels->Fades = burst % 4 != 0;
        _panels->Keeps = burst % 3 != 0;
        std::string story = "burst " + std::to_string(burst) + ":";
        // The screen that must be on top at the end, or None when the last request does not
        // determine it.
        Screen last = None;
        for (int request = 0; request < 5; ++request) {
            const Screen type = std::array{Home, Guild, Shop, Popup}[random() % 4];
            const auto what = random() % 8;
            const Stack stack = _panels->BackStack();
            last = None;
            // Of eight values one restarts, two close the top and five show a screen. On an empty
            // stack the two for closing show one as well.
            if (what == 0) {
                story += " restart";
                _panels->ForceCloseAllPanels();
                _panels->ShowPanel(last = Home);
            } else if (what < 3 && !stack.empty()) {
                story += " close " + NameOf(stack.back());
                _panels->ClosePanel(stack.back());
            } else {
                story += " show " + NameOf(type);
                // Empties the log, so that a "skipping" found below belongs to this very request.
                TakeLog();
                _panels->ShowPanel(type);
                if (!testing::Value(Log(), Contains(HasSubstr("skipping")))) last = type;
            }
            // Zero to two frames pass, so the next request often falls into a load or a fade.
            for (auto frames = random() % 3; frames > 0; --frames) _application->Step();
        }
        Settle();

        SCOPED_TRACE(story);
        Stack expected = _panels->BackStack();
        ASSERT_FALSE(expected.empty());
        ASSERT_TRUE(last == None || expected.back() == last);
        // Leaves what should be visible: the top screen, or a popup with the one below it, since
        // Popup is the only one of the four that is not full-screen. Home, Guild, Popup becomes
        // Guild, Popup.
        expected.erase(expected.begin(), expected.end() - (expected.back() == Popup ? 2 : 1));
        ASSERT_EQ(Seen(), expected);
        // No request here has a config, so a panel that is set up has 0, and one cleaned too late
        // would show -1.
        for (const Screen type : expected) ASSERT_EQ(Find(type)->Id, 0) << "set up, and not cleaned since";
    }
}

TEST_F(PanelsManagerTest, AFullDiskIsLogged) {
    // The event carries the exception itself, and its text has to appear among the problems.
    Core().EventsHub.Rise(DiskIsFullEventData{std::make_exception_ptr(std::runtime_error("no space"))});
    Settle();
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no space")));
}

}  // namespace PanelsTest
}  // namespace Tessane
