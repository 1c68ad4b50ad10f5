/*
 * Keeps Display's list of enabled cameras and paints the picture of a camera that has a target.
 * View gives the world rectangle such a camera takes in. StartPicture fits a painter to it and
 * lays the background, and TakePicture adds the elements that Affect marked as this camera's while
 * the tree was listed.
 */
#include "engine/canvas/Camera.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

namespace Engine {

static const Registered<Camera> registered;

Sprite Camera::BlankTarget(Vector2 size) {
    if (size.X < 1 || size.Y < 1) return nullptr;
    return MakeSprite(Pixels(static_cast<int>(size.X), static_cast<int>(size.Y)));
}

Ref<Camera> Camera::Main() {
    // The list grows at its end, so searching backwards finds the latest one. Destroyed cameras
    // read as missing and are passed over.
    const auto& cameras = Display::Current().Cameras();
    const auto main =
        std::find_if(cameras.rbegin(), cameras.rend(), [](const auto& camera) { return camera && !camera->Target; });
    return main == cameras.rend() ? nullptr : *main;
}

Rect Camera::View() const {
    if (!Target) return Scene::Current().Root().LocalRect();
    const auto opening = [](float degrees) { return std::tan(degrees / 2 * RadiansPerDegree); };
    // At 60 degrees the quotient is 1 and half the design height is seen; at 90 degrees it is
    // about 1.73 times that.
    const float halfHeight = IsOrthographic ? OrthographicSize : DesignSize.Y / 2 * opening(FieldOfView) / opening(60);
    return Rect{}.Grown(Target->Size() * (halfHeight / Target->Size().Y)).Moved(Object().WorldPosition());
}

Painter Camera::StartPicture(RasterCache& rasters, Painter::Quality quality) const {
    Visual view;
    view.Clip = View();
    const Vector2 size = Target->Size();
    // The scale is pixels per unit: a target 200 high that sees 400 units gives 0.5. The target
    // must not be null here.
    Painter painter(rasters, size, size.Y / view.Clip.Size().Y, quality, view.Clip.Center());
    painter.Draw(nullptr, view.Clip, view, Background);
    return painter;
}

Pixels Camera::TakePicture() const {
    if (!Target) return {};
    RasterCache rasters;
    Painter painter = StartPicture(rasters, Painter::Quality::Exact);
    // Elements below a nested camera with a target carry that camera in SeenBy, so they stay out
    // of this picture.
    for (const Seen& seen : Display::ElementsBelow(Object()))
        if (seen.Visual.SeenBy == this) seen.Element->Guard([&] { seen.Element->Draw(painter, seen.Visual); });
    Surface surface(static_cast<int>(Target->Size().X), static_cast<int>(Target->Size().Y));
    surface.Paint(painter.TakeStrokes());
    return surface.ToPixels();
}

void Camera::Affect(Visual& visual) const {
    if (!Target) return;
    visual.SeenBy = this;
    // Replaces the inherited clip instead of narrowing it, so the clippers above do not cut the
    // picture.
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
