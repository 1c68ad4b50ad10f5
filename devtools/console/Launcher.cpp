#include "engine/content/Registered.h"
#include "engine/input/Input.h"

namespace Velmora {

namespace {

// Opens and closes the console's window, by buttons and by the key left of "1". The one that woke last acts for all.
class Launcher : public Component {
public:
    void Show() { Instance->_console->SetActive(true); }
    void Toggle() { Instance->_console->SetActive(!Instance->_console->IsActive()); }

private:
    void OnWake() override { Instance = this; }
    void OnUpdate() override {
        if (Instance.Get() == this && Input::Current().KeyWentDown(Key::LeftOfOne)) Toggle();
    }

    static inline Ref<Launcher> Instance;
    Ref<SceneObject> _console = Field("_console");
};

const Registered<Launcher> registered{{"Show", &Launcher::Show}, {"Toggle", &Launcher::Toggle}};

}  // namespace
}  // namespace Velmora
