#include "engine/content/Registered.h"
#include "engine/platform/Device.h"

namespace Tessane {
namespace {

// Gives the device a notch. The phone in the section is as high as the window; only its upper end is shown.
class SafeAreaSection : public Component {
    void OnWake() override {
        Rect safe = Device::Current().SafeArea();
        safe.Max.Y -= 100;
        Device::Current().ForcedSafeArea = safe;
    }
};

const Registered<SafeAreaSection> registered;

}  // namespace
}  // namespace Tessane
