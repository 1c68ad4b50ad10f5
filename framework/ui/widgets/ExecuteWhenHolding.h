#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Calls the template's operations once when a press on its object has lasted long enough, in game time.
class ExecuteWhenHolding : public Component {
public:
    bool OnPointer(const PointerEvent& event) override;

private:
    Event<> _onExecute = Field("_onExecute");
    float _openDelaySec = Field("_openDelaySec", 1.0f);
    Latest _coroutine;
};

}  // namespace Tessane
