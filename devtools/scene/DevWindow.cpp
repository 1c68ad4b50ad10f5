#include "devtools/scene/DevWindow.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/input/InputField.h"

namespace Velmora {

static const Registered<DevWindow> registered;

void DevWindow::OnEnable() {
    Object().Parent()->MoveToFront();
    Input::Current().Select(nullptr);
}

void DevWindow::OnLateUpdate() {
    const Ref<SceneObject> selected = Input::Current().Selected();
    if (selected && selected->GetAbove<DevWindow>()) return;
    if (_field)
        _field->ActivateInputField();
    else
        Input::Current().Select(&Object());
}

bool DevWindow::OnKey(const KeyEvent& event) {
    if (event.What != Key::Escape) return false;
    if (!event.IsRepeat) EscapeEvent();
    return true;
}

}  // namespace Velmora
