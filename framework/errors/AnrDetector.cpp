/*
 * Connects a FreezeWatch to the application: a background thread steps it, each frame resets it,
 * and focus, pause and quit events switch it. The watch itself counts and reports.
 */
#include "framework/errors/AnrDetector.h"

#include "framework/core/ServiceLocator.h"

#include <limits>

namespace Tessane {

AnrDetector::AnrDetector(ServiceLocator& core, int millisecondsToLogAnr, std::shared_ptr<IAnrSaver> saver)
    : _watch(std::make_shared<FreezeWatch>(millisecondsToLogAnr, std::move(saver), core.FileStorage)) {
    Listen(core.ApplicationController.QuitEvent, &AnrDetector::Stop);
    Listen(core.ApplicationController.FocusEvent, &AnrDetector::OnAppFocus);
    Listen(core.ApplicationController.PauseEvent, &AnrDetector::OnAppPaused);
    // The thread holds the watch and not the detector, so the watch lives as long as either needs
    // it.
    _run = core.BackgroundWorker.TryExecuteOnBackgroundThread(
        [watch = _watch](Dispatcher&, ThreadRun& run) {
            while (run.Wait(FreezeWatch::StepMilliseconds, "waiting for the next check")) watch->Step();
        },
        "tessane_AnrDetector", std::numeric_limits<int>::max());
}

void AnrDetector::ChangeActivity(bool active) { active ? _watch->Resume() : _watch->Pause(); }

// Runs at the quit and again in the destructor; the exchange makes the second call do nothing. The
// pause deletes the report of a freeze still going on.
void AnrDetector::Stop() {
    if (const auto run = std::exchange(_run, nullptr)) {
        run->Shutdown();
        _watch->Pause();
    }
}

// A window can get the focus while it is still hidden, and no frame runs then.
void AnrDetector::OnAppPaused(bool paused) {
    _isAppPaused = paused;
    ChangeActivity(_hasFocus && !_isAppPaused);
}

void AnrDetector::OnAppFocus(bool focus) {
    _hasFocus = focus;
    ChangeActivity(_hasFocus && !_isAppPaused);
}

}  // namespace Tessane
