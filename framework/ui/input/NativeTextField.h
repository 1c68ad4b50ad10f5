#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// What the input fields of a scene share. It sits on the scene's root.
class TextInputHost : public Component {
public:
    static Ref<TextInputHost> Find();  // missing until a field has woken
    static void Ensure();

    void AddNativeField();
    void RemoveNativeField();

    Ref<SceneObject> FocusedField;

protected:
    void OnDisable() override;

private:
    int _nativeFields = 0;
    Latest _ending;
};

// The system's side of an input field, on its object while it is edited. The system's text input, and with it a
// keyboard on the screen, is on for as long as there is one, and while one field hands over to the next.
class NativeTextField : public Component {
public:
    // What a system with a text box of its own shows there.
    std::string Text;
    int CaretPosition = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Tessane
