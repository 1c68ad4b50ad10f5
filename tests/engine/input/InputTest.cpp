#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/input/SystemInput.h"
#include "engine/scene/Time.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"

#include <SDL_events.h>

namespace Engine {
namespace {

using Kind = PointerEvent::Kind;
using Look = Button::Look;

std::string story;  // what the components below were told, in order

class Listener : public Component {
public:
    std::function<void(Kind)> WhenPointed;

    bool OnPointer(const PointerEvent& event) override {
        if (event.What > Kind::Wheel) return false;
        const std::string name = NameInList("down up click begin drag end wheel", static_cast<int>(event.What));
        if (_takes.find(name) == std::string::npos) return false;
        Note(name);
        if (WhenPointed) WhenPointed(event.What);
        return true;
    }
    void OnSelected() override { Note("selected"); }
    void OnDeselected() override { Note("deselected"); }
    bool OnKey(const KeyEvent& event) override {
        Note(event.Control ? "shortcut" : "key");
        return event.What == Key::Enter;
    }
    void OnText(std::string_view typed) override { Note(std::string(typed)); }

protected:
    void OnDisable() override { Note("off"); }

private:
    void Note(const std::string& notice) { story += Object().Name + "." + notice + " "; }
    std::string _takes = Field("_takes");
};

const Registered<Listener> registered{"PointerListener"};

class InputTest : public EngineTest {
protected:
    InputTest() { story.clear(); }
    static std::string Story() { return std::exchange(story, ""); }
    Listener& On(const char* name) { return *_list.Find(name)->Get<Listener>(); }

    SceneObject& _list = Show(R"({
        "name": "List", "size": [400, 400], "Graphic": {}, "PointerListener": { "_takes": "begin drag end wheel" },
        "children": [
          { "name": "Row", "size": [200, 100], "Graphic": {}, "PointerListener": { "_takes": "down up click" },
            "children": [{ "name": "Icon", "size": [10, 10], "Graphic": {} }] },
          { "name": "Link", "size": [200, 50], "position": [0, 150], "Graphic": {},
            "PointerListener": { "_takes": "click" } }] })");
    SceneObject& _row = *_list.Find("Row");
};

TEST_F(InputTest, EachEventFindsItsOwnTaker) {
    const struct {
        Vector2 From, To;
        const char* Expected;
    } cases[] = {
        {{0, 0}, {8, 0}, "Row.down Row.up Row.click "},  // from the icon to its row
        {{0, 0}, {0, 40}, "Row.down List.begin Row.up List.drag List.drag List.end "},
        {{0, 47}, {0, 53}, "Row.down Row.up "},
        {{0, 53}, {0, 47}, ""},
        {{0, 150}, {0, 150}, "Link.click "},
        {{0, 300}, {0, 0}, ""},
    };
    for (const auto& c : cases) {
        Drag(c.From, c.To, 2);
        EXPECT_EQ(Story(), c.Expected) << c.From.Y << " to " << c.To.Y;
    }
    TurnWheel({0, 0}, {0, 1});
    EXPECT_EQ(Story(), "List.wheel ");
}

TEST_F(InputTest, WhatIsSwitchedOffUnderTheFingerFirstHearsTheEnd) {
    Press({0, 0});
    _list.SetActive(false);
    _list.SetActive(true);
    MovePointer({0, 30});
    Release();
    EXPECT_EQ(Story(), "Row.down Row.up List.off Row.off Link.off ");

    Press({0, -150});
    MovePointer({0, -100});
    On("List").SetEnabled(false);
    On("List").SetEnabled(true);
    MovePointer({0, -50});
    Release();
    EXPECT_EQ(Story(), "List.begin List.drag List.end List.off ");

    On("Row").WhenPointed = [&](Kind) { _row.Destroy(); };
    Tap(_row);
    EXPECT_EQ(Story(), "Row.down Row.up Row.off ");
}

TEST_F(InputTest, APressOutlivesTheElementThatWasHit) {
    Press({0, 0});
    _list.Find("Icon")->Destroy();
    Release();
    EXPECT_EQ(Story(), "Row.down Row.up Row.click ");
}

TEST_F(InputTest, AnExceptionKeepsNothingFromTheOthers) {
    Button& button = _row.Add<Button>();
    _owner.Listen(button.OnClick, [] { story += "button "; });
    On("Row").WhenPointed = [](Kind kind) {
        if (kind == Kind::Click) throw std::runtime_error("broken");
    };
    Tap(_row);
    EXPECT_EQ(Story(), "Row.down Row.up Row.click button ");
    EXPECT_THAT(Problems(), testing::ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(InputTest, OneFrameAfterATapIsTheNextFrame) {
    int waited = 0;
    On("Link").WhenPointed = [&](Kind) {
        _owner.Run(AfterFrames(1, [&, tapped = Time::Frame()] { waited = Time::Frame() - tapped; }));
    };
    Tap(*_list.Find("Link"));
    EXPECT_EQ(waited, 0);
    Step();
    EXPECT_EQ(waited, 1);
}

TEST_F(InputTest, AScreenMaySelectAChildWhileItIsBeingEnabled) {
    struct Screen : Component {
        void OnEnable() override { Input::Current().Select(Object().Find("Row")); }
    };
    _list.SetActive(false);
    _list.Add<Screen>();
    Story();
    _list.SetActive(true);
    EXPECT_EQ(Story(), "Row.selected ");
}

TEST_F(InputTest, TheSelectedElementGetsKeysAndText) {
    Input& input = Input::Current();
    Type("lost");
    input.Select(&_row);
    Type("ä");
    PressKey(Key::Enter);
    EXPECT_FALSE(input.KeyWentDown(Key::Enter)) << "taken";
    PressKey(Key::Escape);
    EXPECT_TRUE(input.KeyWentDown(Key::Escape));
    PressKey({.What = Key::Escape, .IsRepeat = true});
    EXPECT_FALSE(input.KeyWentDown(Key::Escape));
    EXPECT_EQ(Story(), "Row.selected Row.ä Row.key Row.key Row.key ");

    Tap(_row);
    EXPECT_EQ(input.Selected().Get(), &_row);
    Story();
    Tap({0, 300});
    input.Select(_list.Find("Link"));
    input.Select(&_row);
    _row.SetActive(false);
    input.Select(&_row);
    EXPECT_EQ(Story(), "Row.deselected Link.selected Link.deselected Row.selected Row.deselected Row.off ");
    EXPECT_FALSE(input.Selected());
}

TEST_F(InputTest, TheSystemsEventsArriveInTheNextFrame) {
    Input& input = Input::Current();
    Window::Current().Resize({320, 568});
    Step();
    const auto press = [](Uint8 button) {
        SDL_Event event{};
        event.type = SDL_MOUSEBUTTONDOWN;
        event.button.button = button;
        event.button.x = 170, event.button.y = 274;
        QueueSystemEvent(event);
    };
    press(SDL_BUTTON_RIGHT);
    press(SDL_BUTTON_LEFT);
    EXPECT_FALSE(input.IsHeld(PointerButton::Primary));
    Step();
    EXPECT_NEAR((input.PointerPosition() - Vector2{20, 20}).Length(), 0, 1.5);
    EXPECT_TRUE(input.PrimaryWentDown() && input.IsHeld(PointerButton::Primary) &&
                input.IsHeld(PointerButton::Secondary));

    input.Select(&_row);
    SDL_Event key{}, focus{};
    key.type = SDL_KEYDOWN;
    key.key.keysym = {SDL_SCANCODE_V, U'м', KMOD_RCTRL, 0};
    focus.type = SDL_WINDOWEVENT;
    focus.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    QueueSystemEvent(key);
    QueueSystemEvent(focus);
    Step();
    EXPECT_TRUE(input.KeyWentDown(Key::V));
    EXPECT_FALSE(input.PrimaryWentDown() || input.IsHeld(PointerButton::Primary) ||
                 input.IsHeld(PointerButton::Secondary));
    EXPECT_EQ(Story(), "Row.down Row.selected Row.shortcut Row.up ");

    Window::Current().Resize({1000, 568});
    press(SDL_BUTTON_LEFT);
    key.key.keysym = {SDL_SCANCODE_GRAVE, '^', KMOD_NONE, 0};
    QueueSystemEvent(key);
    Step();
    EXPECT_FALSE(input.PrimaryWentDown()) << "in the margin";
    EXPECT_TRUE(input.KeyWentDown(Key::LeftOfOne));
}

class ButtonTest : public EngineTest {
protected:
    ButtonTest() {
        _owner.Listen(_button.OnClick, [this] { ++_clicks; });
    }

    SceneObject& _screen = Show(R"json({
        "name": "Screen", "CanvasGroup": {}, "children": [
          { "name": "Buy", "size": [200, 100], "Image": { "_color": "#00ff00" },
            "Button": { "_onClick": "Badge.SetAlpha(0)" } },
          { "name": "Badge", "CanvasGroup": {} }] })json");
    Button& _button = *_screen.GetBelow<Button>();
    int _clicks = 0;
};

TEST_F(ButtonTest, ItsLookFollowsThePointer) {
    std::vector<Look> looks;
    const auto note = [&] { looks.push_back(_button.CurrentLook()); };
    MovePointer({0, 0}), note();
    Press({0, 0}), note();
    MovePointer({0, 200}), note();
    MovePointer({0, 10}), note();
    Release(), note();
    EXPECT_THAT(looks,
                testing::ElementsAre(Look::Highlighted, Look::Pressed, Look::Normal, Look::Pressed, Look::Normal));
    EXPECT_EQ(_clicks, 1) << "nobody took the drag";

    Press({0, 0});
    _screen.SetActive(false);
    EXPECT_EQ(_button.CurrentLook(), Look::Normal);
}

TEST_F(ButtonTest, TheTintIsSeenAndLeavesTheColourAlone) {
    const auto green = [] { return PixelAt(TakePicture("button"), {0, 0}).G; };
    Press({0, 0});
    EXPECT_NEAR(green(), 178, 2);
    EXPECT_EQ(_screen.GetBelow<Graphic>()->GetColor(), (Color{0, 1, 0}));
    Release();
    EXPECT_EQ(green(), 255);
}

TEST_F(ButtonTest, ItsOwnFlagOrAGroupDisablesIt) {
    const auto group = _screen.Get<CanvasGroup>();
    for (const auto& [own, ofGroup] : {std::pair{false, true}, {true, false}, {true, true}}) {
        _button.SetInteractable(own);
        group->SetInteractable(ofGroup);
        EXPECT_EQ(_button.CurrentLook(), own && ofGroup ? Look::Normal : Look::Disabled);
        Tap(_button.Object());
        EXPECT_EQ(_clicks, own && ofGroup ? 1 : 0);
    }
}

TEST_F(ButtonTest, ClearingItsListenersKeepsTheTemplates) {
    _button.OnClick.Clear();
    _owner.Listen(_button.OnClick, [this] { _button.Object().Destroy(); });
    Tap(_button.Object());
    EXPECT_EQ(_clicks, 0);
    EXPECT_EQ(_screen.Find("Badge")->Get<CanvasGroup>()->Alpha(), 0);
    EXPECT_FALSE(_screen.Find("Buy"));
}

// A screen and the popup over it have a button in the same place, and each switches the popup.
class QuickTapsTest : public EngineTest {
protected:
    QuickTapsTest() {
        story.clear();
        for (const char* name : {"Open", "Close"})
            _owner.Listen(_screen.Find(name)->Get<Button>()->OnClick, [this, name] {
                story += name;
                _whenPressed();
            });
    }

    // What the second tap presses. The frames between them take a share of the time each.
    std::string TapTwice(double seconds, Vector2 first, Vector2 second, int frames = 4) {
        StepSeconds(1);
        Tap(first);
        story.clear();
        for (int frame = 1; frame < frames; ++frame) _application->Step(seconds / frames);
        Input::Current().QueuePress(second);
        Input::Current().QueueRelease(second);
        _application->Step(seconds / frames);
        return std::exchange(story, "");
    }

    SceneObject& _screen =
        Show(R"({ "size": [600, 900], "Graphic": {}, "PointerListener": { "_takes": "begin" }, "children": [
        { "name": "Open", "size": [200, 100], "Graphic": {}, "Button": {}, "children": [
          { "name": "Picture", "size": [100, 100], "Graphic": {} } ] },
        { "name": "Popup", "active": false, "size": [600, 900], "Graphic": {}, "children": [
          { "name": "Close", "size": [200, 100], "Graphic": {}, "Button": {} } ] } ] })");
    SceneObject& _popup = *_screen.Find("Popup");
    std::function<void()> _whenPressed = [this] { _popup.SetActive(!_popup.IsActive()); };
};

TEST_F(QuickTapsTest, TheSecondPressesNothingThatTheFirstHasBroughtToLight) {
    const struct {
        double Seconds;
        Vector2 Second;
        bool Counts;
        int Frames = 8;
    } cases[] = {{0.06, {0, 0}, false},   {0.4, {0, 0}, false}, {0.4, {20, 20}, false},
                 {0.7, {0, 0}, false, 1}, {0.55, {0, 0}, true}, {0.06, {60, 0}, true}};
    for (const auto& c : cases)
        for (const bool wasOpen : {false, true}) {
            _popup.SetActive(wasOpen);
            const std::string pressed = TapTwice(c.Seconds, {}, c.Second, c.Frames);
            EXPECT_EQ(pressed, !c.Counts ? "" : wasOpen ? "Open" : "Close") << c.Seconds << " s, " << c.Second.X;
        }
}

TEST_F(QuickTapsTest, WhoeverHammersGetsTimeToSeeWhatHasCome) {
    for (const double pause : {0.1, 0.2, 0.3, 0.4}) {
        _popup.SetActive(false);
        StepSeconds(1);
        Tap({});
        double seen = 0;
        for (; _popup.IsActive() && seen < 2; seen += pause) {
            StepSeconds(pause - SecondsPerFrame);
            Tap({});
        }
        EXPECT_GT(seen, 0.7) << pause;
        EXPECT_LT(seen, 1) << pause;
    }
}

TEST_F(QuickTapsTest, TheSecondCountsOnceItIsHeldForLong) {
    for (const double held : {0.3, 0.7}) {
        _popup.SetActive(false);
        StepSeconds(1);
        Tap({});
        StepSeconds(0.2);
        story.clear();
        Press({});
        StepSeconds(held);
        Release();
        EXPECT_EQ(story, held < 0.5 ? "" : "Close");
    }
}

TEST_F(QuickTapsTest, NothingIsPressedThatHasJustComeUnderAHeldFinger) {
    _whenPressed = [this] { Input::Current().NoteChangeOf(_screen); };  // as when it asks the server
    for (const double seen : {0.2, 0.6}) {
        _popup.SetActive(false);
        StepSeconds(1);
        Tap({});
        StepSeconds(0.1);
        story.clear();
        Press({});
        StepSeconds(0.4);
        _popup.SetActive(true);
        StepSeconds(seen);
        Release();
        EXPECT_EQ(story, seen < 0.5 ? "" : "Close");
    }
}

TEST_F(InputTest, TheSecondIsPressedOnceWhereItCountsAtOnce) {
    Tap({0, 0});
    _row.Find("Icon")->SetActive(false);  // the button shows another picture
    StepSeconds(0.2);
    Story();
    Press({0, 0});
    StepSeconds(0.7);
    EXPECT_EQ(Story(), "Row.down ");
}

TEST_F(QuickTapsTest, APressBehindATapInOneFrameCountsOnceItIsHeldForLong) {
    _whenPressed = [] {};
    for (const double held : {0.3, 0.7}) {
        StepSeconds(1);
        story.clear();
        Input::Current().QueuePress({});
        Input::Current().QueueRelease({});
        Input::Current().QueuePress({});
        StepSeconds(held);
        Release();
        EXPECT_EQ(story, held < 0.5 ? "Open" : "OpenOpen");
    }
}

TEST_F(QuickTapsTest, TheSecondPressesNothingInTheFrameOfTheFirstsRelease) {
    _whenPressed = [] {};
    Press({});
    Input::Current().QueueRelease({});
    Tap({});
    EXPECT_EQ(story, "Open");
}

TEST_F(QuickTapsTest, TheSecondPressesNothingThatHasComeUnderTheFinger) {
    Press({});  // some buttons act at once
    _popup.SetActive(true);
    StepSeconds(0.1);
    Release();
    Tap({});
    EXPECT_EQ(story, "");
}

TEST_F(QuickTapsTest, WhereMoreTapsAreExpectedOnlyADoubleTapIsHeldBack) {
    const struct {
        const char* ExpectedOn;
        double Seconds;
        const char* Pressed;
    } cases[] = {{"Close", 0.2, ""}, {"Close", 0.3, "Close"}, {"Open", 0.3, ""}};
    for (const auto& c : cases) {
        _popup.SetActive(false);
        _whenPressed = [&] {
            _popup.SetActive(true);
            Input::Current().ExpectMoreTapsOn(*_screen.Find(c.ExpectedOn));
        };
        EXPECT_EQ(TapTwice(c.Seconds, {}, {}), c.Pressed) << c.ExpectedOn << ", " << c.Seconds << " s";
    }
}

TEST_F(QuickTapsTest, ADragIsNoTap) {
    _whenPressed = [] {};
    Drag({}, {0, 200}, 2);
    _popup.SetActive(true);
    Step();
    story.clear();
    Tap({});
    EXPECT_EQ(story, "Close");
}

TEST_F(QuickTapsTest, TheSecondPressesTheSameThingAgain) {
    _whenPressed = [] {};
    EXPECT_EQ(TapTwice(0.06, {}, {}), "Open");
    EXPECT_EQ(TapTwice(0.06, {110, 0}, {90, 0}), "Open") << "the first has missed it";
    _whenPressed = [this] { _screen.Find("Picture")->SetActive(false); };
    EXPECT_EQ(TapTwice(0.06, {}, {}), "Open") << "with another picture";
    _whenPressed = [this] { Input::Current().NoteChangeOf(_screen); };
    EXPECT_EQ(TapTwice(0.06, {}, {}), "") << "with another meaning";
}

}  // namespace
}  // namespace Engine
