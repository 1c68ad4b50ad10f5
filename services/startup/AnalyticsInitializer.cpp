#include "services/startup/AnalyticsInitializer.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<AnalyticsInitializer> registered;

void AnalyticsInitializer::Initialize(Callback<> onFinishedOnce) {
    if (std::exchange(_initialized, true)) return onFinishedOnce();
    Run(StartServices(std::move(onFinishedOnce)));
}

Routine AnalyticsInitializer::StartServices(Callback<> onFinished) {
    struct Step {
        const char* LogText;
        std::function<void()> Action;
    };
    const Step steps[] = {
        {"started", [] {}},
        {"finished", onFinished},
    };
    for (const Step& step : steps) {
        if (&step != steps) co_await Frames(1);
        _logger.Info(step.LogText);
        Guard(step.Action);  // a service that fails does not keep the player out
    }
}

}  // namespace Velmora
