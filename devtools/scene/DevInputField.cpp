#include "devtools/scene/DevWindow.h"
#include "engine/content/Registered.h"
#include "engine/input/InputField.h"
#include "engine/scene/Time.h"

namespace Velmora {

namespace {

// A field of a DevWindow. The template gives its keys their meaning, and the console's key never types into it.
class DevInputField : public InputField {
public:
    bool OnKey(const KeyEvent& event) override {
        switch (event.What) {
            case Key::Escape: return Object().GetAbove<DevWindow>()->OnKey(event);
            case Key::Up: return Raise(_onUp) || InputField::OnKey(event);
            case Key::Down: return Raise(_onDown) || InputField::OnKey(event);
            case Key::Tab: return Raise(_onTab);
            case Key::LeftOfOne: _frameOfConsoleKey = Time::Frame(); return false;
            default: return InputField::OnKey(event);
        }
    }

    // The text that a key types comes after the key itself, in the same frame.
    void OnText(std::string_view typed) override {
        if (std::exchange(_frameOfConsoleKey, -1) != Time::Frame()) InputField::OnText(typed);
    }

private:
    static bool Raise(Event<>& event) {
        event();
        return event.Wired != nullptr;
    }

    Event<> _onUp = Field("_onUp"), _onDown = Field("_onDown"), _onTab = Field("_onTab");
    int _frameOfConsoleKey = -1;
};

const Registered<DevInputField> registered;

}  // namespace
}  // namespace Velmora
