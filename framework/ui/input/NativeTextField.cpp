#include "framework/ui/input/NativeTextField.h"

#include "engine/input/SystemInput.h"
#include "engine/scene/Scene.h"

namespace Tessane {

Ref<TextInputHost> TextInputHost::Find() { return Scene::Current().Root().Get<TextInputHost>(); }

void TextInputHost::Ensure() {
    if (!Find()) Scene::Current().Root().Add<TextInputHost>();
}

void TextInputHost::AddNativeField() {
    ++_nativeFields;
    _ending.Stop();
    SwitchSystemTextInput(true);
}

// The next field is ready a frame after it was activated, and what is typed until then is its text too.
void TextInputHost::RemoveNativeField() {
    if (--_nativeFields == 0) Run(_ending, AfterFrames(2, [] { SwitchSystemTextInput(false); }));
}

void TextInputHost::OnDisable() { SwitchSystemTextInput(false); }

void NativeTextField::OnEnable() { TextInputHost::Find()->AddNativeField(); }

void NativeTextField::OnDisable() {
    if (const auto host = TextInputHost::Find()) host->RemoveNativeField();
}

}  // namespace Tessane
