#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// A window over the game: the console, the bug report. While one is open, it or one of its fields is the selected
// element, so Escape closes it and reaches no screen. The one that was opened last lies in front.
class DevWindow : public Component {
public:
    Event<> EscapeEvent = Field("_onEscape");

    bool OnKey(const KeyEvent& event) override;

private:
    void OnEnable() override;
    void OnLateUpdate() override;

    Ref<InputField> _field = Field("_field", Optional);  // gets the keys in the window's place
};

}  // namespace Velmora
