/*
 * Cycles a label through one, two and three dots, one step each time the real time summed over the
 * updates reaches the delay.
 */
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"

namespace Velmora {
namespace {

// One, two, three dots, and again.
class DotDotDot : public Component {
    void OnWake() override { ShowNext(); }
    void OnUpdate() override {
        _counter += static_cast<float>(Time::RealDelta());
        if (_counter < _delaySec) return;
        // Time beyond the delay is dropped, so one long frame gives one step, not several.
        _counter = 0;
        ShowNext();
    }

    void ShowNext() {
        // From 3 this gives 3 % 3 + 1 = 1; the starting 0 gives 1 on waking.
        _dots = _dots % 3 + 1;
        _text->SetText(std::string(_dots, '.'));
    }

    Ref<Label> _text = Field("_text", SameObject);
    float _delaySec = Field("_delaySec", 0.4f);  // real time
    float _counter = 0;
    int _dots = 0;
};

const Registered<DotDotDot> registered;

}  // namespace
}  // namespace Velmora
