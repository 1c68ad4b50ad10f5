#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/errors/FreezeWatch.h"

namespace Tessane {

class ServiceLocator;
class ThreadRun;

// Watches from a thread of its own whether frames still come, until it ends or the application quits. Time in a pause
// or out of focus does not count. Whoever makes it adds it as a ticker.
class AnrDetector final : public Owner, public IMainThreadTicker {
public:
    AnrDetector(ServiceLocator& core, int millisecondsToLogAnr, std::shared_ptr<IAnrSaver> saver);
    ~AnrDetector() override { Stop(); }

    void Tick() override { _watch->Reset(); }
    void ChangeActivity(bool active);
    void Stop();

private:
    void OnAppPaused(bool paused);
    void OnAppFocus(bool focus);

    const std::shared_ptr<FreezeWatch> _watch;
    std::shared_ptr<ThreadRun> _run;
    bool _isAppPaused = false, _hasFocus = true;
};

}  // namespace Tessane
