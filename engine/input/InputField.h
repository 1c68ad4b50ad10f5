#pragma once
#include "engine/input/KeyEvent.h"
#include "engine/scene/Component.h"

namespace Engine {

class TextCaret;

// A text that the player edits, shown in a label without reading tags. It has one line, or several when the label
// wraps. Editing begins when the field is selected, and ends with Enter (which submits), with Escape, when it is
// deselected and when it is switched off. Places and lengths count characters, not bytes.
class InputField : public Component {
public:
    InputField();

    const std::string& Text() const { return _text; }  // valid UTF-8, within the limit
    void SetText(const std::string& text);             // a caret at the end stays at the end
    void AppendClipboard();                            // what can be typed of it
    int Length() const;
    int CharacterLimit() const { return _characterLimit; }  // 0: none
    void SetCharacterLimit(int limit);
    bool IsEditable() const { return _editable; }
    void SetEditable(bool editable);

    // The selection lies between the two; the caret is its moving end.
    int CaretPosition() const { return _caret; }
    int SelectionAnchor() const { return _anchor; }
    void SetSelection(int anchor, int caret);
    void SetCaretPosition(int caret) { SetSelection(caret, caret); }
    void MoveCaretToEnd() { SetCaretPosition(Length()); }

    bool IsEditing() const { return _isEditing; }
    virtual void ActivateInputField();  // selects it, if it is enabled and editable
    virtual void DeactivateInputField();

    bool OnPointer(const PointerEvent& event) override;
    void OnSelected() override;    // SelectEvent, then editing begins
    void OnDeselected() override;  // editing ends
    bool OnKey(const KeyEvent& event) override;
    void OnText(std::string_view typed) override;

    float CaretBlinkRate = 0.85f;  // a second; 0: steady
    Color SelectionColor{0.35f, 0.6f, 1, 0.4f};
    bool HidesSoftKeyboard = Field("_hideSoftKeyboard", false);  // it leaves the system's text input alone

    // Each brings the text.
    Event<const std::string&> SelectEvent = Field("_onSelect");
    Event<const std::string&> ValueChangedEvent = Field("_onValueChanged");  // also when code changes it
    Event<const std::string&> SubmitEvent = Field("_onSubmit");              // before editing ends
    Event<const std::string&> EndEditEvent = Field("_onEndEdit");

protected:
    void OnWake() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    virtual void OnPointerDown(const PointerEvent& event);  // activates the field and puts the caret there
    virtual void OnPointerUp(const PointerEvent&) {}

private:
    void ShowCaret();
    bool HoldsSelection() const;
    void EndEditing();
    void Tell(Event<const std::string&>& event) const;

    std::string Fitted(std::string_view text) const;
    std::string SelectedText() const;
    void Replace(int from, int to, std::string_view text);
    void Change(const std::string& text, int caret);
    void ShowText();

    void RunShortcut(Key key);
    void MoveCaret(const KeyEvent& event);
    int PlaceAfterKey(Key key) const;
    int PlaceAt(Vector2 screenPoint) const;
    int PlaceOfByte(std::size_t offset) const;

    Ref<Label> _label = Field("_label");
    Ref<SceneObject> _hint = Field("_hint", Optional);  // what to write here; in sight while the field is empty
    std::string _text = Field("_text");
    int _characterLimit = Field("_characterLimit", 0);
    bool _editable = Field("_editable", true);

    Ref<TextCaret> _shownCaret;
    int _caret = 0, _anchor = 0;
    bool _isEditing = false;
    double _blinkingSince = 0;
};

}  // namespace Engine
