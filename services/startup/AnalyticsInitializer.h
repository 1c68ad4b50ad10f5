#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Services.h"

namespace Velmora {

// Starts the platform's services once in a run, one step a frame.
class AnalyticsInitializer : public Component {
public:
    // The first caller is answered after the last step, every later one at once.
    void Initialize(Callback<> onFinishedOnce);

private:
    Routine StartServices(Callback<> onFinished);

    const LoggerWrapper _logger = Services::Log("INIT");
    bool _initialized = false;
};

}  // namespace Velmora
