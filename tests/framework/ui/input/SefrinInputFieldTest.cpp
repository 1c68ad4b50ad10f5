/*
 * Drives text fields with simulated taps, keys and typing, and checks which field has the focus,
 * what text it holds and which events it tells. One screen with three fields and a button serves
 * the tests. Activating a field selects it at once but begins editing in a later frame, so the
 * tests step between opening a field and typing into it.
 */
#include "framework/ui/input/SefrinInputField.h"

#include "engine/input/SystemInput.h"
#include "framework/ui/input/NativeTextField.h"
#include "framework/ui/templates/ResourceManager.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;

// Far above the topmost widget, which stands at 200, so a tap here hits no field.
constexpr Vector2 Outside{0, 500};

class SefrinInputFieldTest : public FrameworkTest {
protected:
    // The member initialisers below have shown the screen before this body runs; the step gives it
    // a first frame.
    SefrinInputFieldTest() { Step(); }

    void Open(const Ref<SefrinInputField>& field) {
        Tap(field->Object());
        Step();
    }
    Ref<SefrinInputField> FieldNamed(std::string_view name) { return _screen.Find(name)->Get<SefrinInputField>(); }
    // An empty string stands for no focused field.
    static std::string Focused() {
        const Ref<SceneObject> focused = SefrinInputField::FocusedSefrinInputField();
        return focused ? focused->Name : "";
    }

    SceneObject& _screen = Show(R"({ "children": [
        { "name": "Name", "use": "Widgets/InputField", "SefrinInputField": { "handOffSefrinInputField": "Motto" } },
        { "name": "Motto", "use": "Widgets/InputField", "position": [0, -100] },
        { "name": "Chat", "use": "Widgets/InputField", "position": [0, -200],
          "SefrinInputField": { "onlyManualKeyboardHide": true } },
        { "name": "Edit", "use": "Widgets/Button", "position": [0, 200],
          "TessaneButton": { "_onClick": "Name.ActivateInputField" } } ] })");
    // These must stay declared after _screen: members are initialised in the order of declaration,
    // and the lookups need the screen.
    const Ref<SefrinInputField> _name = FieldNamed("Name"), _motto = FieldNamed("Motto"), _chat = FieldNamed("Chat");
};

TEST_F(SefrinInputFieldTest, SubmitHandsTheFocusOn) {
    ResourceManager::GetInstance();  // its first use is logged
    // Empties the log, so that the last expectation can demand exactly its four lines.
    TakeLog();
    Tap(*_screen.Find("Edit"));
    EXPECT_TRUE(_name->IsSelected && !_name->IsEditing());
    Step();
    Type("Åsa");
    const Ref<NativeTextField> native = _name->Object().Get<NativeTextField>();
    // The caret counts characters and not bytes: "Åsa" takes four bytes in UTF-8.
    EXPECT_EQ(std::tie(native->Text, native->CaretPosition), std::tuple("Åsa", 3));

    PressKey(Key::Enter);
    EXPECT_EQ(Focused(), "Motto");
    // The native field is gone as soon as Enter ends the editing, which empties the Ref.
    EXPECT_FALSE(native);
    Step();
    Type("Onward");
    EXPECT_EQ(_name->Text() + "/" + _motto->Text(), "Åsa/Onward");
    EXPECT_THAT(TakeLog(),
                ElementsAre("Name onSelect", "Name OnDeselect ----------", "Name onEndEdit", "Motto onSelect"));
}

TEST_F(SefrinInputFieldTest, EachEndingTellsOnceAndItCanBeTypedInAgain) {
    int ends = 0;
    _owner.Listen(_motto->EndEditEvent, [&] { ++ends; });
    // Destroying the field has to come last, since the other rounds still type into it.
    const std::function<void()> endings[] = {
        [&] { Tap(Outside); },
        [&] { PressKey(Key::Enter); },
        [&] { PressKey(Key::Escape); },
        [&] { _screen.SetActive(false); },
        [&] {
            _application->SetFocus(false);
            Step();
            _application->SetFocus(true);
        },
        [&] { _motto->Object().Destroy(); },
    };
    for (const auto& end : endings) {
        SCOPED_TRACE(&end - endings);
        // An earlier ending may have hidden the screen, and the text of the last round would spoil
        // the comparison with "a".
        _screen.SetActive(true);
        _motto->SetText("");
        Step();
        Open(_motto);
        Type("a");
        EXPECT_EQ(_motto->Text(), "a");
        EXPECT_TRUE(IsSystemTextInputOn());
        end();
        // Reads the counter and resets it for the next round.
        EXPECT_EQ(std::exchange(ends, 0), 1);
        EXPECT_EQ(Focused(), "");
        StepFrames(2);
        EXPECT_FALSE(_motto->IsSelected || IsSystemTextInputOn() || Input::Current().Selected());
    }
}

TEST_F(SefrinInputFieldTest, AnActivationThatIsOvertakenDoesNotBeginEditing) {
    // No frame passes between these calls, so none of them has begun editing when the next one
    // comes; the last one wins.
    _name->ActivateInputField();
    _name->DeactivateInputField();
    _motto->ActivateInputField();
    _chat->ActivateInputField();
    StepFrames(2);
    EXPECT_FALSE(_name->IsEditing() || _motto->IsEditing() || _motto->IsSelected);
    EXPECT_TRUE(_chat->IsEditing());
}

TEST_F(SefrinInputFieldTest, AFieldThatIsHiddenOnlyByHandStaysOpenWhileItHasTheFocus) {
    Open(_chat);
    Tap(Outside);
    // Goes to Chat although the tap fell outside. The "b" goes to Name, which was activated by
    // code, while Chat stays selected.
    Type("a");
    _name->ActivateInputField();
    StepFrames(2);
    Type("b");
    EXPECT_TRUE(_chat->IsSelected);

    Tap(_chat->Object());
    Type("c");
    EXPECT_FALSE(_name->IsSelected);
    EXPECT_TRUE(IsSystemTextInputOn());
    EXPECT_EQ(_chat->Text() + "/" + _name->Text(), "ac/b");

    // A tap on another field, unlike the activation by code above, does close Chat.
    Open(_motto);
    EXPECT_FALSE(_chat->IsSelected);
    EXPECT_EQ(Focused(), "Motto");
}

TEST_F(SefrinInputFieldTest, ADragMovesASteadyCaretAndSelectsNothing) {
    _name->SetText("northern tower");
    const float blinkRate = _name->CaretBlinkRate;
    Open(_name);
    // The drag runs from right to left past the start of the text. Caret and anchor both end at 0,
    // which means an empty selection.
    Press({200, 0});
    MovePointer({-220, 0});
    EXPECT_EQ(_name->CaretBlinkRate, 0);
    EXPECT_EQ(_name->CaretPosition(), 0);
    EXPECT_EQ(_name->SelectionAnchor(), 0);
    Release();
    EXPECT_EQ(_name->CaretBlinkRate, blinkRate);
}

}  // namespace
}  // namespace Tessane
