#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {
namespace {

// Switches its object off, some real time after it was enabled.
class HideWithDelay : public Component {
    void OnEnable() override {
        if (_delayMilliseconds <= 0)
            Hide();
        else
            Services::Core()->CallDelayer.TryToDelayCall(_delayMilliseconds, Late(&HideWithDelay::Hide));
    }

    void Hide() { Object().SetActive(false); }

    int _delayMilliseconds = Field("_delayMilliseconds");
};

const Registered<HideWithDelay> registered;

}  // namespace
}  // namespace Velmora
