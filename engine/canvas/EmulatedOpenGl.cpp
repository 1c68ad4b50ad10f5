#include "engine/canvas/EmulatedOpenGl.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <memory>
#include <string>

namespace Engine {

namespace {

constexpr std::array Emulators{"llvmpipe", "softpipe", "Software Rasterizer"};

// OpenGL tells it only to somebody who has a window. Empty where there is no OpenGL.
std::string NameOfOpenGlRenderer() {
    const std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)> window(
        SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN), SDL_DestroyWindow);
    const std::unique_ptr<void, decltype(&SDL_GL_DeleteContext)> context(
        window ? SDL_GL_CreateContext(window.get()) : nullptr, SDL_GL_DeleteContext);
    if (!context) return {};
    constexpr unsigned glRenderer = 0x1F01;
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(glRenderer) : nullptr;
    return name ? name : "";
}

}  // namespace

bool AvoidEmulatedOpenGl() {
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return false;
    const std::string name = NameOfOpenGlRenderer();
    if (std::ranges::none_of(Emulators, [&](const char* emulator) { return name.find(emulator) != name.npos; }))
        return false;
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
    // Or the finished picture would still go through OpenGL. On Wayland SDL knows no other way.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    return true;
}

}  // namespace Engine
