#pragma once
#include "engine/scene/Owner.h"

namespace Tessane {

// Logs the application's pause, focus and quit, and tells services of them. Main thread only.
//
//     Listen(Services::Core()->ApplicationController.QuitEvent, &Storage::Save);
class ApplicationController final : public Owner {
public:
    ApplicationController();  // adds an object to the scene, through which it hears of pause and focus

    void NotifyApplicationPaused(bool paused);
    void NotifyApplicationFocused(bool focused);
    void NotifyApplicationQuitting();  // only the first call counts

    // The framework listens first: all others find that the dispatcher and the background worker refuse work.
    Event<> QuitEvent;
    Event<bool> PauseEvent, FocusEvent;

private:
    bool _hasQuit = false;
};

}  // namespace Tessane
