#include "engine/canvas/Camera.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

namespace Engine {

static const Registered<Camera> registered;

Ref<Camera> Camera::Main() {
    const auto& cameras = Display::Current().Cameras();
    const auto main =
        std::find_if(cameras.rbegin(), cameras.rend(), [](const auto& camera) { return camera && !camera->Target; });
    return main == cameras.rend() ? nullptr : *main;
}

Rect Camera::View() const {
    if (!Target) return Scene::Current().Root().LocalRect();
    const auto opening = [](float degrees) { return std::tan(degrees / 2 * RadiansPerDegree); };
    const float halfHeight = IsOrthographic ? OrthographicSize : DesignSize.Y / 2 * opening(FieldOfView) / opening(60);
    return Rect{}.Grown(Target->Size() * (halfHeight / Target->Size().Y)).Moved(Object().WorldPosition());
}

void Camera::Affect(Visual& visual) const {
    if (!Target) return;
    visual.SeenBy = this;
    visual.Clip = View();
    visual.Alpha = 1;  // a group above fades the image that shows the picture
    visual.CatchesPointer = false;
}

void Camera::OnEnable() { Display::Current()._cameras.push_back(this); }

void Camera::OnDisable() {
    std::erase_if(Display::Current()._cameras,
                  [this](const Ref<Camera>& camera) { return !camera || &*camera == this; });
}

}  // namespace Engine
