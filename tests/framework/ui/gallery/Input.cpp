#include "engine/content/Registered.h"
#include "framework/ui/input/SefrinInputField.h"

namespace Tessane {
namespace {

class InputSection : public Component {
    void OnStart() override {
        _field->CaretBlinkRate = 0;  // or the picture may fall between two blinks
        _field->ActivateInputField();
    }

    Ref<SefrinInputField> _field = Field("_field");
};

const Registered<InputSection> registered;

}  // namespace
}  // namespace Tessane
