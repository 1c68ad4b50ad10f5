// The engine's toggle, slider and drop-down list, in the templates that screens use.
#include "engine/input/Dropdown.h"
#include "engine/input/Slider.h"
#include "engine/input/Toggle.h"
#include "engine/text/Label.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;

class ControlsTest : public FrameworkTest {
protected:
    // Values are recorded as floats: false and true become 0 and 1, a chosen option its index.
    template <class Control>
    Control& ShowControl(std::string_view json) {
        Control& control = *Show(json).GetBelow<Control>();
        _owner.Listen(control.OnValueChanged, [this](float value) { _told.push_back(value); });
        Step();
        return control;
    }

    std::vector<float> _told;
};

TEST_F(ControlsTest, AToggleFlipsAndTellsOfChangesOnly) {
    Toggle& toggle = ShowControl<Toggle>(R"({ "use": "Widgets/Toggle", "Toggle": { "_isOn": true } })");
    // SetIsOn repeats the state the toggle already has and so tells nothing; the tap after it
    // flips the toggle for the next round. Three taps and the last SetIsOn give the four values.
    for (const bool isOn : {true, false, true}) {
        toggle.SetIsOn(isOn);
        EXPECT_EQ(Root().Find("On")->IsActive(), isOn);
        EXPECT_EQ(Root().Find("Off")->IsActive(), !isOn);
        Tap(toggle.Object());
    }
    toggle.SetIsOn(true);
    EXPECT_THAT(_told, ElementsAre(false, true, false, true));
}

TEST_F(ControlsTest, ASliderFollowsTapsAndSidewaysDragsWithinItsLimits) {
    Slider& slider = ShowControl<Slider>(R"({ "use": "Widgets/Slider", "size": [448, 64],
        "Slider": { "_minValue": 2, "_maxValue": 6, "_wholeNumbers": true } })");
    EXPECT_EQ(slider.Value(), 2);
    // The knob travels 400 across, from -200 to 200. A tap at 90 is 0.725 of the way, thus 4.9,
    // which rounds to 5 and puts the knob at 100.
    Tap({90, 0});
    EXPECT_EQ(slider.NormalizedValue(), 0.75f);
    EXPECT_EQ(Root().Find("Knob")->WorldPosition().X, 100);
    // An upright drag changes nothing. The sideways one passes 0, -100 and -200 for 4, 3 and 2 and
    // stays at the limit beyond.
    Drag({-100, 0}, {-100, 200});
    Drag({100, 0}, {-300, 0}, 4);
    slider.SetNormalizedValue(7);
    slider.IsInteractable = false;
    Tap({0, 0});
    EXPECT_THAT(_told, ElementsAre(5, 4, 3, 2, 6));
}

TEST_F(ControlsTest, ADropdownListOpensOnTheScreenAndClosesEveryWay) {
    // The picture comes after the button and covers the place where the list opens, so an option
    // can be tapped only if the open list lies above it.
    Dropdown& dropdown = ShowControl<Dropdown>(R"({ "children": [ { "use": "Widgets/Dropdown" },
        { "position": [0, -200], "size": [640, 300], "TessaneImage": {} } ] })");
    SceneObject &button = dropdown.Object(), &list = *button.Find("Options");
    dropdown.SetOptions({"None", "Attack", "Crit"});
    for (const auto& [height, option] : {std::pair{0.0f, "Crit"}, {-500.0f, "Attack"}}) {
        button.Placement.Position.Y = height;
        Step();
        Tap(button);
        EXPECT_EQ(list.WorldBounds().Center().Y < height, height == 0);
        EXPECT_TRUE(list.Children()[dropdown.SelectedIndex()]->Get<Toggle>()->IsOn());
        Tap(*list.Find(option));
        EXPECT_FALSE(list.IsActive());
        EXPECT_EQ(button.GetBelow<Label>()->Text(), option);
    }

    const std::function<void()> ways[] = {[&] { Tap(button); },
                                          [&] {
                                              Tap({0, 400});
                                          },
                                          [&] { PressKey(Key::Escape); }, [&] { button.SetActive(false); }};
    // Deactivating the button has to come last, as the other ways need it for reopening. None of
    // the four tells a value.
    for (const auto& close : ways) {
        Tap(button);
        EXPECT_EQ(list.Children().size(), 3u);
        close();
        EXPECT_FALSE(list.IsActive());
        EXPECT_FALSE(Input::Current().KeyWentDown(Key::Escape));
    }
    // Option 1 was chosen and no longer exists, so the choice falls back to 0 and that is told.
    dropdown.SetOptions({"Only"});
    EXPECT_THAT(_told, ElementsAre(2, 1, 0));
}

}  // namespace
}  // namespace Tessane
