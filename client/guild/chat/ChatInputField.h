#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/input/SefrinInputField.h"

namespace Velmora {

// The chat's input field. It stays open while the buttons of its row are tapped, and tells of the soft keyboard.
class ChatInputField : public SefrinInputField {
public:
    static int GetKeyboardHeight();  // in pixels; 0 without one
    bool IsKeyboardVisible() const { return _isKeyboardVisible; }

    Event<bool, int> OnShowKeyboard;  // shown, and the height: in each frame while it is up, and once when it has gone

protected:
    void OnUpdate() override;
    void OnDisable() override;
    void CheckDeselectionUpdate() override;

private:
    void KeyboardShown(bool shown);

    std::vector<Ref<SceneObject>> _dontHideKeyboardWhenSelected = Field("_dontHideKeyboardWhenSelected");
    bool _isKeyboardVisible = false;
};

}  // namespace Velmora
