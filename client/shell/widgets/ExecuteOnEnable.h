#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Runs an action each time it is enabled. A delayed one comes even when it has been disabled meanwhile.
class ExecuteOnEnable : public Component {
public:
    void Setup(Callback<> action) { _action = std::move(action); }

protected:
    void OnEnable() override;

private:
    int _framesDelay = Field("_framesDelay");
    Callback<> _action;
};

}  // namespace Velmora
