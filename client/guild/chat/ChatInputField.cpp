/*
 * Polls the height of the soft keyboard in each update to tell listeners of it, and decides which
 * presses end the typing.
 */
#include "client/guild/chat/ChatInputField.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "framework/core/Services.h"

#include <utility>

namespace Velmora {

static const Registered<ChatInputField> registered;

int ChatInputField::GetKeyboardHeight() { return Device::Current().SoftKeyboardHeight; }

void ChatInputField::OnUpdate() {
    KeyboardShown(GetKeyboardHeight() > 0);
    SefrinInputField::OnUpdate();
}

void ChatInputField::OnDisable() {
    SefrinInputField::OnDisable();
    // A disabled field gets no further updates, so the end is told here.
    KeyboardShown(false);
}

void ChatInputField::KeyboardShown(bool shown) {
    // The exchange stores the new state and yields the old one: false after false is silent, and
    // false after true is sent once.
    if (std::exchange(_isKeyboardVisible, shown) || shown) OnShowKeyboard(shown, GetKeyboardHeight());
}

void ChatInputField::CheckDeselectionUpdate() {
    const Input& input = Input::Current();
    if (!IsSelected || !input.PrimaryWentDown()) return;
    for (const Ref<SceneObject>& object : _dontHideKeyboardWhenSelected)
        if (object->IsActiveInHierarchy() && object->WorldBounds().Contains(input.PointerPosition()))
            return Services::Log().Info("will not hide keyboard, tapped object: " + object->Path());
    DeactivateInputField();
}

}  // namespace Velmora
