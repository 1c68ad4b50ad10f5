#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Switches its object off a while after each time that it is switched on.
class CloseWithDelay : public Component {
protected:
    void OnEnable() override { _timer = 0; }
    void OnUpdate() override;

private:
    float _delaySeconds = Field("_delaySeconds");
    bool _useUnscaledTime = Field("_useUnscaledTime");
    double _timer = 0;
};

}  // namespace Tessane
