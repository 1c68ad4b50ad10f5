/*
 * Takes an input field through activation, a wait of one frame, editing and closing.
 * ActivateInputField marks the field and takes the focus at once, BeginEditing does the rest a
 * frame later, and DeactivateInputField ends either stage. The focused field is kept in the
 * scene's TextInputHost, shared by its fields, so a newer activation displaces an older one. While
 * a NativeTextField exists, text and caret are copied to it.
 */
#include "framework/ui/input/SefrinInputField.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/scene/Time.h"
#include "framework/core/Services.h"
#include "framework/ui/input/NativeTextField.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Tessane {

static const Registered<SefrinInputField> registered;

Ref<SceneObject> SefrinInputField::FocusedSefrinInputField() { return TextInputHost::Find()->FocusedField; }

void SefrinInputField::SetFocusedSefrinInputField(const Ref<SceneObject>& field) {
    TextInputHost::Find()->FocusedField = field;
}

void SefrinInputField::OnWake() {
    InputField::OnWake();
    // The focus functions above use the host without a check, so it has to exist before a field is
    // activated.
    TextInputHost::Ensure();
    // The inherited flag is forced on, and its former value decides whether this class adds a
    // NativeTextField: false before means true here.
    _showAndroidNativeKeyboard = !std::exchange(HidesSoftKeyboard, true);
    SelectionColor = {0, 0, 0, 0};

    Listen(ValueChangedEvent, &SefrinInputField::UpdateNativeField);
    Listen(EndEditEvent, [this] { LogNotice("onEndEdit"); });
    Listen(SubmitEvent, [this] {
        // Closing comes first because it clears IsSelected: a field that hands off to itself would
        // otherwise be refused by the check in ActivateInputField.
        DeactivateInputField();
        TryActivateSefrinInputField();
    });
}

// ---- Beginning and end of editing

void SefrinInputField::ActivateInputField() {
    if (IsSelected || !IsEnabled() || !IsEditable()) return;
    // Set before the wait, so a second call during that frame does nothing.
    IsSelected = true;
    _frameOfActivation = Time::Frame();
    TakeFocus();
    Run(_activation, BeginEditing());
}

void SefrinInputField::TryActivateSefrinInputField() {
    if (_handOffSefrinInputField) _handOffSefrinInputField->ActivateInputField();
}

void SefrinInputField::TakeFocus() {
    SetFocusedSefrinInputField(&Object());
    Input::Current().Select(&Object());
}

Routine SefrinInputField::BeginEditing() {
    co_await Frames(1);
    // If A and then B are activated in one frame, B holds the focus by now, and A closes itself
    // without touching it.
    if (!IsFocused()) {  // another one was activated meanwhile
        DeactivateInputField();
        co_return;
    }
    TakeFocus();
    LogNotice("onSelect");
    if (_showAndroidNativeKeyboard && !_androidMobileInputField)
        _androidMobileInputField = &Object().Add<NativeTextField>();
    UpdateNativeField();
    InputField::OnSelected();
}

void SefrinInputField::DeactivateInputField() {
    // Repeated calls end here, for example when the field is disabled after it was closed.
    if (!std::exchange(IsSelected, false)) return;
    // Keeps a BeginEditing that is still waiting from opening the field after all.
    _activation.Stop();
    LogNotice("OnDeselect ----------");
    ResourceManager::DestroyComponent(_androidMobileInputField);
    // The focus is given up only if it is still this field's own, or closing would take it from
    // the next one.
    if (IsFocused()) {
        SetFocusedSefrinInputField(nullptr);
        Input::Current().Select(nullptr);
    }
    InputField::OnDeselected();
}

void SefrinInputField::OnDisable() {
    DeactivateInputField();
    InputField::OnDisable();
}

void SefrinInputField::OnApplicationFocus(bool hasFocus) {
    if (!hasFocus) DeactivateInputField();
}

// ---- While it is open

void SefrinInputField::OnUpdate() {
    // A short tap on a button that activates the field goes down in the same frame.
    if (Time::Frame() != _frameOfActivation) CheckDeselectionUpdate();
    // A press outside has cleared the engine's selection, which the keys follow.
    if (IsSelected && !Input::Current().Selected() && IsFocused()) TakeFocus();
    // An anchor apart from the caret means a selection, so the caret is set again.
    if (SelectionAnchor() != CaretPosition()) SetCaretPosition(CaretPosition());
    UpdateNativeField();
}

void SefrinInputField::CheckDeselectionUpdate() {
    const Input& input = Input::Current();
    // With _onlyManualKeyboardHide, presses outside are ignored as long as the field has the
    // focus.
    if (!IsSelected || !input.PrimaryWentDown() || (_onlyManualKeyboardHide && IsFocused())) return;
    if (!Object().LocalRect().Contains(Object().FromWorld(input.PointerPosition()))) DeactivateInputField();
}

void SefrinInputField::OnPointerDown(const PointerEvent& event) {
    InputField::OnPointerDown(event);
    if (IsSelected) TakeFocus();  // it may have stayed open behind another one
    // The caret's blink rate is 0 while the pointer is down, and the old rate waits in the
    // optional.
    _originalCaretBlinkRate = std::exchange(CaretBlinkRate, 0);
}

void SefrinInputField::OnPointerUp(const PointerEvent&) {
    // Emptying the optional means that a release without a stored rate leaves the current one
    // alone.
    CaretBlinkRate = std::exchange(_originalCaretBlinkRate, std::nullopt).value_or(CaretBlinkRate);
}

void SefrinInputField::UpdateNativeField() {
    if (!_androidMobileInputField) return;
    _androidMobileInputField->CaretPosition = CaretPosition();
    _androidMobileInputField->Text = Text();
}

void SefrinInputField::LogNotice(std::string_view notice) const {
    // Without the framework there is no log, but the field goes on working.
    if (Services::Initialized()) Services::Log().Info(Object().Name + " " + std::string(notice));
}

}  // namespace Tessane
