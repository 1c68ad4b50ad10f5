#include "framework/ui/input/NativeTextField.h"

#include "engine/input/SystemInput.h"
#include "engine/scene/Scene.h"

namespace Tessane {

Ref<TextInputHost> TextInputHost::Find() { return Scene::Current().Root().Get<TextInputHost>(); }

void TextInputHost::Ensure() {
    if (!Find()) Scene::Current().Root().Add<TextInputHost>();
}

void NativeTextField::OnEnable() {
    ++TextInputHost::Find()->NativeFields;
    SwitchSystemTextInput(true);
}

void NativeTextField::OnDisable() {
    const Ref<TextInputHost> host = TextInputHost::Find();
    if (!host || --host->NativeFields == 0) SwitchSystemTextInput(false);
}

}  // namespace Tessane
