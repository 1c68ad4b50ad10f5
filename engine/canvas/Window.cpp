/*
 * Opens an SDL window where there is a display, keeps window, pixel and canvas sizes in step, and
 * paints what the Display lists. New sizes come in through Resize or FollowSize and end in
 * SetSizes, which drops the painted surface when the pixels change. Paint fills the cameras'
 * target pictures first and then the window's own, and gathers the changed boxes until Present
 * copies them to the desktop. Without a display the same painting runs only for Capture.
 */
#include "engine/canvas/Window.h"

#include "engine/base/Console.h"
#include "engine/canvas/Camera.h"
#include "engine/canvas/Graphic.h"

#include <SDL.h>

namespace Engine {

namespace {

constexpr Color Black{0, 0, 0, 1};
constexpr int IconHeight = 128;
constexpr float ShareOfDesktop = 0.9f;  // leaves room for the title bar

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// Has to follow the failed SDL call directly, since another SDL call may replace the message.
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
            // The constructor is about to throw, so the destructor will not run and the subsystem
            // has to be closed here.
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error(
                "there is no display. Without one, the game can save a picture: "
                "./run --frames 600 --picture game.png");
        }
    }
    ~VideoSystem() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
};

// At least 1, so that no window or surface gets an empty side: 0.2 would round to 0.
int Whole(float side) { return std::max(static_cast<int>(std::lround(side)), 1); }
Vector2 SizeOf(int width, int height) { return {static_cast<float>(width), static_cast<float>(height)}; }
float ScaleToFit(Vector2 room) { return std::min(room.X / DesignSize.X, room.Y / DesignSize.Y); }

Vector2 SizeThatFitsDesktop() {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return DesignSize;
    // Shrinks but never enlarges. A usable desktop of 1920 x 1080 leaves 972 in height, so the
    // scale is 972 / 1136, about 0.856, and the window about 548 x 972.
    return DesignSize * std::min(ScaleToFit(SizeOf(desktop.w, desktop.h) * ShareOfDesktop), 1.0f);
}

// Null stands for the window itself: it picks the elements that no camera's target picture claims.
void DrawElements(Painter& painter, const Camera* seenBy) {
    for (const Seen& seen : Display::Current().Elements())
        if (seen.Element && seen.Visual.SeenBy == seenBy)
            seen.Element->Guard([&] { seen.Element->Draw(painter, seen.Visual); });
}

void PaintTargets(RasterCache& rasters, Painter::Quality quality) {
    // Several cameras may share a target. Their strokes are joined in the order of the cameras, so
    // that each target is painted once with all of them.
    std::unordered_map<Sprite, std::vector<Stroke>> pictures;
    for (const Ref<Camera>& camera : Display::Current().Cameras()) {
        if (!camera || !camera->Target || camera->View().IsEmpty()) continue;
        Painter painter = camera->StartPicture(rasters, quality);
        DrawElements(painter, &*camera);
        std::ranges::move(painter.TakeStrokes(), std::back_inserter(pictures[camera->Target]));
    }
    for (auto& [target, strokes] : pictures) rasters.Paint(target, std::move(strokes));
}

}  // namespace

struct Window::Desktop {
    explicit Desktop(std::optional<Vector2> wantedSize) {
        SDL_EnableScreenSaver();  // SDL holds it off from its start
        // Otherwise SDL would show the picture through OpenGL, even where that is only emulated, at several times the
        // cost. On Wayland it knows no other way.
        if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        const Vector2 size = wantedSize ? *wantedSize : SizeThatFitsDesktop();
        Handle = Own(SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Whole(size.X), Whole(size.Y),
                                      SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI),
                     SDL_DestroyWindow);
        // The first request creates the surface, so the hint above has to be set by now. Asking
        // here also makes a failure throw from the constructor, where Show would just return.
        if (!SDL_GetWindowSurface(Handle.get())) Fail();
        SDL_StopTextInput();  // until a field is edited
    }
    bool IsVisible() const { return !(SDL_GetWindowFlags(Handle.get()) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)); }
    void Show(const Surface& picture, const std::vector<PixelBox>& changed) const;

    // Declared before the handle, so it is made first and destroyed last: the window must be gone
    // before the video subsystem closes.
    VideoSystem Video;
    Owned<SDL_Window> Handle{nullptr, nullptr};
};

void Window::Desktop::Show(const Surface& picture, const std::vector<PixelBox>& changed) const {
    // Asked for each time, because a resize makes the earlier window surface invalid.
    SDL_Surface* const window = SDL_GetWindowSurface(Handle.get());
    if (!window) return;
    // Borrows the picture's pixels without copying them. The cast is harmless because the surface
    // is only read from, and it is freed before the picture can go.
    const Owned<SDL_Surface> source(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(picture.Data()), picture.Width(),
                                           picture.Height(), 32, picture.Width() * 4, SDL_PIXELFORMAT_RGB888),
        SDL_FreeSurface);
    std::vector<SDL_Rect> areas;
    // The window may have shrunk since, and X ends a program that paints beyond it.
    for (const PixelBox& area : changed) {
        const PixelBox box = area.Overlap({0, 0, window->w, window->h});
        if (box.IsEmpty()) continue;
        // A copy, because SDL writes the clipped rectangle back into the target one. Source and
        // target places are the same, as both count from the window's corner.
        SDL_Rect place = areas.emplace_back(box.Left, box.Top, box.Width(), box.Height());
        SDL_BlitSurface(source.get(), &place, window, &place);
    }
    if (!areas.empty()) SDL_UpdateWindowSurfaceRects(Handle.get(), areas.data(), static_cast<int>(areas.size()));
}

Window::Window(SceneObject& root, std::optional<Vector2> size, bool hasDisplay) : _root(root) {
    if (hasDisplay) {
        _desktop = std::make_unique<Desktop>(size);
        // The desktop may have given another size than the one asked for, so the real one is read
        // back.
        FollowSize();
    } else {
        Resize(size.value_or(DesignSize));
    }
}

// Defined here because destroying the pointer needs the full Desktop, which the header only
// declares.
Window::~Window() = default;

void Window::SetTitle(std::string title) {
    _title = std::move(title);
    if (_desktop) SDL_SetWindowTitle(_desktop->Handle.get(), _title.c_str());
}

void Window::SetIcon(const Svg& drawing) {
    if (!_desktop) return;
    // The width follows the drawing's proportions: one of 64 x 32 becomes 256 x 128. The pixels
    // have to outlive the surface below, which only points to them.
    Pixels pixels = drawing.Rasterize(Whole(IconHeight * drawing.Size().X / drawing.Size().Y), IconHeight).ToPixels();
    const Owned<SDL_Surface> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.Data.data(), pixels.Width, pixels.Height, 32, pixels.BytesPerRow(),
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    SDL_SetWindowIcon(_desktop->Handle.get(), surface.get());
}

void Window::SetKeepsScreenAwake(bool keepsAwake) {
    _keepsScreenAwake = keepsAwake;
    if (_desktop) keepsAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

float Window::Scale() const { return ScaleToFit(_pixelSize); }

// In a window of 1280 x 1136 the scale is 1, so the canvas takes 640 x 1136 pixels and the rest is
// margin.
Vector2 Window::CanvasPixelSize() const { return SizeOf(Whole(CanvasSize().X * Scale()), Whole(_pixelSize.Y)); }

// Canvas coordinates start in the middle and go upwards. With a size of 640 x 1136, twice as many
// pixels each way and so a scale of 2, the point (320, 0) becomes (0, 568).
Vector2 Window::ToCanvas(Vector2 windowPoint) const {
    const Vector2 fromMiddle = windowPoint - _size * 0.5f;
    return fromMiddle * Vector2{_pixelSize.X / _size.X / Scale(), -_pixelSize.Y / _size.Y / Scale()};
}

void Window::Resize(Vector2 size) {
    const Vector2 whole = SizeOf(Whole(size.X), Whole(size.Y));
    // Without a desktop, one window unit is one pixel.
    if (!_desktop) return SetSizes(whole, whole);
    SDL_SetWindowSize(_desktop->Handle.get(), Whole(size.X), Whole(size.Y));
    FollowSize();
}

void Window::FollowSize() {
    if (!_desktop) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(_desktop->Handle.get(), &width, &height);
    // Sizes are divided by later, so neither side may be zero.
    const Vector2 size = SizeOf(std::max(width, 1), std::max(height, 1));
    const SDL_Surface* surface = SDL_GetWindowSurface(_desktop->Handle.get());
    SetSizes(size, surface ? SizeOf(surface->w, surface->h) : size);
}

void Window::SetSizes(Vector2 size, Vector2 pixelSize) {
    _size = size;
    // The new pixel size must be stored before Scale is used below. An unchanged one keeps the
    // surface, so a repeated call costs no full repaint.
    if (std::exchange(_pixelSize, pixelSize) != pixelSize) Expose();
    // Where the height sets the scale it is the design's exactly, without the rounding errors of a division.
    const bool isTaller = Scale() != pixelSize.Y / DesignSize.Y;
    // 640 x 1280 pixels give a scale of 1 and a canvas 1280 high; 1280 x 1136 also give 1, but the
    // height stays at the design's 1136.
    _root.Placement.Size = {DesignSize.X, isTaller ? pixelSize.Y / Scale() : DesignSize.Y};
}

void Window::Paint(Painter::Quality quality) {
    // Comes first, as the window's elements may show these pictures.
    PaintTargets(_rasters, quality);
    Painter painter(_rasters, _pixelSize, Scale(), quality);
    const Ref<Camera> camera = Camera::Main();
    painter.Clear(camera ? camera->Background : Black);
    DrawElements(painter, nullptr);
    if (!_surface) _surface.emplace(Whole(_pixelSize.X), Whole(_pixelSize.Y));
    // Added to what is there, because a Capture may have painted boxes that the desktop has not
    // been shown yet.
    std::ranges::move(_surface->Paint(painter.TakeStrokes()), std::back_inserter(_changed));
    _rasters.EndFrame();
}

void Window::Present() {
    if (_desktop && _desktop->IsVisible()) {
        Paint(Painter::Quality::Fast);
        _desktop->Show(*_surface, _changed);
    }
    // Cleared before the screenshots, so the boxes they paint stay listed for the next Present.
    _changed.clear();
    // The list is emptied before anything is saved, so each request is met once. This also runs
    // when there is no window.
    for (const auto& file : std::exchange(_screenshots, {})) SavePng(Capture(), file);
}

Pixels Window::Capture() {
    Paint(Painter::Quality::Exact);
    return _surface->ToPixels();
}

void Window::SaveScreenshot(std::filesystem::path file) { _screenshots.push_back(std::move(file)); }

}  // namespace Engine
