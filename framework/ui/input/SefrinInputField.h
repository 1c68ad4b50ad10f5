#pragma once
#include "engine/input/InputField.h"

namespace Tessane {

class NativeTextField;

// The input field of all screens. Editing begins one frame after it is activated, and never has a selection. Losing
// the engine's selection does not end it; Enter, Escape, a tap outside, being switched off and the window's loss of
// focus do.
class SefrinInputField : public InputField {
public:
    static Ref<SceneObject> FocusedSefrinInputField();  // the one that was activated last, while it is open
    static void SetFocusedSefrinInputField(const Ref<SceneObject>& field);

    void ActivateInputField() override;
    void DeactivateInputField() override;
    void TryActivateSefrinInputField();  // the one that follows this one after a submit

    void OnSelected() override { ActivateInputField(); }
    void OnDeselected() override {}

    bool IsSelected = false;  // from the activation until editing ends

protected:
    void OnWake() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    virtual void CheckDeselectionUpdate();  // each frame: closes the field after a tap outside

private:
    Routine BeginEditing();
    bool IsFocused() const { return FocusedSefrinInputField().Get() == &Object(); }
    void TakeFocus();
    void UpdateNativeField();
    void LogNotice(std::string_view notice) const;

    bool _onlyManualKeyboardHide = Field("onlyManualKeyboardHide", false);  // a tap outside leaves it open
    Ref<SefrinInputField> _handOffSefrinInputField = Field("handOffSefrinInputField", Optional);

    bool _showAndroidNativeKeyboard = false;
    Ref<NativeTextField> _androidMobileInputField;
    std::optional<float> _originalCaretBlinkRate;  // while it is pressed
    Latest _activation;
    int _frameOfActivation = -1;
};

}  // namespace Tessane
