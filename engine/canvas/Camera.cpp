#include "engine/canvas/Camera.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Textures.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

#include <SDL.h>

namespace Engine {

static const Registered<Camera> registered;

namespace {

// Painting on a clear ground leaves each colour multiplied by its alpha, which would show as a dark rim.
Pixels Unmultiplied(const SDL_Surface& surface) {
    Pixels pixels(surface.w, surface.h);
    SDL_ConvertPixels(surface.w, surface.h, surface.format->format, surface.pixels, surface.pitch,
                      SDL_PIXELFORMAT_RGBA32, pixels.Data.data(), pixels.BytesPerRow());
    for (Pixel *pixel = pixels.Data.data(), *end = pixel + pixels.Data.size(); pixel != end; ++pixel) {
        const int alpha = pixel->A;
        if (alpha == 0 || alpha == 255) continue;
        const auto full = [alpha](int part) { return static_cast<std::uint8_t>(std::min(part * 255 / alpha, 255)); };
        *pixel = {full(pixel->R), full(pixel->G), full(pixel->B), pixel->A};
    }
    return pixels;
}

}  // namespace

Sprite Camera::BlankTarget(Vector2 size) {
    if (size.X < 1 || size.Y < 1) return nullptr;
    return MakeSprite(Pixels(static_cast<int>(size.X), static_cast<int>(size.Y)));
}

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

Pixels Camera::TakePicture() const {
    if (!Target) return {};
    const Vector2 size = Target->Size();
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormat(0, static_cast<int>(size.X), static_cast<int>(size.Y), 32,
                                       SDL_PIXELFORMAT_ARGB8888),
        SDL_FreeSurface);
    const std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer(
        surface ? SDL_CreateSoftwareRenderer(surface.get()) : nullptr, SDL_DestroyRenderer);
    if (!renderer) return {};

    Textures textures(renderer.get());
    Visual view;
    view.Clip = View();
    Painter painter(renderer.get(), textures, size, size.Y / view.Clip.Size().Y, Painter::Quality::Exact,
                    view.Clip.Center());
    painter.Draw(nullptr, view.Clip, view, Background);
    for (const Seen& seen : Display::ElementsBelow(Object()))
        if (seen.Visual.SeenBy == this) seen.Element->Guard([&] { seen.Element->Draw(painter, seen.Visual); });
    SDL_RenderFlush(renderer.get());
    return Unmultiplied(*surface);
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
