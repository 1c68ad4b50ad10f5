#include "engine/input/InputField.h"

#include "engine/content/Registered.h"
#include "engine/input/SystemInput.h"
#include "engine/text/Label.h"
#include "engine/text/Utf8.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"

#include <fmt/format.h>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr KeyEvent Shift(Key key) { return {.What = key, .Shift = true}; }
constexpr KeyEvent Control(Key key) { return {.What = key, .Control = true}; }

// Begins to edit a frame late, and does not end when the selection goes elsewhere.
class StubbornField : public InputField {
public:
    void OnSelected() override {
        Run(After(0, [this] { InputField::OnSelected(); }));
    }
    void OnDeselected() override {}
};
const Registered<StubbornField> registered;

class InputFieldTest : public EngineTest {
protected:
    void TearDown() override { _application.reset(); }  // a field that is edited tells of its end

    // The label is 300 wide, around the middle of the screen.
    void ShowField(const std::string& text, bool wraps = false, std::string_view kind = "InputField") {
        if (_field) _field->Object().Destroy();
        SceneObject& object = Show(fmt::format(R"({{
            "size": [320, 80], "Image": {{"_color": "#ffffff"}}, "{}": {{"_label": "Text", "_hint": "Hint", "_text": "{}"}},
            "children": [{{"name": "Hint"}}, {{"name": "Text", "size": [300, 64],
                           "Label": {{"_alignment": "Left", "_wraps": {}, "_color": "#000000"}}}}]}})",
                                               kind, text, wraps));
        _field = object.Get<InputField>();
        _label = object.GetBelow<Label>();
        Record(_field->SelectEvent, "select");
        Record(_field->ValueChangedEvent, "change");
        Record(_field->SubmitEvent, "submit");
        Record(_field->EndEditEvent, "end");
        Step();
    }
    void Record(Event<const std::string&>& event, std::string name) {
        _owner.Listen(event, [this, name](const std::string& text) { _told.push_back(name + " " + text); });
    }
    std::vector<std::string> Told() { return std::exchange(_told, {}); }

    // The text with "|" for the caret and "^" for the other end of a selection.
    std::string State() const {
        std::string state;
        const std::string& text = _field->Text();
        for (int place = 0; place <= _field->Length(); ++place) {
            state += place == _field->CaretPosition() ? "|" : place == _field->SelectionAnchor() ? "^" : "";
            state += text.substr(ByteOffsetOf(text, place), ByteOffsetOf(text, place + 1) - ByteOffsetOf(text, place));
        }
        return state;
    }
    Vector2 PointOf(int place) const {
        const Rect caret = _label->Layout().CaretAt(ByteOffsetOf(_field->Text(), place));
        return _label->Object().ToWorld(caret.Center() + _label->TextOrigin());
    }

    Ref<InputField> _field;
    Ref<Label> _label;
    std::vector<std::string> _told;
};

TEST_F(InputFieldTest, LetsTabAndTheKeyLeftOfOnePass) {
    ShowField("a");
    _field->ActivateInputField();
    for (const Key key : {Key::Tab, Key::LeftOfOne, Key::Home}) {
        PressKey(key);
        EXPECT_EQ(Input::Current().KeyWentDown(key), key != Key::Home);
    }
}

TEST_F(InputFieldTest, KeysWorkOnCharacters) {
    const struct {
        std::string Text;
        std::vector<KeyEvent> Keys;
        std::string Expected;
    } cases[] = {
        {"añ€", {{Key::Left}, {Key::Backspace}}, "a|€"},
        {"añ€", {{Key::Home}, {Key::Backspace}, {Key::Left}, {Key::Right}, {Key::Delete}}, "a|€"},
        {"añ€", {{Key::Delete}, {Key::Right}, {Key::V}}, "añ€|"},
        {"ae\u0301", {{Key::Left}}, "a|e\u0301"},
        {"añ€", {Shift(Key::Left), Shift(Key::Left)}, "a|ñ€^"},
        {"añ€", {Shift(Key::Left), Shift(Key::Left), {Key::Right}}, "añ€|"},
        {"añ€", {{Key::Left}, Shift(Key::Home), {Key::Delete}}, "|€"},
        {"añ€", {{Key::Up}, Shift(Key::Down)}, "^añ€|"},
        {"añ€", {Shift(Key::Left), Control(Key::X), {Key::Home}, Control(Key::V)}, "€|añ"},
        {"añ", {Control(Key::A), Control(Key::C), {Key::End}, Control(Key::C), Control(Key::V)}, "añañ|"},
        {"<b>a</b>", {{Key::Backspace}}, "<b>a</b|"},
        {"", {{Key::Backspace}, {Key::Delete}, {Key::Left}, {Key::Down}, Control(Key::X)}, "|"},
    };
    for (const auto& c : cases) {
        ShowField(c.Text);
        _field->ActivateInputField();
        for (const KeyEvent& key : c.Keys) PressKey(key);
        EXPECT_EQ(State(), c.Expected);
        EXPECT_EQ(_label->Text(), _field->Text());
        EXPECT_EQ(_field->Object().Find("Hint")->IsActive(), _field->Text().empty()) << c.Text;
    }
}

TEST_F(InputFieldTest, LimitCutsWhatIsNewAndPastedTextIsCleaned) {
    ShowField("äz");
    _field->SetCharacterLimit(6);
    _field->ActivateInputField();
    PressKey(Key::Left);
    _application->SetClipboard("ö\r\n\x01\xFFü and more");
    PressKey(Control(Key::V));
    EXPECT_EQ(State(), "äö \uFFFDü|z");

    Told();
    Type("x");
    EXPECT_THAT(Told(), IsEmpty());
    PressKey(Shift(Key::Left));
    Type("xy");
    EXPECT_EQ(State(), "äö \uFFFDx|z");
    _field->SetCharacterLimit(2);
    EXPECT_EQ(State(), "äö|");
    _field->SetText("€€€");
    EXPECT_EQ(State(), "€€|");
}

TEST_F(InputFieldTest, TellsOfEditingFromBeginningToEnd) {
    ShowField("");
    Type("unheard");
    Tap(_field->Object());
    Type("a");
    _field->SetText("ab");
    _field->SetText("ab");
    PressKey(Key::Enter);
    Type("unheard");
    EXPECT_THAT(Told(), ElementsAre("select ", "change a", "change ab", "submit ab", "end ab"));

    const std::function<void()> endings[] = {
        [&] { Tap(Vector2{0, 300}); },
        [&] { PressKey(Key::Escape); },
        [&] { _field->Object().SetActive(false); },
        [&] { _field->SetEnabled(false); },
        [&] { _field->SetEditable(false); },
        [&] { _field->Object().Destroy(); },
    };
    for (const auto& end : endings) {
        _field->Object().SetActive(true);
        _field->SetEnabled(true);
        _field->SetEditable(true);
        Step();
        Tap(_field->Object());
        EXPECT_TRUE(IsSystemTextInputOn());
        end();
        EXPECT_FALSE(IsSystemTextInputOn());
        EXPECT_THAT(Told(), ElementsAre("select ab", "end ab")) << &end - endings;
        EXPECT_FALSE(Input::Current().Selected());
        EXPECT_FALSE(Input::Current().KeyWentDown(Key::Escape)) << "it would close the screen too";
    }
}

TEST_F(InputFieldTest, FieldThatIsNotEditableTakesNothing) {
    ShowField("name");
    _field->SetEditable(false);
    Tap(_field->Object());
    _field->ActivateInputField();
    Type("x");
    EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(InputFieldTest, ListenersMayFillClearAndDestroyIt) {
    ShowField("");
    _owner.Listen(_field->SelectEvent, [this] { _field->SetText("Åsa"); });
    _owner.Listen(_field->SubmitEvent, [this] { _field->SetText(""); });
    _owner.Listen(_field->SubmitEvent, [this](const std::string& text) {
        _told = {text};
        _field->Object().Destroy();
    });
    Tap(_field->Object());
    Type("!");
    PressKey(Key::Enter);
    EXPECT_THAT(Told(), ElementsAre("Åsa!", "end "));
}

TEST_F(InputFieldTest, PointerPlacesTheCaretAndSelects) {
    ShowField("größer als");
    Tap(PointOf(3) + Vector2{2, 0});
    EXPECT_EQ(State(), "grö|ßer als");
    Drag(PointOf(6), PointOf(1));
    EXPECT_EQ(State(), "g|rößer^ als");
    Tap(Vector2{155, 35});
    EXPECT_EQ(State(), "größer als|");
}

TEST_F(InputFieldTest, DerivedFieldDecidesWhenEditingBeginsAndEnds) {
    ShowField("ac", false, "StubbornField");
    Tap(PointOf(1));
    Step();
    Tap(Vector2{0, 300});
    EXPECT_TRUE(_field->IsEditing());
    Input::Current().Select(&_field->Object());
    Type("b");
    _field->Object().SetActive(false);
    EXPECT_THAT(Told(), ElementsAre("select ac", "change abc", "end abc"));
}

TEST_F(InputFieldTest, CaretStaysInView) {
    for (const bool wraps : {false, true}) {
        ShowField("We attack the northern tower at dawn, so bring every shield and all the arrows you can carry",
                  wraps);
        const Rect view = _label->Object().WorldBounds().Grown({0.01f, 0.01f});
        EXPECT_TRUE(view.Contains(PointOf(0)));
        _field->ActivateInputField();
        for (const Key key : {Key::End, Key::Up, Key::Home, Key::Down, Key::End, Key::Backspace}) {
            PressKey(key);
            EXPECT_TRUE(view.Contains(PointOf(_field->CaretPosition()))) << State();
        }
        EXPECT_FALSE(view.Contains(PointOf(0)));

        _field->SetSelection(_field->Length() - 22, _field->Length() - 4);
        Step();
        const Pixels picture = TakePicture(wraps ? "field-wrapped" : "field");
        EXPECT_EQ(PixelAt(picture, PointOf(_field->CaretPosition())), (Pixel{0, 0, 0, 255}));
        for (float y = -38; y < 38; ++y)
            ASSERT_EQ(PixelAt(picture, {-155, y}), (Pixel{255, 255, 255, 255})) << "the text is cut off";

        _field->SetText("short");
        Step();
        EXPECT_EQ(_label->Scroll, Vector2{});
        const Rect caret = _label->Layout().CaretAt(0);
        _field->SetText("");
        EXPECT_NEAR(_label->Layout().CaretAt(0).Size().Y, caret.Size().Y, 1);
    }
}

}  // namespace
}  // namespace Engine
