#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"
#include "framework/ui/widgets/TessaneButton.h"

namespace Tessane {
namespace {

// There is only one pointer, so the buttons are told of theirs by hand.
class ButtonsSection : public Component {
    void OnStart() override {
        _highlighted->OnPointer({PointerEvent::Kind::Over, {}, {}});
        _pressed->OnPointer({PointerEvent::Kind::Over, {}, {}});
        _pressed->OnPointer({PointerEvent::Kind::Down, {}, {}});
    }

    Ref<TessaneButton> _highlighted = Field("_highlighted");
    Ref<TessaneButton> _pressed = Field("_pressed");
};

const Registered<ButtonsSection> registered;

}  // namespace
}  // namespace Tessane
