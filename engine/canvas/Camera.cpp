#include "engine/canvas/Camera.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Camera> registered;

Ref<Camera> Camera::Main() {
    const Ref<Camera>& camera = Display::Current()._camera;
    return camera && camera->IsEnabled() ? camera : nullptr;
}

void Camera::OnEnable() { Display::Current()._camera = this; }

}  // namespace Engine
