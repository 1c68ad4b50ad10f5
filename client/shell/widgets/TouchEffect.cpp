#include "engine/content/Registered.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/input/Input.h"

namespace Velmora {
namespace {

// Sparks where the player touches the screen.
class TouchEffect : public Component {
    void OnUpdate() override {
        const Input& input = Input::Current();
        // A quick tap is over within its frame.
        const bool isPrimary = input.IsHeld(PointerButton::Primary) || input.PrimaryWentDown();
        const bool isTouch = isPrimary || input.IsHeld(PointerButton::Secondary);
        if (isTouch && !_wasTouch) {
            Object().SetWorldPosition(isPrimary ? input.PointerPosition() : Vector2{});
            _particle->Clear();
            _particle->Stop();
            _particle->Play();
        }
        _wasTouch = isTouch;
    }

    Ref<ParticleSystem> _particle = Field("_particle", SameObject);
    bool _wasTouch = false;
};

const Registered<TouchEffect> registered;

}  // namespace
}  // namespace Velmora
