#include "engine/platform/MainLoop.h"

#include "engine/input/SystemInput.h"
#include "engine/platform/Application.h"

#include <SDL_events.h>
#include <csignal>
#include <thread>

namespace Engine {

namespace {

using Duration = std::chrono::duration<double>;

std::atomic<bool> wasToldToEnd = false;  // a signal handler reaches nothing else

double FrameLength(const Application& application) {
    // A paused application is stepped too, only to look whether the pause is over.
    if (!application.HasDisplay() || application.IsPaused()) return SecondsPerFrame;
    return application.TargetFrameRate > 0 ? 1.0 / application.TargetFrameRate : 0;
}

void TakeWindowEvent(Application& application, const SDL_WindowEvent& event) {
    if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) application.SetFocus(true);
    if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) application.SetFocus(false);
    if (event.event == SDL_WINDOWEVENT_EXPOSED || event.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        Window::Current().Expose();
    // Desktops differ in which events they send for this, and in what order; the flags hold the outcome.
    if (SDL_Window* window = SDL_GetWindowFromID(event.windowID))
        application.SetPaused(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

}  // namespace

MainLoop::MainLoop(Application& application) : _application(application) {
    for (const int number : {SIGINT, SIGTERM}) std::signal(number, [](int) { wasToldToEnd = true; });
}

void MainLoop::PlayFrame() {
    WaitForFrame();
    ReadSystemEvents();
    const auto now = Stopwatch::now();
    const auto last = std::exchange(_lastFrame, now);
    _application.Step(_application.HasDisplay() && last ? Duration(now - *last).count() : SecondsPerFrame);
}

// The only place where the main thread rests.
void MainLoop::WaitForFrame() {
    // Counted from when the last frame was due, so that oversleeping does not add up. Lost time is not made good.
    const auto length = std::chrono::round<Stopwatch::duration>(Duration(FrameLength(_application)));
    _due = std::max(_due + length, Stopwatch::now());
    if (!_application.HasDisplay()) return std::this_thread::sleep_until(_due);
    if (_application.FrameAlarm.WaitUntil(_due)) _due = std::min(_due, Stopwatch::now());
}

void MainLoop::ReadSystemEvents() {
    if (wasToldToEnd.exchange(false)) _application.Quit();
    for (SDL_Event event; _application.HasDisplay() && SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) _application.Quit();
        if (event.type == SDL_WINDOWEVENT) TakeWindowEvent(_application, event.window);
        QueueSystemEvent(event);
    }
}

}  // namespace Engine
