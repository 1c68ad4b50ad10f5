#include "engine/canvas/Window.h"

#include "engine/base/Console.h"
#include "engine/canvas/Camera.h"
#include "engine/canvas/EmulatedOpenGl.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Textures.h"

#include <SDL.h>
#include <set>

namespace Engine {

namespace {

constexpr Color Black{0, 0, 0, 1};
constexpr float ShareOfDesktop = 0.9f;  // leaves room for the title bar

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

[[noreturn]] void Fail() { throw std::runtime_error(std::string("cannot open the window: ") + SDL_GetError()); }

template <class T>
Owned<T> Own(T* made, void (*destroy)(T*)) {
    if (!made) Fail();
    return {made, destroy};
}

struct VideoSystem {
    VideoSystem() {
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail();
        // Where there is no desktop SDL makes do with a window that nobody sees.
        if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error("cannot open the window: there is no display");
        }
    }
    ~VideoSystem() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
};

int Whole(float side) { return std::max(static_cast<int>(std::lround(side)), 1); }
Vector2 SizeOf(int width, int height) { return {static_cast<float>(width), static_cast<float>(height)}; }
float ScaleToFit(Vector2 room) { return std::min(room.X / DesignSize.X, room.Y / DesignSize.Y); }

Vector2 SizeThatFitsDesktop() {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return DesignSize;
    return DesignSize * std::min(ScaleToFit(SizeOf(desktop.w, desktop.h) * ShareOfDesktop), 1.0f);
}

void DrawElements(Painter& painter, const Camera* seenBy) {
    for (const Seen& seen : Display::Current().Elements())
        if (seen.Element && seen.Visual.SeenBy == seenBy)
            seen.Element->Guard([&] { seen.Element->Draw(painter, seen.Visual); });
}

// Cameras that share a target paint over each other.
void PaintTargets(SDL_Renderer* renderer, Textures& textures, Painter::Quality quality) {
    std::set<SDL_Texture*> cleared;
    for (const Ref<Camera>& camera : Display::Current().Cameras()) {
        if (!camera || !camera->Target || camera->View().IsEmpty()) continue;
        SDL_Texture* target = textures.GetTarget(camera->Target);
        if (!target || SDL_SetRenderTarget(renderer, target) != 0) continue;
        if (cleared.insert(target).second) {
            SDL_SetRenderDrawColor(renderer, 0, 0, 0, SDL_ALPHA_TRANSPARENT);
            SDL_RenderClear(renderer);
        }
        Visual view;
        view.Clip = camera->View();
        const Vector2 size = camera->Target->Size();
        Painter painter(renderer, textures, size, size.Y / view.Clip.Size().Y, quality, view.Clip.Center());
        painter.Draw(nullptr, view.Clip, view, camera->Background);
        DrawElements(painter, &*camera);
        SDL_SetRenderTarget(renderer, nullptr);
    }
}

}  // namespace

// What is painted on: a window of the desktop, or a surface in memory. The members end in reverse, as they must.
struct Window::Device {
    void OpenOnDesktop(std::optional<Vector2> wantedSize) {
        Video.emplace();
        if (AvoidEmulatedOpenGl()) Video.emplace();  // anew, or the emulator's threads and memory would stay
        SDL_EnableScreenSaver();                     // SDL holds it off from its start
        const Vector2 size = wantedSize ? *wantedSize : SizeThatFitsDesktop();
        Handle = Own(SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Whole(size.X), Whole(size.Y),
                                      SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI),
                     SDL_DestroyWindow);
        Use(SDL_CreateRenderer(Handle.get(), -1, 0));
        SDL_StopTextInput();  // until a field is edited
    }
    void OpenInMemory(Vector2 size) {
        Surface = Own(SDL_CreateRGBSurfaceWithFormat(0, Whole(size.X), Whole(size.Y), 32, SDL_PIXELFORMAT_RGB888),
                      SDL_FreeSurface);
        Use(SDL_CreateSoftwareRenderer(Surface.get()));
    }
    void Use(SDL_Renderer* renderer) {
        Renderer = Own(renderer, SDL_DestroyRenderer);
        Cache.emplace(renderer);
    }

    std::optional<VideoSystem> Video;
    Owned<SDL_Window> Handle{nullptr, nullptr};
    Owned<SDL_Surface> Surface{nullptr, nullptr};
    Owned<SDL_Renderer> Renderer{nullptr, nullptr};
    std::optional<Textures> Cache;
};

Window::Window(SceneObject& root, std::optional<Vector2> size, bool hasDisplay) : _root(root), _hasDisplay(hasDisplay) {
    if (hasDisplay) {
        _device = std::make_unique<Device>();
        _device->OpenOnDesktop(size);
        FollowSize();
    } else {
        Resize(size.value_or(DesignSize));
    }
}

Window::~Window() = default;

void Window::SetTitle(std::string title) {
    _title = std::move(title);
    if (_hasDisplay) SDL_SetWindowTitle(_device->Handle.get(), _title.c_str());
}

void Window::SetKeepsScreenAwake(bool keepsAwake) {
    _keepsScreenAwake = keepsAwake;
    if (_hasDisplay) keepsAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

float Window::Scale() const { return ScaleToFit(_pixelSize); }

Vector2 Window::CanvasPixelSize() const { return SizeOf(Whole(CanvasSize().X * Scale()), Whole(_pixelSize.Y)); }

Vector2 Window::ToCanvas(Vector2 windowPoint) const {
    const Vector2 fromMiddle = windowPoint - _size * 0.5f;
    return fromMiddle * Vector2{_pixelSize.X / _size.X / Scale(), -_pixelSize.Y / _size.Y / Scale()};
}

void Window::Resize(Vector2 size) {
    if (_hasDisplay) {
        SDL_SetWindowSize(_device->Handle.get(), Whole(size.X), Whole(size.Y));
        FollowSize();
    } else {
        _device.reset();
        const Vector2 whole = SizeOf(Whole(size.X), Whole(size.Y));
        SetSizes(whole, whole);
    }
}

void Window::FollowSize() {
    if (!_hasDisplay) return;
    int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
    SDL_GetWindowSize(_device->Handle.get(), &width, &height);
    SDL_GetRendererOutputSize(_device->Renderer.get(), &pixelWidth, &pixelHeight);
    SetSizes(SizeOf(std::max(width, 1), std::max(height, 1)),
             SizeOf(std::max(pixelWidth, 1), std::max(pixelHeight, 1)));
}

void Window::SetSizes(Vector2 size, Vector2 pixelSize) {
    _size = size;
    _pixelSize = pixelSize;
    // Where the height sets the scale it is the design's exactly, without the rounding errors of a division.
    const bool isTaller = Scale() != pixelSize.Y / DesignSize.Y;
    _root.Placement.Size = {DesignSize.X, isTaller ? pixelSize.Y / Scale() : DesignSize.Y};
}

void Window::Paint(Painter::Quality quality) {
    if (!_device) {
        auto device = std::make_unique<Device>();
        device->OpenInMemory(_pixelSize);
        _device = std::move(device);
    }
    PaintTargets(_device->Renderer.get(), *_device->Cache, quality);
    Painter painter(_device->Renderer.get(), *_device->Cache, _pixelSize, Scale(), quality);
    const Ref<Camera> camera = Camera::Main();
    painter.Clear(camera ? camera->Background : Black);
    DrawElements(painter, nullptr);
    _device->Cache->EndFrame();
}

void Window::Present() {
    if (_hasDisplay) {
        Paint(Painter::Quality::Fast);
        SDL_RenderPresent(_device->Renderer.get());
    }
    for (const auto& file : std::exchange(_screenshots, {})) SavePng(Capture(), file);
}

Pixels Window::Capture() {
    Paint(Painter::Quality::Exact);
    Pixels pixels(Whole(_pixelSize.X), Whole(_pixelSize.Y));
    const SDL_Rect all{0, 0, pixels.Width, pixels.Height};
    if (SDL_RenderReadPixels(_device->Renderer.get(), &all, SDL_PIXELFORMAT_RGBA32, pixels.Data.data(),
                             pixels.BytesPerRow()) != 0)
        Console::Error(std::string("cannot read the window's pixels: ") + SDL_GetError());
    return pixels;
}

void Window::SaveScreenshot(std::filesystem::path file) { _screenshots.push_back(std::move(file)); }

}  // namespace Engine
