#include "tests/support/engine/Pictures.h"

#include "engine/base/Files.h"
#include "engine/canvas/Window.h"
#include "engine/scene/Scene.h"

#include <fmt/format.h>
#include <ostream>

namespace Engine {

Pixels TakePicture(const std::string& name) {
    Display::Current().Compose(Scene::Current().Root());
    Pixels picture = Window::Current().Capture();
    SavePng(picture, ProgramFolder() / (name + ".png"));
    return picture;
}

Pixel PixelAt(const Pixels& picture, Vector2 screenPoint) {
    const Window& window = Window::Current();
    const Vector2 place = window.PixelSize() * 0.5f + Vector2{screenPoint.X, -screenPoint.Y} * window.Scale();
    return picture.At(static_cast<int>(place.X), static_cast<int>(place.Y));
}

void PrintTo(const Pixel& pixel, std::ostream* out) {
    *out << fmt::format("#{:02x}{:02x}{:02x}{:02x}", pixel.R, pixel.G, pixel.B, pixel.A);
}

}  // namespace Engine
