#include "engine/input/InputField.h"

#include "engine/content/Registered.h"
#include "engine/input/SystemInput.h"
#include "engine/input/TextCaret.h"
#include "engine/platform/Application.h"
#include "engine/scene/Time.h"
#include "engine/text/Utf8.h"

namespace Engine {

static const Registered<InputField> registered{{"SetText", &InputField::SetText},
                                               {"ActivateInputField", &InputField::ActivateInputField},
                                               {"DeactivateInputField", &InputField::DeactivateInputField}};

namespace {

// The clipboard may hold anything, often a line with its end. Line breaks and tabs within it become spaces, other
// control characters are dropped.
std::string Typable(std::string_view text) {
    std::string typable = ValidUtf8(text);
    typable.erase(typable.find_last_not_of("\r\n") + 1);
    std::ranges::replace_if(
        typable, [](char byte) { return byte == '\n' || byte == '\t'; }, ' ');
    std::erase_if(typable, [](unsigned char byte) { return byte < ' ' || byte == 0x7F; });
    return typable;
}

}  // namespace

InputField::InputField() {
    _text = Fitted(_text);
    _caret = _anchor = Length();
}

void InputField::OnWake() {
    _label->SetReadsTags(false);
    ShowText();
    _shownCaret = &_label->Object().Add<TextCaret>();
}

void InputField::OnLateUpdate() { ShowCaret(); }

// A field that is not being edited shows the beginning of its text.
void InputField::ShowCaret() {
    if (!_shownCaret) return;
    const auto shown = [this](int place) { return _isEditing ? ByteOffsetOf(_text, place) : 0; };
    _shownCaret->MoveTo(shown(_caret), shown(_anchor));
    _shownCaret->IsLit = _isEditing && std::fmod((Time::Real() - _blinkingSince) * CaretBlinkRate, 1) < 0.5;
    _shownCaret->SelectionColor = SelectionColor;
}

// ---- Beginning and end of editing

void InputField::SetEditable(bool editable) {
    _editable = editable;
    if (!editable) DeactivateInputField();
}

void InputField::ActivateInputField() {
    if (!IsEnabled() || !_editable || _isEditing) return;
    if (HoldsSelection())
        OnSelected();
    else
        Input::Current().Select(&Object());
}

void InputField::DeactivateInputField() {
    EndEditing();
    if (!_isEditing && HoldsSelection()) Input::Current().Select(nullptr);  // a listener may have begun anew
}

void InputField::OnSelected() {
    if (!_editable || _isEditing) return;
    Tell(SelectEvent);
    _isEditing = IsEnabled() && HoldsSelection();
    if (_isEditing && !HidesSoftKeyboard) SwitchSystemTextInput(true);
    _blinkingSince = Time::Real();
}

void InputField::OnDeselected() { EndEditing(); }

// Ends the editing also when a derived field has chosen not to hear of losing the selection.
void InputField::OnDisable() {
    if (HoldsSelection()) Input::Current().Select(nullptr);  // which tells only enabled components
    EndEditing();
}

bool InputField::HoldsSelection() const { return Input::Current().Selected().Get() == &Object(); }

void InputField::EndEditing() {
    if (!std::exchange(_isEditing, false)) return;
    if (!HidesSoftKeyboard) SwitchSystemTextInput(false);
    MoveCaretToEnd();
    ShowCaret();  // a disabled field gets no further update
    Tell(EndEditEvent);
}

// A copy, since a listener may change the text before the next one hears of it.
void InputField::Tell(Event<const std::string&>& event) const { event(std::string(_text)); }

// ---- The text

int InputField::Length() const { return CharacterCount(_text); }

void InputField::SetText(const std::string& text) {
    const std::string fitted = Fitted(text);
    if (fitted == _text) return;
    const int caret = _caret == Length() ? CharacterCount(fitted) : _caret;
    Change(fitted, caret);
}

void InputField::AppendClipboard() { SetText(_text + Typable(Application::Current().Clipboard())); }

void InputField::SetCharacterLimit(int limit) {
    _characterLimit = limit;
    SetText(_text);
}

void InputField::SetSelection(int anchor, int caret) {
    _anchor = std::clamp(anchor, 0, Length());
    _caret = std::clamp(caret, 0, Length());
    _blinkingSince = Time::Real();
}

std::string InputField::Fitted(std::string_view text) const {
    const std::string valid = ValidUtf8(text);
    return _characterLimit > 0 ? valid.substr(0, ByteOffsetOf(valid, _characterLimit)) : valid;
}

std::string InputField::SelectedText() const {
    const std::size_t begin = ByteOffsetOf(_text, std::min(_anchor, _caret));
    return _text.substr(begin, ByteOffsetOf(_text, std::max(_anchor, _caret)) - begin);
}

// What does not fit is cut off the new part, never off what stands behind it.
void InputField::Replace(int from, int to, std::string_view text) {
    if (from > to) std::swap(from, to);
    if (_characterLimit > 0) text = text.substr(0, ByteOffsetOf(text, _characterLimit - Length() + (to - from)));
    Change(_text.substr(0, ByteOffsetOf(_text, from)).append(text).append(_text, ByteOffsetOf(_text, to)),
           from + CharacterCount(text));
}

void InputField::Change(const std::string& text, int caret) {
    const bool differs = std::exchange(_text, text) != text;
    SetCaretPosition(caret);
    ShowText();
    if (differs) Tell(ValueChangedEvent);
}

void InputField::ShowText() {
    _label->SetText(_text);
    if (_hint) _hint->SetActive(_text.empty());
}

// ---- Keys

// Only the selected field hears of it. A derived one may begin editing a little later.
void InputField::OnText(std::string_view typed) {
    const std::string text = Typable(typed);
    if (_editable && !text.empty()) Replace(_anchor, _caret, text);
}

bool InputField::OnKey(const KeyEvent& event) {
    if (!_isEditing) return false;
    switch (event.What) {
        case Key::Tab:
        case Key::LeftOfOne: return false;
        case Key::Escape: DeactivateInputField(); break;
        case Key::Enter:
            if (event.IsRepeat) break;  // or it would run through every field that the focus is handed to
            Tell(SubmitEvent);
            if (_isEditing) DeactivateInputField();
            break;
        case Key::Backspace:
        case Key::Delete: Replace(_caret, _anchor != _caret ? _anchor : PlaceAfterKey(event.What), ""); break;
        case Key::A:
        case Key::C:
        case Key::V:
        case Key::X:
            if (event.Control) RunShortcut(event.What);
            break;
        default: MoveCaret(event);
    }
    return true;
}

void InputField::RunShortcut(Key key) {
    Application& application = Application::Current();
    if (key == Key::A) {
        SetSelection(0, Length());
    } else if (key == Key::V) {
        OnText(application.Clipboard());
    } else if (_anchor != _caret) {
        application.SetClipboard(SelectedText());
        if (key == Key::X) Replace(_anchor, _caret, "");
    }
}

void InputField::MoveCaret(const KeyEvent& event) {
    if (event.Shift)
        SetSelection(_anchor, PlaceAfterKey(event.What));
    else if (_anchor != _caret && event.What == Key::Left)
        SetCaretPosition(std::min(_anchor, _caret));
    else if (_anchor != _caret && event.What == Key::Right)
        SetCaretPosition(std::max(_anchor, _caret));
    else
        SetCaretPosition(PlaceAfterKey(event.What));
}

int InputField::PlaceAfterKey(Key key) const {
    const TextLayout& layout = _label->Layout();
    const std::size_t place = ByteOffsetOf(_text, _caret);
    switch (key) {
        case Key::Left:
        case Key::Backspace: return PlaceOfByte(layout.PlaceBefore(place));
        case Key::Right:
        case Key::Delete: return PlaceOfByte(layout.PlaceAfter(place));
        case Key::Up:
        case Key::Down: {
            const Rect caret = layout.CaretAt(place);
            const Vector2 target = caret.Center() + caret.Size() * (key == Key::Up ? 1 : -1);
            if (target.Y > 0) return 0;
            return target.Y < -layout.Size().Y ? Length() : PlaceOfByte(layout.PlaceNearest(target));
        }
        default: return key == Key::Home ? 0 : Length();
    }
}

int InputField::PlaceOfByte(std::size_t offset) const {
    return CharacterCount(std::string_view(_text).substr(0, offset));
}

// ---- The pointer

bool InputField::OnPointer(const PointerEvent& event) {
    using Kind = PointerEvent::Kind;
    if (event.What == Kind::Up) OnPointerUp(event);  // whatever has changed since the press
    if (!_editable || !event.IsInteractable || event.What == Kind::Wheel) return false;
    if (event.What == Kind::Down) OnPointerDown(event);
    if (event.What == Kind::Drag && _isEditing) SetSelection(_anchor, PlaceAt(event.Position));
    return true;
}

// The caret comes first: a listener of SelectEvent may fill an empty field, and it then goes to the end.
void InputField::OnPointerDown(const PointerEvent& event) {
    SetCaretPosition(PlaceAt(event.Position));
    ActivateInputField();
}

int InputField::PlaceAt(Vector2 screenPoint) const {
    return PlaceOfByte(_label->Layout().PlaceNearest(_label->PointInText(screenPoint)));
}

}  // namespace Engine
