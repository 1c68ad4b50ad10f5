#include "framework/core/ApplicationController.h"

#include "engine/platform/Application.h"
#include "framework/core/Services.h"

namespace Tessane {

namespace {

class ApplicationControllerBehaviour : public Component {
public:
    Ref<ApplicationController> Controller;

private:
    void OnApplicationPause(bool isPaused) override {
        if (Controller) Controller->NotifyApplicationPaused(isPaused);
    }
    void OnApplicationFocus(bool hasFocus) override {
        if (Controller) Controller->NotifyApplicationFocused(hasFocus);
    }
};

std::string TextOf(bool flag) { return flag ? "True" : "False"; }

}  // namespace

ApplicationController::ApplicationController() {
    Listen(Application::Current().QuittingEvent, &ApplicationController::NotifyApplicationQuitting);
    Scene::Current().Root().AddChild("ApplicationController").Add<ApplicationControllerBehaviour>().Controller = this;
}

void ApplicationController::NotifyApplicationPaused(bool paused) {
    Services::Log().Info("application paused: " + TextOf(paused));
    PauseEvent(paused);
}

void ApplicationController::NotifyApplicationFocused(bool focused) {
    Services::Log().Info("application focused: " + TextOf(focused));
    FocusEvent(focused);
}

void ApplicationController::NotifyApplicationQuitting() {
    if (std::exchange(_hasQuit, true)) return;
    Services::Log().Info("application quitting");
    QuitEvent();
}

}  // namespace Tessane
